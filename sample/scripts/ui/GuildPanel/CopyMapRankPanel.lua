-- The players of the highest levels on the league's map. The game opens it from its rank button.
local Text = require "core.Text"

local MOST_ROWS = 8

local CopyMapRankPanel = {}

local function highest_first()
  local scene = GameSceneManager.Instance
  local players = { scene.localPlayer }
  for i = 0, scene.remotePlayers.Count - 1 do players[#players + 1] = scene.remotePlayers[i] end
  table.sort(players, function(a, b) return a.Level > b.Level end)
  return players
end

function CopyMapRankPanel.awake(panel)
  LuaCallCS.SetText(panel, "Box/Title", Text "ranking")
  panel:OnButtonClick("Box/Close", function() LuaCallCS.TryCloseUIScene("CopyMapRankPanel", false) end)
  local rows, template = panel:GetChild("Box/Rows"), panel:GetChild("Box/Row")
  for place, player in ipairs(highest_first()) do
    if place > MOST_ROWS then break end
    local row = LuaCallCS.Instantiate(rows, template, place - 1)
    LuaCallCS.SetActive(row, "Num/Image", false)
    LuaCallCS.SetText(row, "Num/Text", tostring(place))
    LuaCallCS.SetText(row, "Player", player.Name or "")
    LuaCallCS.SetText(row, "Guild", player.GuildName or "")
    LuaCallCS.SetText(row, "Battle", "Lv." .. player.Level)
  end
end

return CopyMapRankPanel
