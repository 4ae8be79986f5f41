-- Creates a character with a career and a name.
local Text = require "core.Text"
local Figure = require "ui.Figure"
local Panels = require "core.Panels"
local Session = require "game.Session"
local Widgets = require "core.Widgets"

-- All careers and sexes have the same model.
local SEX = 0

local CreateRolePanel = {}
local name, hint
local career

-- Fills the field unless the player has typed something in the meantime.
local function ask_for_name()
  name.Value = ""
  name:Activate()
  message.send("U2GS_requestCreateName", { m_career = career })
end

local function ask_again(why)
  hint.Value = why
  name:Activate()
end

local function create()
  local wanted = name.Value:match("^%s*(.-)%s*$")
  if wanted == "" then
    ask_again(Text "CreateNameMissing")
  else
    Session.create_role(wanted, SEX, career)
  end
end

local function back()
  -- A character that is being created would enter the world from the next panel.
  if #Session.roles == 0 or Session.is_waiting() then return Session.cancel() end
  Panels.close("CreateRolePanel")
  Panels.open("ChooseRolePanel", Session.roles)
end

CreateRolePanel.onEscKeyDown = Panels.back_key_handler(back)

function CreateRolePanel.awake(panel)
  name = Widgets.find(panel, "Box/Name", "InputField")
  hint = Widgets.find(panel, "Box/Message", "Text")
  career = PropertiesCalculatorCS.GetOpenCareers()[1]
  Widgets.set_text(panel, "Box/Title", Text "CreateTitle")
  Widgets.set_text(panel, "Box/Label", Text "CreateName")
  Widgets.set_text(panel, "Box/Create/Text", Text "CreateDone")
  Widgets.on_click(panel, "Box/Dice", ask_for_name)
  Widgets.on_click(panel, "Box/Create", create)
  Widgets.on_return(name, create)
  Widgets.on_click(panel, "Box/Close", back)
  Session.on.name_refused = function() ask_again(Text "CreateRefused") end
  message.on("GS2U_createNameResult", function(msg)
    if name.Value ~= "" then return end
    name.Value = msg.m_name
    name:Activate()
    -- Selected, so that typing replaces it.
    name.Anchor, name.Caret = 0, utf8.len(name.Value)
  end)
  ask_for_name()
  Figure.show(panel, nil, career)
end

function CreateRolePanel.destroy()
  message.on("GS2U_createNameResult", nil)
  Session.on.name_refused = nil
end

return CreateRolePanel
