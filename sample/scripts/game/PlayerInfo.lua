-- What the server told about the own character. The game itself reads id, level and headID.
PlayerInfo = { id = 0, level = 0, headID = 0, name = "", career = 0, wings = 0, gold = 0 }

message.on("PlayerBaseInfo", function(msg)
  PlayerInfo.id = msg.m_id
  PlayerInfo.level = msg.m_level
  PlayerInfo.headID = msg.m_headID
  PlayerInfo.name = msg.m_name
  PlayerInfo.career = msg.m_career
  PlayerInfo.wings = msg.m_wingCfgID
  PlayerInfo.gold = msg.m_money
  PlayerInfo.base = msg
end)

-- How many mounts the player could ride; with one, the game shows the button for it.
MountManagerNew = { GetMountHaveBattle = function() return 1 end }

-- Whether the player can pay; nothing has a price here.
function PlayerInfo.CheckCurrencyEnough()
  return true
end
