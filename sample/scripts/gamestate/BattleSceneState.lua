-- The player is on a map with enemies.
local Panels = require "core.Panels"
local Tasks = require "game.Tasks"

local BattleSceneState = {}

function BattleSceneState.init()
  World.ask_for_surroundings()
  Panels.open("NewMainMenuPanel", "field")
  Tasks.continue()
  Tasks.explain()
  return 0
end

function BattleSceneState.update() end

return BattleSceneState
