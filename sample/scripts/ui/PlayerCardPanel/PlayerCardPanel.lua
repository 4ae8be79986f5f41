-- Somebody whom the player has tapped: the name, and a word for it.
local Chat = require "game.Chat"
local Text = require "core.Text"
local Widgets = require "core.Widgets"

local PlayerCardPanel = {}
local panel, name

function PlayerCardPanel.awake(self)
  panel = self
  Widgets.set_text(panel, "Box/Greet/Text", Text "CardGreet")
  Widgets.on_click(panel, "Box/Greet", function() Chat.say(Text("CardGreeting", name)) end)
end

function PlayerCardPanel.show(who)
  name = who.Name
  Widgets.set_text(panel, "Box/Name", name)
  -- Townsfolk have none.
  Widgets.set_text(panel, "Box/Level", who.Level > 0 and Text("RoleLevel", who.Level) or "")
end

return PlayerCardPanel
