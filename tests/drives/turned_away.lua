-- The server does not let the player in: a message says why. Other reasons than this one are "banned", a changed token,
-- and the same player on a second client meanwhile.
-- server: {"isInMaintenance": true}
wait_for(function() return seen('GameLogin/loginBtn') end, 120)
tap('GameLogin/loginBtn')
wait_for(function()
  local message = find('msgtipUI')
  return message and message:IsActive() or find('MsgBox') or find('ProclamationUI')
end, 20)
wait(0.6)
shot('build/shots/turned_away.png')
