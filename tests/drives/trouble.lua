-- What the player reads when the game cannot begin: the device does not let it, there is no server, it is too old.
local start = CSGameStart.Inst()
local server = start.gateServerHost

Replace(PlatformManager, 'InitPlatformSDK', function(platform) platform:OnPlatformSDKInited('0') end)
wait_for('errorWindow', 5)
wait(0.5)
shot('build/shots/trouble_device.png')
NetworkErrorPanel.inst():hide()

start:setGameServerUrl('http://127.0.0.1:9', server)
start:StartGame()
local connecting = FGUI.inst().proglressText.text
wait(10)
assert(FGUI.inst().proglressText.text == connecting, 'it goes on calling')
shot('build/shots/trouble_server.png')

Replace(CSGameStart, 'GetNoticeData', function(self, answer)
  answer.appVer = '9.0.0'
  Original(self, 'GetNoticeData', answer)
end)
start:setGameServerUrl(server, server)
wait_for('msgtipUI', 15)
wait(0.5)
shot('build/shots/trouble_old.png')
