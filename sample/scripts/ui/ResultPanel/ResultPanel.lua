-- How a trial ended: its stars, its time and what it brought. The way out leads to the city.
local Panels = require "core.Panels"
local Text = require "core.Text"
local Widgets = require "core.Widgets"

local FIRST_STAR = "Box/Stars/Info/BattleStarInfo/GradeInfo/m_grid/First"
local WON_COLOUR = "#5ACA2E"

local ResultPanel = {}
local panel

local function leave()
  Panels.close "ResultPanel"
  World.go(0)
end

ResultPanel.onEscKeyDown = Panels.takes_back_key(leave)

function ResultPanel.awake(self)
  panel = self
  Widgets.set_text(panel, "Leave/Text", Text "MenuCity")
  Widgets.on_click(panel, "Leave", leave)
end

function ResultPanel.show(won, gold)
  Widgets.set_text(panel, "Title", Text(won and "TrialWon" or "TrialLost"))
  Widgets.set_text(panel, "Box/Time", Text("ResultTime", math.floor(BattleManager.Instance.TotalCountDown)))
  Widgets.set_text(panel, "Box/Gold", Text("ResultGold", gold))
  -- The list of stars knows their conditions, but not who has won.
  if won then
    LuaCallCS.SetImageSprite(panel, FIRST_STAR .. "/Star", "GongYongUI/GY_FBStar1")
    LuaCallCS.SetTextColorBy16(panel, FIRST_STAR, WON_COLOUR)
  end
end

return ResultPanel
