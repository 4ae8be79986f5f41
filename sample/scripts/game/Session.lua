-- The way from an account to a character in the world: login server, then game server. Each step waits for the
-- answer to the last one. Whoever shows the way sets the functions in Session.on.
local Text = require "core.Text"

local CONNECT_SECONDS = 10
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

local function tell(what, ...)
  local listener = Session.on[what]
  if listener then listener(...) end
end

local function fail(key, ...)
  tell("failed", Text(key, ...))
end

-- Calls done when the connection stands. Starting it gives no sign of its own, so we look.
local function connect(ip, port, done)
  local net = Networker.Instance
  timer.stop(waiting)
  net:Disconnect(false)
  net.m_ip, net.m_port = ip, port
  net.m_gameSeverMsgInited = false
  net:AsyncConnect(CONNECT_SECONDS * 1000)
  local tries = CONNECT_SECONDS * 5
  waiting = timer.every(0.2, function()
    tries = tries - 1
    if net.isConnected then
      timer.stop(waiting)
      done()
    elseif tries <= 0 then
      timer.stop(waiting)
      net:Disconnect(false)
      fail("LoginNoConnection")
    end
  end)
end

-- Back to the question for the account.
function Session.cancel()
  timer.stop(waiting)
  Networker.Instance:Disconnect(false)
  tell("failed")
end

-- The login server

function Session.login(account)
  Session.account = account
  Session.role = 0
  StoredSettings.SetText("m_platformAccount", account)
  local addresses = GameResourceVersion.Instance
  connect(addresses.loginIp, addresses.loginPort, function()
    message.send("U2LS_Login", { m_platformAccount = account, m_accessToken = StoredSettings.GetText("LoginToken", "") })
  end)
end

message.on("LS2U_LoginResult", function(msg)
  if msg.m_result ~= 0 then return fail("LoginRefused", msg.m_msg) end
  Session.account = msg.m_account
  Session.identity = msg.m_identity
  message.send("U2LS_Request_GameServerList")
end)

message.on("LS2U_GameServerList", function(msg)
  tell("servers", msg.m_gameServers)
end)

function Session.choose_server(server)
  StoredSettings.SetInt("ServerID", server.m_serverID)
  StoredSettings.SetText("ServerName", server.m_name)
  message.send("U2LS_Request_SelGameServer", { m_serverID = server.m_serverID })
end

message.on("LS2U_Request_SelGameServer", function(msg)
  if msg.m_state ~= 0 then return fail("LoginServerClosed") end
  -- The field is too small for high ports, which arrive as negative numbers.
  Session.address = { msg.m_ip, msg.m_port & 0xFFFF }
  Session.enter_server()
end)

-- The game server

function Session.enter_server()
  connect(Session.address[1], Session.address[2], function() end)
end

-- The game server speaks first; its greeting holds the keys for all that we send.
MsgManager = {}
function MsgManager.OnInitMsg()
  returning = Session.role ~= 0
  message.send("U2GS_RequestLogin", {
    m_account = Session.account, m_identity = Session.identity, m_protocolVer = PROTOCOL, m_roleID = Session.role,
  })
end

message.on("GS2U_LoginResult", function(msg)
  if msg.m_result == 0 then return end
  if Session.on.forgotten then return tell("forgotten") end
  fail("LoginRefused", "")
end)

message.on("GS2U_UserPlayerList", function(msg)
  if returning then
    -- Back after a lost connection: on with the same character.
    returning = false
    Session.choose_role(Session.role)
  elseif Session.role == 0 then
    Session.roles = msg.m_info
    tell("roles", msg.m_info)
  end
end)

function Session.create_role(name, sex, career)
  message.send("U2GS_RequestCreatePlayer", { m_name = name, m_sex = sex, m_career = career })
end

message.on("GS2U_CreatePlayerResult", function(msg)
  if msg.m_errorCode ~= 0 then return tell("name_refused") end
  Session.choose_role(msg.m_roleID)
end)

function Session.choose_role(id)
  Session.role = id
  StoredSettings.SetText("CurSelectPlayer", tostring(id))
  message.send("U2GS_SelPlayerEnterGame", { m_roleID = id })
end

message.on("GS2U_SelPlayerResult", function(msg)
  if msg.m_result == 0 then
    tell("entered")
  else
    Session.role = 0
    fail("LoginRefused", "")
  end
end)

function Session.logout()
  Session.role = 0
  GameSceneManager.Instance.HeartBeater:BackToLogin()
end

return Session
