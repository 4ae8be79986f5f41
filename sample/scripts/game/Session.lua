-- The login: first at the login server, then at the game server. Each step waits for the
-- previous response. Panels set the callbacks in Session.on.
local Text = require "core.Text"

local ANSWER_SECONDS = 10
local CONNECT_SECONDS = 4 -- A refusal isn't told apart from silence.
local POLL_SECONDS = 0.2
local PROTOCOL = 824

local Session = {
  account = "",
  identity = 0,   -- The login server's sign for the game server.
  role = 0,       -- The character in the world; 0 before one was chosen.
  roles = {},     -- The account's characters.
  on = {},        -- servers(list), roles(list), failed(text), name_refused(), forgotten(), entered()
}

local waiting
local returning = false

local function notify(what, ...)
  local listener = Session.on[what]
  if listener then listener(...) end
end

local function stop_waiting()
  timer.stop(waiting)
  waiting = nil
end

local function fail(key, ...)
  stop_waiting()
  notify("failed", Text(key, ...))
end

-- Polls until the timer is stopped, and closes the connection after a timeout.
local function wait(seconds, is_waiting)
  stop_waiting()
  local left = seconds / POLL_SECONDS
  waiting = timer.every(POLL_SECONDS, function()
    left = left - 1
    if left > 0 and is_waiting() then return end
    Networker.Instance:Disconnect(false)
    fail("LoginNoConnection")
  end)
end

-- Every request of the login has a timeout. It also fails if the connection closes.
local function wait_for_answer()
  wait(ANSWER_SECONDS, function() return Networker.Instance.isConnected end)
end

local function ask(name, fields)
  message.send(name, fields)
  wait_for_answer()
end

-- Calls done once the connection is established. There is no event for that, so it is polled.
local function connect(ip, port, done)
  local net = Networker.Instance
  net:Disconnect(false)
  net.m_ip, net.m_port = ip, port
  net.m_gameSeverMsgInited = false
  net:AsyncConnect(CONNECT_SECONDS * 1000)
  wait(CONNECT_SECONDS, function()
    if net.isConnected then done() end
    return true
  end)
end

function Session.is_waiting()
  return waiting ~= nil
end

-- Returns to the account panel.
function Session.cancel()
  stop_waiting()
  Networker.Instance:Disconnect(false)
  notify("failed")
end

-- The login server

function Session.login(account)
  Session.account = account
  Session.role = 0
  StoredSettings.SetText("m_platformAccount", account)
  local addresses = GameResourceVersion.Instance
  connect(addresses.loginIp, addresses.loginPort, function()
    ask("U2LS_Login", { m_platformAccount = account, m_accessToken = StoredSettings.GetText("LoginToken", "") })
  end)
end

message.on("LS2U_LoginResult", function(msg)
  if msg.m_result ~= 0 then return fail("LoginRefused", msg.m_msg) end
  Session.account = msg.m_account
  Session.identity = msg.m_identity
  ask("U2LS_Request_GameServerList")
end)

message.on("LS2U_GameServerList", function(msg)
  stop_waiting()
  notify("servers", msg.m_gameServers)
end)

-- Further taps on a server or character are ignored until the response, since the connection may change in between.
function Session.choose_server(server)
  if waiting then return end
  StoredSettings.SetInt("ServerID", server.m_serverID)
  StoredSettings.SetText("ServerName", server.m_name)
  ask("U2LS_Request_SelGameServer", { m_serverID = server.m_serverID })
end

message.on("LS2U_Request_SelGameServer", function(msg)
  if msg.m_state ~= 0 then return fail("LoginServerClosed") end
  -- The field is a signed 16-bit number, so high ports are received as negative ones.
  Session.address = { msg.m_ip, msg.m_port & 0xFFFF }
  Session.enter_server()
end)

-- The game server

function Session.enter_server()
  connect(Session.address[1], Session.address[2], wait_for_answer)
end

-- The game server sends the first message, which contains the keys for all requests.
MsgManager = {}
function MsgManager.OnInitMsg()
  returning = Session.role ~= 0
  ask("U2GS_RequestLogin", {
    m_account = Session.account, m_identity = Session.identity, m_protocolVer = PROTOCOL, m_roleID = Session.role,
  })
end

-- A restarted server has lost this login, so another attempt would fail too.
local function refuse()
  if not Session.on.forgotten then return fail("LoginRefused", "") end
  stop_waiting()
  notify("forgotten")
end

message.on("GS2U_LoginResult", function(msg)
  if msg.m_result == 0 then return end
  refuse()
end)

local function enter_world(id)
  Session.role = id
  StoredSettings.SetText("CurSelectPlayer", tostring(id))
  ask("U2GS_SelPlayerEnterGame", { m_roleID = id })
end

message.on("GS2U_UserPlayerList", function(msg)
  if returning then
    -- Reconnected: continue with the same character.
    returning = false
    enter_world(Session.role)
  elseif Session.role == 0 then
    stop_waiting()
    Session.roles = msg.m_info
    notify("roles", msg.m_info)
  end
end)

function Session.create_role(name, sex, career)
  if waiting then return end
  ask("U2GS_RequestCreatePlayer", { m_name = name, m_sex = sex, m_career = career })
end

message.on("GS2U_CreatePlayerResult", function(msg)
  stop_waiting()
  if msg.m_errorCode ~= 0 then return notify("name_refused") end
  enter_world(msg.m_roleID)
end)

function Session.choose_role(id)
  if not waiting then enter_world(id) end
end

message.on("GS2U_SelPlayerResult", function(msg)
  if msg.m_result == 0 then
    stop_waiting()
    notify("entered")
  else
    Session.role = 0
    refuse()
  end
end)

function Session.logout()
  Session.role = 0
  GameSceneManager.Instance.HeartBeater:BackToLogin()
end

return Session
