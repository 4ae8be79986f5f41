-- Open while the player sits at the guild's bonfire.
local Text = require "core.Text"

local GuildEatingBarbecue = {}

function GuildEatingBarbecue.awake(panel)
  LuaCallCS.SetText(panel, "Hint/Text", Text "BonfireHint")
end

return GuildEatingBarbecue
