-- Asks whether to go on: Panels.open("AskPanel", question, go_on).
local Panels = require "core.Panels"
local Text = require "core.Text"
local Widgets = require "core.Widgets"

local AskPanel = {}
local panel, go_on

local function close() Panels.close "AskPanel" end

AskPanel.onEscKeyDown = Panels.back_key_handler(close)

function AskPanel.awake(self)
  panel = self
  Widgets.on_click(panel, "Box/NoBtn", close)
  Widgets.on_click(panel, "Box/OkBtn", function()
    close()
    go_on()
  end)
  -- The box has OK on the right, and the game's own questions swap the buttons too.
  local ok, no = Widgets.find(panel, "Box/OkBtn").Transform, Widgets.find(panel, "Box/NoBtn").Transform
  ok.LocalPosition, no.LocalPosition = no.LocalPosition, ok.LocalPosition
  Widgets.set_text(panel, "Box/NoBtn/Text", Text "CANCEL")
  Widgets.set_text(panel, "Box/OkBtn/Text", Text "SURE")
end

function AskPanel.show(question, on_yes)
  Widgets.set_text(panel, "Box/Label", question)
  go_on = on_yes
end

return AskPanel
