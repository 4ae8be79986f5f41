-- The card of a tapped character, with a greeting.
local Chat = require "game.Chat"
local Panels = require "core.Panels"
local Text = require "core.Text"
local Widgets = require "core.Widgets"

local PlayerCardPanel = {}
local panel, name

PlayerCardPanel.onEscKeyDown = Panels.back_key_handler(function() Panels.close "PlayerCardPanel" end)

function PlayerCardPanel.awake(self)
  panel = self
  Widgets.set_text(panel, "Box/Greet/Text", Text "CardGreet")
  Widgets.on_click(panel, "Box/Greet", function() Chat.send(Text("CardGreeting", name)) end)
end

function PlayerCardPanel.show(who)
  name = who.Name
  Widgets.set_text(panel, "Box/Name", name)
  -- NPCs have no level.
  Widgets.set_text(panel, "Box/Level", who.Level > 0 and Text("RoleLevel", who.Level) or "")
end

return PlayerCardPanel
