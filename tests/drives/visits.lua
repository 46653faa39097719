-- Other people's homes: a visit to a shop and a close look at a pet house, there and back.
local events, network = EventController.inst(), NetworkEvent.inst()
local store = ShopDataProxy.inst()
local function map() return IndoorMap.inst() end
local function inShop(state)
  reach(state)
  wait_for(function() return map() and map().isInit end)
  wait(3)
end
enter_shop()

-- ---- A visit, to the only player there is
events:TriggerEvent_Lua1(GameEventType.VisitShopEvent.VISIT_ENTER_SHOP, AccountDataProxy.inst():userId())
inShop(kGameState.VisitShop)
shot('build/shots/visit.png')
check(find('VisitShopUI'):IsActive(), 'nobody says whose shop it is')
check(find('indoorFloot/visited') or find('visited'), 'the shop is empty')
check(find('owner'), 'its owner is away')
tap('homeBtn')
inShop(kGameState.Shop)
check(map():GetFunitures(store:GetCounter().uid), 'the own counter is missing')

-- ---- One of the people of the town, who has a shop of his own. What a window shows of mine does not come along
events:TriggerEvent_Lua1(GameEventType.SHOWUI_UPGRADEPANEL, store:GetCounter())
wait(1)
check(find('entityPos'):ChildCount() == 1, 'the window does not show the counter')
events:TriggerEvent_Lua1(GameEventType.VisitShopEvent.VISIT_ENTER_SHOP, '33')
inShop(kGameState.VisitShop)
shot('build/shots/visit_resident.png')
check(find('VisitShopUI'):IsActive(), 'nobody says whose shop it is')
check(not map().indoorFlootNode:Find('Furniture'), 'the own counter stands there too')
tap('homeBtn')
inShop(kGameState.Shop)

-- ---- On the way elsewhere he taps once more on "Visit": the way back leads to no loading screen
require('States').Change(StateTransition{state = kGameState.Town, loading = true})
wait_for(function() return ManagerBinder.inst().mGameState == kGameState.Loading end, 5)
events:TriggerEvent_Lua1(GameEventType.VisitShopEvent.VISIT_ENTER_SHOP, '33')
inShop(kGameState.VisitShop)
tap('homeBtn')
inShop(kGameState.Shop)

-- ---- A pet house, as the server would send it
local house = Response_Design_FurnitureChange()
house.furniture = OneFurniture{furnitureUid = 110001, furnitureId = 22001, level = 1, x = 5, y = 18}
network:OnSuccess(11143, house)
local pets = Response_User_PetInfo()
pets.petList = {OnePetInfo{petUid = 1, furnitureUid = 110001, petId = 1, petName = 'Bruno', petLevel = 3}}
network:OnSuccess(10131, pets)
wait(2)
events:TriggerEvent_Lua1(GameEventType.ShopDesignEvent.PICK_ITEM, 110001)
wait(1)
tap('btn_op_pets')
wait(3)
shot('build/shots/visit_pet.png')
tap('homeBtn')
wait(2)
shot('build/shots/visit_end.png')
check(find('btn_design'):IsActive(), 'the way back leads nowhere')
