-- The result of a trial. After a victory the game calls for it when the hero has cheered; after a defeat it is shown with a short delay.
local Panels = require "core.Panels"

local DEFEAT_SECONDS, FREE_SECONDS = 4, 1
local GOLD = 1
local HERO_DEAD = 4

local Trial = {}

local result, defeat_timer
-- The game has called for a result that was still to come.
local is_awaited

local function show_result()
  is_awaited = not result
  if is_awaited then return end
  if MapsettingData.Get(GameSceneManager.Instance.mapId).OnClient == 1 then
    -- The end of the fight has hidden an older one.
    Panels.close "ResultPanel"
    Panels.open("ResultPanel", result.m_isWin == 1, result.gold)
  else
    -- The player may have left the map in the meantime.
    LuaCallCS.ShowFloatTextByName(result.m_isWin == 1 and "TrialWon" or "TrialLost")
  end
  result = nil
end

-- The hero's defeat waits until the player has nothing else to watch, and then clears the screen. Nothing does on the next map.
local function show_defeat(due, map)
  local scene = GameSceneManager.Instance
  if scene.mapId == map and not scene.IsScreenFree then due = math.max(due, Clock.Time + FREE_SECONDS) end
  if due <= Clock.Time then return show_result() end
  defeat_timer = timer.after(0, function() show_defeat(due, map) end)
end

-- A player who has changed maps still gets the result, but not after a logout.
function Trial.forget()
  timer.stop(defeat_timer)
  result = nil
end

message.on("GS2U_CopyMapSettleAccounts", function(msg)
  result = msg
  result.gold = 0
  for _, coin in ipairs(msg.m_coinList or {}) do
    if coin.m_type == GOLD then result.gold = result.gold + coin.m_amount end
  end
  if msg.m_isWin == 1 then
    GameSceneManager.Instance:OpenTheChest(1)
    -- On a silent line it comes after the cheers. What was awaited in an earlier trial doesn't count.
    if is_awaited and GameSceneManager.Instance.IsPlayedEndCinematic then show_result() end
  else
    -- The game has already shown the hero's death. Leaving sends this kind too.
    local scene = GameSceneManager.Instance
    if msg.m_settleType ~= HERO_DEAD and msg.m_dungeonID == scene.mapId then scene:CopyMapIsWin(0, msg.m_settleType) end
    show_defeat(Clock.Time + DEFEAT_SECONDS, msg.m_dungeonID)
  end
end)

FBInfo = { Settlement = show_result }

return Trial
