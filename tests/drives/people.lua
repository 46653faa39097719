-- Twelve people from the front and from behind, and the pets.
for _, manager in ipairs{dressconfigManager, CharacterModelConfigManager, EquipConfigManager} do manager.inst():InitCSVConfig() end
local figures = CharacterManager.inst()
local people = {10001, 20001, 30101, 30102, 30103, 30104, 30105, 30106, 30107, 30108, 50504, 50506}
local ready = 0
local function stand(model, x, y, direction)
  figures:MakeFullCharacter(false, figures:LooksOfModel(model), 0.3, false, function(person)
    person:GetNode():SetPosition({x = x, y = y, z = 0})
    person:SetDirection(direction)
    person:Play('idle', true, 1, 0, nil)
    ready = ready + 1
  end)
end
FGUI.inst():GetNode():SetActive(false)
local eye = Node.Create('eye'):Add('Camera')
eye.size, eye.background = 10, {r = 0.62, g = 0.74, b = 0.55, a = 1}
for i, model in ipairs(people) do
  local x, row = (i - 1) % 4 * 2.3 - 3.5, (i - 1) // 4
  stand(model, x, 5.6 - row * 3.3, 3)
  stand(model, x, -3.6 - row * 3.3 + 0, 0)
end
wait_for(function() return ready == 24 end)
wait(0.5)
shot('build/shots/people.png')

