-- The game calls these when the player taps somebody in the city, and when the next tap meets nobody.
local Panels = require "core.Panels"

return {
  initHeadPanel = function(code)
    local who = GameSceneManager.Instance:FindEntity(code)
    if who then Panels.open("PlayerCardPanel", who) end
  end,
  hideHeadPanel = function() Panels.close "PlayerCardPanel" end,
}
