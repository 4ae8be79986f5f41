-- Lets the player choose a server.
local Text = require "core.Text"
local Panels = require "core.Panels"
local Session = require "game.Session"

local GameServerPanel = {}
local panel, rows, row

function GameServerPanel.awake(self)
  panel = self
  rows = panel:GetChild("Box/Rows").Transform
  row = panel:GetChild("Box/Row")
  LuaCallCS.SetText(panel, "Box/Title", Text "ServerTitle")
  LuaCallCS.SetText(panel, "Box/Back/Text", Text "Back")
  panel:OnButtonClick("Box/Back", Session.cancel)
end

function GameServerPanel.show(servers)
  for i, server in ipairs(servers) do
    local entry = LuaCallCS.Instantiate(rows, row, i - 1)
    LuaCallCS.SetText(entry, "Name", server.m_name)
    LuaCallCS.SetText(entry, "State", server.m_isnew ~= 0 and Text "ServerNew" or "")
    LuaCallCS.AddButtonListener(entry, function() Session.choose_server(server) end)
  end
  LuaCallCS.ClearChild(rows, #servers)
end

-- The game calls it too.
GameServerPanel.OnClickBack = Session.cancel

GameServerPanel.onEscKeyDown = Panels.takes_back_key(Session.cancel)

return GameServerPanel
