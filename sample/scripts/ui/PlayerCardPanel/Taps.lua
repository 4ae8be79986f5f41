-- Called by the game when the player taps a character in the city, and when the next tap hits none.
local Panels = require "core.Panels"

return {
  initHeadPanel = function(code)
    local who = GameSceneManager.Instance:FindEntity(code)
    if who then Panels.open("PlayerCardPanel", who) end
  end,
  hideHeadPanel = function() Panels.close "PlayerCardPanel" end,
}
