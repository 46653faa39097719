-- The map of the ruins and the places of the party there, as a script would lead them: no door in the game opens them
-- yet.
local Events, States = require 'Events', require 'States'
local binder, root = ManagerBinder.inst(), FGUI.inst()
wait_for(function() return binder.mGameState == kGameState.Shop and not binder.stateIsChanging end, 900)
GuideDataProxy.inst():setGuideData(GuideDataProxy.kFinished)
wait_for(function() return IndoorMap.inst() and IndoorMap.inst().isInit end, 60)

Events.On('ServesState', function(state) return state == kGameState.Ruins or nil end)
States.Change(StateTransition{state = kGameState.Ruins, loading = false})
wait_for(function() return binder.mGameState == kGameState.Ruins and not binder.stateIsChanging end, 20)
binder.mSceneMgr:loadSceneAsync('RuinsScene')
wait_for(function() return RuinsMap.inst() end, 20)
wait(2)

-- ---- The map
local map, clicked = RuinsMap.inst(), nil
Events.On('ClickEvent_House', function(id) clicked = id end)
for _, house in ipairs(map.houseList) do house:CreatRuinsHUD(4) end
map:setCurHouse(4)
map:setIsInMain(true)
wait(0.5)
shot('build/shots/ruins_map.png')
check(not find('houses/5'):IsActive(), 'a house beyond the present one is shown')
tap('houses/4')
check(clicked == 4, 'the scripts do not hear of the house')
local camera = find('camera')
local place = camera:Position().x
drag('houses/4', 300, 0, 0.5)
check(math.abs(camera:Position().x - place) > 0.5, 'the map does not move')
wait(12)
check(math.abs(camera:Position().x - place) < 0.1, 'the camera does not go back')

-- ---- The party
local slots, sorted = {}, false
Events.On('Ruins_SortAllHero', function() sorted = true end)
for i = 1, 3 do
  AssetCache.inst():InstantiatePrefabAsync('combat/RuinsPos', function(node)
    node:SetParent(root.uiRootTF, false)
    node:SetPosition(Vec3(i * 330 - 660, 0, 0))
    node:SetName('place' .. i)
    node:Add('Canvas'):SetLayer('window')
    slots[i] = node:Get('RuinsPosItem')
    slots[i]:InitItem(i)
  end)
end
wait_for(function() return #slots == 3 end, 10)
for i, profession in ipairs{1001, 1003} do
  local hero = RoleHeroData()
  local looks = CharacterModelConfigManager.inst():GetConfig(i == 1 and 10001 or 20001):ToRoleDress()
  hero:setData(HeroInfo{heroUid = i, heroId = profession, level = 3 * i, aptitude = 40 * i, gender = i,
                        roleDress = looks})
  slots[i]:setData(hero, 'window', 10)
  slots[i]:setFaceState(100, 150, 300)
  slots[i]:CheckPosAndProfessionType()
end
wait(1.2)
shot('build/shots/ruins_party.png')
check(find('place2/backText'):IsActive(), 'the mage does not mind the front row')
drag('place2', 330, 0, 0.5)
wait(0.5)
check(sorted and slots[2].index == 3 and slots[3].index == 2, 'the mage stays in front')
check(not find('place2/talkBg'):IsActive(), 'he still complains')
shot('build/shots/ruins_sorted.png')
