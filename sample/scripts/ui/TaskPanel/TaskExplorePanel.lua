-- The progress bar of a task that is done at a place.
local Widgets = require "core.Widgets"

local TaskExplorePanel = {}
local panel, bar, needed
local spent = 0

function TaskExplorePanel.awake(self)
  panel = self
  bar = Widgets.find(panel, "Bar", "Slider")
end

function TaskExplorePanel.SetStatus(working)
  LuaCallCS.SetActive(panel, "Bar", working)
end

function TaskExplorePanel.Enter(seconds, text)
  needed, spent = seconds, 0
  bar.Value = 0
  Widgets.set_text(panel, "Bar/Text", text)
end

function TaskExplorePanel.update(dt)
  if not needed then return end
  spent = spent + dt
  bar.Value = math.min(spent / needed, 1)
end

function TaskExplorePanel.CheckFinish()
  return spent >= needed
end

return TaskExplorePanel
