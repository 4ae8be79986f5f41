-- Reconnects after a lost connection. The game opens this panel and calls SetConnectType, SetPlayerID and
-- StartGSConnecting.
local Text = require "core.Text"
local Session = require "game.Session"
local Tasks = require "game.Tasks"
local Widgets = require "core.Widgets"

local TRIES = 5
local PAUSE = 3

local LoadingPanel = {}
local panel
local left = 0
local next_try

local function give_up()
  Session.on = {}
  LuaCallCS.SetActive(panel, false)
  GameSceneManager.Instance.HeartBeater:ShowGoLogin("")
end

local function try()
  left = left - 1
  if left < 0 then return give_up() end
  Widgets.set_text(panel, "Text", Text("Reconnecting", TRIES - left))
  Session.enter_server()
end

function LoadingPanel.awake(self)
  panel = self
end

-- 1 stands for the game server, the only one whose connection is restored.
function LoadingPanel.SetConnectType() end

function LoadingPanel.SetPlayerID(code)
  Session.role = code
end

function LoadingPanel.StartGSConnecting()
  left = TRIES
  local was_led = TaskManager.Instance.isInTaskAction
  Session.on.failed = function() next_try = timer.after(PAUSE, try) end
  -- A restarted server has lost the login, so further attempts would fail too.
  Session.on.forgotten = give_up
  Session.on.entered = function()
    Session.on = {}
    LuaCallCS.HeartResume()
    -- A map that is still on its way requests its objects itself, and the server takes the request as the sign that it is loaded.
    if GameSceneManager.Instance.IsOnMap then
      World.ask_for_surroundings()
      if was_led then Tasks.resume() end
    end
  end
  try()
end

-- Also called when returning to the login, which opens new connections.
function LoadingPanel.disable()
  timer.stop(next_try)
end

function LoadingPanel.EnableLoading(on)
  LuaCallCS.SetActive(panel, on)
end

return LoadingPanel
