-- Active from the start of the game, or from a logout, until the first map.
local Panels = require "core.Panels"
local Session = require "game.Session"
local Tasks = require "game.Tasks"
local Trial = require "game.Trial"

local LoginState = {}

function LoginState.init()
  message.check_names()
  Networker.Instance:RegisterLuaHooks()
  -- A logout hides all panels, including those that are reused for the next character.
  UIManager.Instance:ShowBeHideScene()
  GameSettingData.apply()
  Tasks.start()
  Trial.forget()
  Session.on.servers = function(servers)
    Panels.close("LoginPanel")
    Panels.open("GameServerPanel", servers)
  end
  Session.on.roles = function(roles)
    Panels.close_others()
    SinglePanelManger.Instance:EnableRefreshResources(false)
    Panels.open(#roles == 0 and "CreateRolePanel" or "ChooseRolePanel", roles)
  end
  Session.on.failed = function(reason)
    Panels.close_others("LoginPanel")
    SinglePanelManger.Instance:EnableRefreshResources(true)
    Panels.open("LoginPanel", reason)
  end
  Panels.open("LoginPanel")
  return 0
end

-- The game moves the scene behind the panels only for a state that has this function.
function LoginState.update() end

function LoginState.release()
  Session.on = {}
  Panels.close_others("LoadingPanel")
end

return LoginState
