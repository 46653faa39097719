-- Twelve people from the front and from behind, the pets, and a still picture of somebody with a sword.
for _, manager in ipairs{dressconfigManager, CharacterModelConfigManager, EquipConfigManager} do manager.inst():InitCSVConfig() end
wait_for('GameLogin', 20)
scene('tests/gallery/people.json')
local figures, street = CharacterManager.inst(), find('people')
local people = {10001, 20001, 30101, 30102, 30103, 30104, 30105, 30106, 30107, 30108, 50504, 50506}
local ready = 0

local function stand(figure, column, row, scale)
  figure:SetUIPosition(street, 'top', row, scale)
  figure:GetNode():SetPosition(Vec3(column * 208 - 416, 690 - row * 262, 0))
  ready = ready + 1
end

for i, model in ipairs(people) do
  for side, direction in ipairs{RoleDirectionType.Right, RoleDirectionType.Positive} do
    figures:MakeFullCharacter(false, figures:LooksOfModel(model), 1, true, function(person)
      person:SetDirection(direction)
      person:Play('idle', true)
      stand(person, (i - 1) % 5, (i - 1) // 5 * 2 + side - 1, 0.28)
    end)
  end
end
for i = 0, 3 do
  figures:MakeCharacter(false, figures:LooksOfModel(70001 + i), 1, true, function(pet)
    pet:Play('idle', true)
    stand(pet, i * 1.33, 6, 0.34)
  end)
end
find('photo'):Get('TakePhotoToImage'):setTexture(1, EGender.Female, {2005, 2023, 2043, 2061}, {201021, 210041, 212061, 217021})
wait_for(function() return ready == 28 end)
wait(1)
shot('build/shots/people.png')
