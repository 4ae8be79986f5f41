-- The game runs this file first, and keeps what it returns: 1 for "ready", and the function to start with.
require "core.Timer"
require "core.Messages"
require "game.GameSettingData"
require "game.Guide"
require "game.MapPanels"
require "game.PlayerInfo"
require "game.World"
require "game.Trial"
require "game.Chat"

-- The game calls a function of ours by "Module.function", where Module is a global table.
-- It asks for many that only some games have, so an unknown name is no mistake.
local known = {}

local function find(path)
  local module, name = path:match("^([^.]+)%.(.+)$")
  local owner = module and _G[module]
  local found = type(owner) == "table" and owner[name] or false
  if found then known[path] = found end
  return found
end

local function gateway(path, ...)
  local call = known[path] or find(path)
  if call then return call(...) end
end

local function equals(one, other)
  return one == other
end

return 1, function()
  return 1, gateway, equals
end
