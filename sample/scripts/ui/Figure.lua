-- A character model in a panel, at the node "Stand", removed together with the panel. Dragging "Turn" rotates it.
local Widgets = require "core.Widgets"

local SCALE = 0.62

local Figure = {}

-- Replaces the current model. Wings may be nil.
function Figure.show(panel, before, career, wings)
  if before then panel:ReleasePatternObject(before) end
  local stand = Widgets.find(panel, "Stand").Transform
  local figure = panel:CreatePatternPlayer(career, 0, 0, SCALE, stand, true)
  if not figure then return end
  figure.transform.LocalEulerAngles = LuaStructInit.GetVector3(0, 165, 0)
  figure:EquipWithWing(wings or 0, (wings or 0) > 0)
  Widgets.find(panel, "Turn", "UITouchRotate"):Set(figure)
  return figure
end

return Figure
