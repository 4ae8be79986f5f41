-- Asks for the account.
local Text = require "core.Text"
local Session = require "game.Session"

local LoginPanel = {}
local account, hint, button

local function enter()
  local name = account.Value:match("^%s*(.-)%s*$")
  if name == "" then
    hint.Value = Text "LoginNameMissing"
    return
  end
  hint.Value = Text "LoginConnecting"
  button.Interactable = false
  Session.login(name)
end

function LoginPanel.awake(panel)
  account = panel:GetChildComponent("Box/Account", "InputField")
  hint = panel:GetChildComponent("Box/Message", "Text")
  button = panel:GetChildComponent("Box/Enter", "Button")
  LuaCallCS.SetText(panel, "Title", Text "LoginTitle")
  LuaCallCS.SetText(panel, "Box/Label", Text "LoginAccount")
  LuaCallCS.SetText(panel, "Box/Enter/Text", Text "LoginEnter")
  account.Value = StoredSettings.GetText("m_platformAccount", "")
  panel:OnButtonClick(button, enter)
end

-- Shown again after a failure, with the reason.
function LoginPanel.show(reason)
  hint.Value = reason or ""
  button.Interactable = true
end

-- A publisher's login ends here: it filled the message for the login server itself.
function LoginPanel.SendLoginMessage_SDK(login)
  Session.account = login.m_platformAccount
  Networker.Instance:SendMessage(login)
end

function LoginPanel.LoginCancelCallBack()
  LoginPanel.show()
end

return LoginPanel
