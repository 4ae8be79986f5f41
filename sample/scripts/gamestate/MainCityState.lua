-- The player is in the city.
local Panels = require "core.Panels"
local Tasks = require "game.Tasks"

local MainCityState = {}

function MainCityState.init()
  World.ask_for_surroundings()
  Panels.open("NewMainMenuPanel", "city")
  GameSceneManager.Instance.localPlayer.actionCmdController:SetInputLuaCallback "ui/PlayerCardPanel/Taps.lua"
  Tasks.continue()
  Tasks.explain()
  return 0
end

function MainCityState.update() end

return MainCityState
