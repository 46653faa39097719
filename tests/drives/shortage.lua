-- A pistol that has to be learned first, and then lacks something from the woods: its details lead there. The screens of
-- shop and town come back with all they have after the player has switched the movements of windows off.
local events, crafting = EventController.inst(), EquipDataProxy.inst()
local kInes, kPistol = 106, 204020
local function picture(name) shot('build/shots/shortage_' .. name .. '.png') end
local function read_news()
  for _ = 1, 8 do
    for _, way in ipairs{'UnlockWorkerUI/continueBtn', 'ReceiveAwardUI/okBtn', 'ReceiveAwardUI/btn_continue'} do
      if seen(way) then tap(way) end
    end
    wait(0.8)
  end
end

enter_shop()
order('level 7', 'gold 9000', 'item 10004 60', 'item 30001 40', 'item 30002 40')
events:TriggerEvent_Lua2(GameEventType.WorkerCompEvent.REQUEST_Worker_Recruit, kInes, 1)
wait_for(function() return crafting:GetEquipData(kPistol) end)
read_news()

events:TriggerEvent_Lua1(GameEventType.ProductionEvent.EQUIP_PRODUCTIONLIST_START, kPistol)
wait_for(function() return seen('UnLockDrawingUI/unLockBtn') end)
wait(0.5)
picture('unknown')
tap('UnLockDrawingUI/unLockBtn')
wait_for(function() return crafting:GetEquipData(kPistol):IsActive() end)
read_news()

tap('makeBtn')
wait(1)
events:TriggerEvent_Lua2(GameEventType.SHOWUI_EQUIPINFOUI, kPistol, {})
wait_for(function() return seen('EquipInfoUI/makeBtn') end)
wait(0.5)
tap('EquipInfoUI/makeBtn')
wait_for(function() return seen('LackResUI/ectypalButton') end)
wait(0.5)
picture('short')
-- What comes in while another window lies above it is seen afterwards.
local kIron, bag = 30002, ItemBagProxy.inst()
local iron = bag:resItemCount(kIron)
bag:UseItem(kIron, iron)
events:TriggerEvent(GameEventType.ProductionEvent.UIRefresh_CheckMakeEquipRes)
wait(0.5)
tap('LackResUI/leftBtn')
wait_for(function() return seen('LackResUI/gemBuyButton') end)
tap('addGemBtn')
wait(1)
local above = GUIManager.GetCurrWindowViewID()
bag:updateItemNum(kIron, iron)
events:TriggerEvent_Lua1(GameEventType.ProductionEvent.RES_PRODUCTIONLIST_REFRESHUI, kIron)
wait(1)
check(GUIManager.GetCurrWindowViewID() == above, 'the shortage jumps in front of ' .. above)
key('back')
wait_for(function() return seen('LackResUI/ectypalButton') end)
wait(0.5)
tap('LackResUI/ectypalButton')
wait_for(function() return seen('ExplorePanelUI/closeBtn') end)
wait(0.5)
picture('woods')
tap('ExplorePanelUI/closeBtn')
wait(1)
tap('EquipMakeUI/closeBtn')
wait(1)

-- ---- A warrior wants two fine swords; three plain ones are no help
local kSword, kFine = 201020, 2
order('equip 201021 3')
events:TriggerEvent_Lua4(GameEventType.EquipEvent.EQUIP_Required, kSword, kFine, 2, true)
wait(1)
check(seen('RequiredEquipUI/makeBtn'), 'nothing leads to fine ones')
picture('fine')
tap('RequiredEquipUI/closeBtn')
wait(1)

-- ---- Without movements
local function visit(button, state, ...)
  tap(button)
  reach(state)
  wait(4)
  for _, way in ipairs{...} do check(seen(way), way .. ' is missing') end
end
visit('mainUI/cityBtn', kGameState.Town, 'CityUI/shopBtn')
GameSettingManager.inst():SetNeedShowUIAnim(false)
visit('CityUI/shopBtn', kGameState.Shop, 'mainUI/heroBtn', 'mainUI/makeBtn', 'mainUI/cityBtn')
visit('mainUI/cityBtn', kGameState.Town, 'CityUI/shopBtn', 'CityUI/exploreBtn', 'CityUI/heroBtn')
