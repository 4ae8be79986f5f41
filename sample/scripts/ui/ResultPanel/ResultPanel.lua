-- The result of a trial: stars, time and rewards. Closing it returns to the city.
local Panels = require "core.Panels"
local Text = require "core.Text"
local Widgets = require "core.Widgets"

local STARS = "Box/Stars/Info/BattleStarInfo/GradeInfo/m_grid/"
local WON_COLOUR, LOST_COLOUR = "#5ACA2E", "#FFFFFF"

local ResultPanel = {}
local panel

local function show_star(name, lit)
  LuaCallCS.SetImageSprite(panel, STARS .. name .. "/Star", lit and "GongYongUI/GY_FBStar1" or "GongYongUI/GY_FBStar2")
  LuaCallCS.SetTextColorBy16(panel, STARS .. name, lit and WON_COLOUR or LOST_COLOUR)
end

local function leave()
  Panels.close "ResultPanel"
  World.go(0)
end

ResultPanel.onEscKeyDown = Panels.back_key_handler(leave)

function ResultPanel.awake(self)
  panel = self
  Widgets.set_text(panel, "Leave/Text", Text "MenuCity")
  Widgets.on_click(panel, "Leave", leave)
end

function ResultPanel.show(won, gold)
  Widgets.set_text(panel, "Title", Text(won and "TrialWon" or "TrialLost"))
  Widgets.set_text(panel, "Box/Time", Text("ResultTime", math.floor(BattleManager.Instance.TotalCountDown)))
  Widgets.set_text(panel, "Box/Gold", Text("ResultGold", gold))
  -- The list contains the conditions of the stars, but not the outcome.
  if won then return show_star("First", true) end
  for _, star in ipairs { "First", "Second", "Third" } do show_star(star, false) end
end

return ResultPanel
