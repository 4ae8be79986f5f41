-- The game runs this file first. It returns 1 for "ready" and the start function.
require "core.Timer"
require "core.Messages"
require "game.GameSettingData"
require "game.Guide"
require "game.MapPanels"
require "game.PlayerInfo"
require "game.World"
require "game.Trial"
require "game.Chat"

-- The game calls script functions as "Module.function", where Module is a global table.
-- Many of them are optional, so an unknown name isn't an error.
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
