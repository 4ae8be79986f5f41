-- Asks for the account name.
local Text = require "core.Text"
local Session = require "game.Session"
local Widgets = require "core.Widgets"

local LoginPanel = {}
local account, hint, button

local function enter()
  local name = account.Value:match("^%s*(.-)%s*$")
  if name == "" then
    hint.Value = Text "LoginNameMissing"
    account:Activate()
    return
  end
  hint.Value = Text "LoginConnecting"
  button.Interactable = false
  Session.login(name)
end

function LoginPanel.awake(panel)
  account = Widgets.find(panel, "Box/Account", "InputField")
  hint = Widgets.find(panel, "Box/Message", "Text")
  button = Widgets.find(panel, "Box/Enter", "Button")
  Widgets.set_text(panel, "Title", Text "LoginTitle")
  Widgets.set_text(panel, "Box/Label", Text "LoginAccount")
  Widgets.set_text(panel, "Box/Enter/Text", Text "LoginEnter")
  account.Value = StoredSettings.GetText("m_platformAccount", "")
  panel:OnButtonClick(button, enter)
  Widgets.on_return(account, enter)
end

-- Shown again with the reason after a failure.
function LoginPanel.show(reason)
  hint.Value = reason or ""
  button.Interactable = true
  account:Activate()
end

-- Called after a publisher's login, which has filled in the message for the login server.
function LoginPanel.SendLoginMessage_SDK(login)
  Session.account = login.m_platformAccount
  Networker.Instance:SendMessage(login)
end

function LoginPanel.LoginCancelCallBack()
  LoginPanel.show()
end

return LoginPanel
