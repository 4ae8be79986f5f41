-- The ranking by level on the league's map. The game's rank button opens it.
local Text = require "core.Text"
local Widgets = require "core.Widgets"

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
  Widgets.set_text(panel, "Box/Title", Text "ranking")
  Widgets.on_click(panel, "Box/Close", function() LuaCallCS.TryCloseUIScene("CopyMapRankPanel", false) end)
  local rows, template = Widgets.find(panel, "Box/Rows"), Widgets.find(panel, "Box/Row")
  for place, player in ipairs(highest_first()) do
    if place > MOST_ROWS then break end
    local row = LuaCallCS.Instantiate(rows, template, place - 1)
    LuaCallCS.SetActive(row, "Num/Image", false)
    Widgets.set_text(row, "Num/Text", tostring(place))
    Widgets.set_text(row, "Player", player.Name or "")
    Widgets.set_text(row, "Guild", player.GuildName or "")
    Widgets.set_text(row, "Battle", "Lv." .. player.Level)
  end
end

return CopyMapRankPanel
