-- Lets the player choose a server.
local Text = require "core.Text"
local Panels = require "core.Panels"
local Session = require "game.Session"
local Widgets = require "core.Widgets"

local GameServerPanel = {}
local panel, rows, row

function GameServerPanel.awake(self)
  panel = self
  rows = Widgets.find(panel, "Box/Rows").Transform
  row = Widgets.find(panel, "Box/Row")
  Widgets.set_text(panel, "Box/Title", Text "ServerTitle")
  Widgets.set_text(panel, "Box/Back/Text", Text "Back")
  Widgets.on_click(panel, "Box/Back", Session.cancel)
end

function GameServerPanel.show(servers)
  for i, server in ipairs(servers) do
    local entry = LuaCallCS.Instantiate(rows, row, i - 1)
    Widgets.set_text(entry, "Name", server.m_name)
    Widgets.set_text(entry, "State", server.m_isnew ~= 0 and Text "ServerNew" or "")
    LuaCallCS.AddButtonListener(entry, function()
      if not Session.is_waiting() then Widgets.set_text(entry, "State", Text "LoginConnecting") end
      Session.choose_server(server)
    end)
  end
  LuaCallCS.ClearChild(rows, #servers)
end

-- Also called by the game.
GameServerPanel.OnClickBack = Session.cancel

GameServerPanel.onEscKeyDown = Panels.back_key_handler(Session.cancel)

return GameServerPanel
