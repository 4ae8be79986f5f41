-- The end of a trial. The game lets the hero cheer first, and tells when it is time for the result; who has lost sees it a little later.
local Panels = require "core.Panels"

local SECONDS_TO_MOURN = 4
local GOLD = 1

local Trial = {}

local result, mourning

local function show_result()
  if not result then return end
  if MapsettingData.Get(GameSceneManager.Instance.mapId).OnClient == 1 then
    Panels.open("ResultPanel", result.m_isWin == 1, result.gold)
  else
    -- Whoever has left is elsewhere by now, with another clock and nothing to leave.
    LuaCallCS.ShowFloatTextByName(result.m_isWin == 1 and "TrialWon" or "TrialLost")
  end
  result = nil
end

-- Who has left for another map still learns the result there, but nobody does at the login.
function Trial.forget()
  timer.stop(mourning)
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
  else
    mourning = timer.after(SECONDS_TO_MOURN, show_result)
  end
end)

FBInfo = { Settlement = show_result }

return Trial
