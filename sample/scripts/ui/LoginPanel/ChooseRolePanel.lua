-- Lets the player choose or create a character.
local Text = require "core.Text"
local Panels = require "core.Panels"
local Figure = require "ui.Figure"
local Session = require "game.Session"
local Widgets = require "core.Widgets"

local MOST_ROLES = 4

local ChooseRolePanel = {}
local panel, rows, row, chosen, figure

local function mark(role)
  chosen = role
  figure = Figure.show(panel, figure, role.m_career, role.m_wingCfgID)
  for i = 0, rows.ChildCount - 1 do
    LuaCallCS.SetActive(rows:Child(i), "Chosen", rows:Child(i).Name == tostring(role.m_roleID))
  end
end

ChooseRolePanel.onEscKeyDown = Panels.back_key_handler(Session.cancel)

function ChooseRolePanel.awake(self)
  panel, figure = self, nil
  rows = Widgets.find(panel, "Box/Rows").Transform
  row = Widgets.find(panel, "Box/Row")
  Widgets.set_text(panel, "Box/Title", Text "RoleTitle")
  Widgets.set_text(panel, "Box/Create/Text", Text "RoleCreate")
  Widgets.set_text(panel, "Box/Enter/Text", Text "RoleEnter")
  Widgets.on_click(panel, "Box/Create", function()
    Panels.close("ChooseRolePanel")
    Panels.open("CreateRolePanel")
  end)
  Widgets.on_click(panel, "Box/Close", Session.cancel)
  Widgets.on_click(panel, "Box/Enter", function() Session.choose_role(chosen.m_roleID) end)
end

function ChooseRolePanel.show(roles)
  local last = roles[1]
  for i, role in ipairs(roles) do
    local entry = LuaCallCS.Instantiate(rows, row, i - 1)
    entry.Name = tostring(role.m_roleID)
    if entry.Name == StoredSettings.GetText("CurSelectPlayer", "") then last = role end
    Widgets.set_text(entry, "Name", role.m_name)
    Widgets.set_text(entry, "Level", Text("RoleLevel", role.m_level))
    LuaCallCS.AddButtonListener(entry, function() mark(role) end, true)
  end
  LuaCallCS.ClearChild(rows, #roles)
  LuaCallCS.SetActive(panel, "Box/Create", #roles < MOST_ROLES)
  mark(last)
end

return ChooseRolePanel
