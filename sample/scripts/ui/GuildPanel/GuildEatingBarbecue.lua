-- Visible while the player sits at the guild's bonfire.
local Text = require "core.Text"
local Widgets = require "core.Widgets"

local GuildEatingBarbecue = {}

function GuildEatingBarbecue.awake(panel)
  Widgets.set_text(panel, "Hint/Text", Text "BonfireHint")
end

return GuildEatingBarbecue
