local Chat = require "game.Chat"

-- The player's character as sent by the server. The game reads id, level and headID.
PlayerInfo = { id = 0, level = 0, headID = 0, name = "", career = 0, wings = 0, gold = 0 }

message.on("PlayerBaseInfo", function(msg)
  if msg.m_id ~= PlayerInfo.id then Chat.begin_anew() end
  PlayerInfo.id = msg.m_id
  PlayerInfo.level = msg.m_level
  PlayerInfo.headID = msg.m_headID
  PlayerInfo.name = msg.m_name
  PlayerInfo.career = msg.m_career
  PlayerInfo.wings = msg.m_wingCfgID
  PlayerInfo.gold = msg.m_money
  PlayerInfo.base = msg
end)

-- The number of available mounts. The game shows the mount button if there is one.
MountManagerNew = { GetMountHaveBattle = function() return 1 end }

-- True if the player can afford a price. Everything is free here.
function PlayerInfo.CheckCurrencyEnough()
  return true
end
