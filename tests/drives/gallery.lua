-- Every widget, texts in four scripts, lists and tabs, a figure behind a panel: used and pictured.
scene('tests/gallery/gallery.json')
local function part(path, type) return find(path):Get(type) end

local colours = {'white', 'green', 'blue', 'purple', 'orange'}
local wares = {'sword', 'spear', 'bow', 'shield', 'potion_red', 'wizard_hat', 'boots', 'ring'}
local list = part('wares', 'ListView')
list.onRow = function(row, index)
  for i = 1, 4 do
    local cell = row:Find('cell_' .. i)
    local colour = colours[(index + i) % 5 + 1]
    cell:Get('Image'):SetSprite('ui/quality_back_' .. colour)
    cell:Find('frame'):Get('Image'):SetSprite('ui/quality_frame_' .. colour)
    cell:Find('icon'):Get('Image'):SetSprite('icons/' .. wares[(index * 4 + i) % #wares + 1])
    cell:Find('countTxt'):Get('Text').text = tostring(index * 4 + i)
  end
end
list:SetCount(50)

local walker = part('walker', 'Figure')
walker:GetNode():SetScale(0.32)
walker:Play('walk')
part('leaver', 'Figure'):Play('walk')

wait(0.5)
tap('switch')
check(part('switch', 'Toggle'):IsOn(), 'the switch stays off')
tap('check')
drag('knob', 200, 0)
check(part('slider', 'Slider'):Value() > 0.3, 'the slider does not follow')
tap('name')
enter('Älvá 悬崖')
check(part('name', 'InputField'):Value() == 'Älvá 悬崖', 'the name is not written')
tap('quality')
shot('build/shots/gallery_open.png')
tap('list/Rare')
drag('wares', 0, 500)
shot('build/shots/gallery.png')
tap('tabs/texts')
find('wares'):SetActive(false)
find('words'):SetActive(true)
turn()
wait(0.5)
shot('build/shots/gallery_wide.png')
