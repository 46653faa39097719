-- The server does not let the player in, or no longer: a message says why. It needs a reason: "banned" or
-- "isInMaintenance" in the server's "server.json", a changed token, or the same player on a second client meanwhile.
wait_for(function()
  local message = find('msgtipUI')
  return message and message:IsActive() or find('MsgBox') or find('ProclamationUI')
end, 120)
wait(0.6)
shot('build/shots/turned_away.png')
