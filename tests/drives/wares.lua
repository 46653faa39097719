-- All wares as players see them: in windows, in wishes, and with the outline of each quality.
local wares = EquipConfigManager.inst()
wares:InitCSVConfig()
wait_for('GameLogin', 20)
local texts, all, names = LanguageManager.inst(), {}, {}
for _, ware in ipairs(wares:GetAllEquipConfigs()) do table.insert(all, ware) end
table.sort(all, function(a, b) return a.level == b.level and a.id < b.id or a.level < b.level end)
for i, ware in ipairs(all) do names[i] = ware.level .. ' ' .. texts:GetValueByKey(ware.name) end

scene('tests/gallery/wares.json')
local list = find('wares'):Get('ListView')
list.onRow = function(row, index)
  for side = 1, 2 do
    local i, cell = index * 2 + side, row:Find('ware_' .. side)
    cell:SetActive(all[i] ~= nil)
    if all[i] then
      cell:Find('nameTxt'):Get('Text').text = names[i]
      cell:Find('large'):Get('Image'):SetSprite(all[i].big_icon)
      for _, place in ipairs{'middle', 'small', 'bubble/wish', 'q2', 'q3', 'q4', 'q5'} do
        cell:Find(place):Get('Image'):SetSprite('icons/' .. all[i].icon)
      end
    end
  end
end
list:SetCount((#all + 1) // 2)
for page = 0, 3 do
  list:ScrollTo(page * 10)
  wait(0.5)
  shot('build/shots/wares_' .. page + 1 .. '.png')
end
