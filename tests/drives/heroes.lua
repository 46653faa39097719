-- The first hero comes for nothing, is dressed, trained, changes his profession, is healed and gets his sword repaired;
-- others follow, one is dismissed. Run it twice with one --data: the second time all is as it was left.
local user, heroes, bag = UserDataProxy.inst(), RoleDataProxy.inst(), ItemBagProxy.inst()
local events, role = EventController.inst(), GameEventType.RoleEvent
local kFirst, kSoup, kScroll = 10101, 150002, 100003

enter_shop()
local function picture(name, both)
  wait(0.8)
  shot('build/shots/heroes_' .. name .. '.png')
  if not both then return end
  turn()
  wait(1)
  shot('build/shots/heroes_' .. name .. '_wide.png')
  turn()
  wait(1)
end
local function close(window)
  tap(window .. '/closeBtn')
  wait(0.6)
end
local function hero(uid) return heroes:GetHeroDataByUid(uid or kFirst) end

if #heroes.HeroList > 0 then
  check(hero().config.hero_grade == 2, 'he has forgotten his profession')
  check(hero().equip1.equipId > 0, 'he has lost his sword')
  check(heroes.heroFieldCount == 2 and #heroes.HeroList == 1, 'others have come or gone')
  tap('heroBtn')
  picture('again')
  return print('still the same')
end

order('town 2000 20', 'level 13', 'gold 90000', 'gem 2000', 'item ' .. kSoup .. ' 2', 'item ' .. kScroll .. ' 9',
      'item 110001 9', 'item 40301 40', 'item 40401 20')

-- ---- Hiring
tap('heroBtn')
wait_for('RolePanelUIView')
picture('list_empty', true)
tap('recruitHero')
wait_for('RoleRecruitBarPanel')
picture('tavern_closed')
tap('freeRefreshBtn')
wait(1)
picture('tavern_turning')
turn()  -- in the middle of it
wait_for(function() return not heroes.recruitIsRefreshing end, 10)
wait(1)
turn()
wait(1)
picture('tavern', true)
tap('RoleRecruitBarPanel/hero1/selfBtn')
picture('tavern_back')
tap('btn_probabilityPublic')
picture('chances')
tap('MsgBox/okBtn')
wait(0.8)
local gold = user.playerData.gold
tap('RoleRecruitBarPanel/hero1/recruitBtn')
wait_for('RoleRecruitSubPanel')
picture('recruit')
tap('RoleRecruitSubPanel/recruitBtn')
wait_for('GetHeroPanel')
wait(1)
picture('welcome', true)
check(user.playerData.gold == gold, 'the first one costs something')
check(hero(), 'he has another number')
tap('GetHeroPanel/okBtn')
wait(0.8)
picture('list')

-- ---- Dressing
for slot = 1, 5 do
  for _, kind in ipairs(HeroProfessionConfigManager.inst():GetTargetFieldEquipList(hero().id, slot)) do
    order('equip ' .. 200021 + kind * 1000 .. ' 1')  -- the first piece of its kind
  end
end
tap(tostring(kFirst))
wait_for('RoleHeroInfoPanel')
picture('hero', true)
local before = hero().fightingNum
tap('wearAllBtn')
wait_for(function() return hero().fightingNum > before end, 5)
wait(0.6)
picture('dressed')
tap('tabs/skillTab')
picture('skills')
local first = find('skillNameTxt'):Get('Text').text
tap('allSkills/skill2')
wait(0.3)
check(find('skillNameTxt'):Get('Text').text ~= first, 'his second skill reads like the first')
picture('skill', true)
tap('tabs/infoTab')
order('item 160001 2')
tap('lifeLine/lifeAddBtn')
wait_for('UseGeneItemUI')
picture('seeds', true)
local life = hero().attributeConfig.hp_gene
tap('UseGeneItemUI/useBtn')
wait_for(function() return hero().attributeConfig.hp_gene > life end, 5)
close('UseGeneItemUI')
tap('attributeBtn')
wait_for('RoleHeroAttributeInfo')
picture('attributes')
close('RoleHeroAttributeInfo')
-- Whatever he is: his first slot holds something, and the bag gives it back.
tap('equip1')
wait_for('RoleEquipUI')
picture('piece', true)
local piece, power = hero().equip1.equipId, find('RoleEquipUI/fightText'):Get('Text').text
tap('takeOffBtn')
wait_for(function() return hero().equip1.equipId == 0 end, 5)
wait(0.8)
tap('equip1')
wait_for('HeroWearEquipUI')
picture('choice', true)
local worn = bag:GetEquipItemsByHero(HeroProfessionConfigManager.inst():GetTargetFieldEquipList(hero().id, 1), 2)
check(#worn > 0, 'the bag has lost it')
check(find(piece .. '/fightTx'):Get('Text').text == power, 'it is worth something else in the bag')
tap(tostring(worn[1].equipid))
wait_for(function() return hero().equip1.equipId > 0 end, 5)
wait(1)

-- ---- Training
tap('useExpBtn')
wait_for('RoleUseExpItemUI')
picture('cards', true)
tap(tostring(kScroll))
tap('useBtn')
wait_for('HeroUpgradeComUI')
picture('level', true)
tap('confirmBtn')
wait(0.8)
while hero().level < 16 do
  tap('RoleUseExpItemUI/useBtn')
  wait_for('HeroUpgradeComUI')
  wait(0.8)
  tap('confirmBtn')
  wait(0.8)
end
close('RoleUseExpItemUI')
tap('professionBtn')
wait_for('RoleTransferPreview')
picture('professions')
close('RoleTransferPreview')
for _, need in ipairs(HeroProfessionConfigManager.inst():GetTransferData(hero().id, 100)[1]:GetHeroProfessionNeedMatDatas()) do
  order('item ' .. need.itemId .. ' ' .. need.needItemCount)
end
tap('transferBtn')
wait_for('RoleTransferPanel')
picture('transfer', true)
tap('RoleTransferPanel/transferBtn')
wait_for('HeroUpgradeComUI')
picture('transferred')
tap('confirmBtn')
wait(0.8)
check(hero().config.hero_grade == 2, 'he is what he was')

-- ---- Rest and repair
order('tire ' .. kFirst .. ' 900')
picture('tired')
close('RoleHeroInfoPanel')
picture('list_tired')
tap('allResting')
picture('rest_all')
tap('RoleRestingUI/gemBtn')
wait(0.6)
tap('RoleRestingUI/gemBtn')
wait_for(function() return hero():isIdle() end, 5)
wait(0.8)
check(not seen('allResting') and not seen('RoleRestingUI'), 'he sleeps on in the list')
order('tire ' .. kFirst .. ' 900')
tap(tostring(kFirst))
wait_for('RoleHeroInfoPanel')
wait(0.6)
tap('restingBtn')
wait_for('RoleRestingUI')
picture('rest', true)
GuideManager.inst().isWaitHeroRestingTime = true  -- as a lesson about rest does
tap('RoleRestingUI/gemBtn')
wait(0.6)
tap('RoleRestingUI/gemBtn')
wait_for(function() return hero():isIdle() end, 5)
wait(0.8)
check(not GuideManager.inst().isWaitHeroRestingTime, 'the lesson would wait on')
local sword = hero().equip1.equipId
-- The news come as after a journey, with something behind them that must not wait for ever.
local function announce()
  local broken, worker = PopUIInfoBase(), Award_AboutWorker()
  broken.type = ReceiveInfoUIType.ExploreEquipDamaged
  worker.type, worker.workerId = ReceiveInfoUIType.UnlockWorker, 101
  for _, news in ipairs{broken, worker} do
    events:TriggerEvent_Lua1(GameEventType.ReceiveEvent.NEWITEM_MSG, news)
  end
  wait_for('RoleEquipDamagedUI')
  wait(0.6)
end
local function read()
  wait_for('UnlockWorkerUI/continueBtn', 5)
  wait(0.8)
  tap('UnlockWorkerUI/continueBtn')
  wait(0.8)
end
local function tap_beside()
  for _, phase in ipairs{0, 3} do
    Driver.Touch(phase, Vec2(540, 1800))
    frames(3)
  end
  wait(0.8)
end
local function repair()
  tap('repairByGem')
  wait_for(function() return hero().equip1.equipId == sword end, 5)
  wait(1)
end
order('break ' .. kFirst)
announce()
picture('broken')
tap_beside()  -- later
read()
announce()
tap('allShowBtn')
wait_for('RoleEquipDamagedInfoUI')
picture('repair', true)
repair()
read()
order('break ' .. kFirst)
picture('broken_slot')
tap('equip1')
wait_for('RoleEquipDamagedInfoUI')
picture('repair_slot')
key('back')
wait(0.8)
check(not seen('RoleEquipDamagedInfoUI') and seen('RoleHeroInfoPanel'), 'Back does not leave the repair alone')
tap('equip1')
wait_for('RoleEquipDamagedInfoUI')
wait(0.6)
tap('discardBtn')  -- something else instead
wait_for('HeroWearEquipUI')
wait(0.6)
close('HeroWearEquipUI')
tap('equip1')
wait_for('RoleEquipDamagedInfoUI')
wait(0.6)
repair()
close('RoleHeroInfoPanel')

-- ---- Others: by exchange, with a slot that has to be bought first, and from the tavern
tap('exchangeHero')
wait_for('RoleExchangeUI')
picture('fame', true)
tap('offer/takeBtn')
wait_for('RoleBuySlotUI')
picture('slot', true)
tap('goldBtn')
wait_for('GetHeroPanel')
wait(1)
tap('GetHeroPanel/okBtn')
wait(0.8)
check(#heroes.HeroList == 2 and heroes.heroFieldCount == 2, 'he has not come')
close('RoleExchangeUI')
picture('list_two', true)
tap('addSlot')
wait_for('RoleBuySlotUI')
wait(0.6)
close('RoleBuySlotUI')
check(not find('addSlot/doorPoint'):IsActive(), 'the place that he has looked at is news again')

-- ---- One goes, and leaves what he had
local other = kFirst + 1
local weapon = hero(other).equip1.equipId
local pieces = bag:getEquipNumber(weapon)
tap(tostring(other))
wait_for('RoleHeroInfoPanel')
wait(0.6)
tap('settingBtn')
wait(0.3)
tap('renameBtn')
wait_for('RoleRenameUI')
picture('name')
find('RoleRenameUI/nameInput'):Get('InputField'):SetValue('Gregor', true)
tap('RoleRenameUI/okBtn')
wait_for(function() return hero(other).nickName == 'Gregor' end, 5)
wait(0.6)
tap('settingBtn')
wait(0.3)
tap('fireBtn')
wait_for('RoleFireUI')
picture('farewell', true)
tap('RoleFireUI/fireBtn')
wait(0.6)
tap('RoleFireUI/fireBtn')
wait_for(function() return #heroes.HeroList == 1 end, 5)
wait(1)
check(bag:getEquipNumber(weapon) == pieces + 1, 'he has taken his weapon along')
picture('list_one')
