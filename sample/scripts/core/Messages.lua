-- Messages of the servers, by name. src/protocol/*.schema lists their fields.
message = {}

local handlers = {}

-- The line that has set each handler.
local places = {}

-- Handlers registered before the game has loaded the message names, each with the calling line.
local unchecked = {}

local function check(name, place)
  if not netmsg.GetMSGID(name) then _printe(("%sthere is no message \"%s\""):format(place, name)) end
end

-- message.on("GS2U_LoginResult", function(msg) ... msg.m_result ... end)
function message.on(name, handler)
  local _, place = pcall(error, "", 3)
  if unchecked then unchecked[name] = place else check(name, place) end
  local last = handlers[name] and places[name]
  if last and last:match "^[^:]+" ~= place:match "^[^:]+" then
    _printe(("%s\"%s\" no longer reaches %s"):format(place, name, last:sub(1, -3)))
  end
  handlers[name], places[name] = handler, place
end

-- Called once the game has loaded the message names.
function message.check_names()
  for name, place in pairs(unchecked or {}) do check(name, place) end
  unchecked = nil
end

-- message.send("U2GS_SelPlayerEnterGame", { m_roleID = id }); missing fields are 0 or empty. Returns false if nothing was sent.
function message.send(name, fields)
  local msg = netmsg.Create_(name) or error(("there is no message \"%s\""):format(name), 2)
  for field, value in pairs(fields or {}) do
    if msg[field] == nil then error(name .. " has no field " .. field, 2) end
    msg[field] = value
  end
  -- The game server's first message contains the keys for encryption; it can't read requests sent earlier.
  if name:find("^U2GS_") and not Networker.Instance.m_gameSeverMsgInited then return false end
  return netmsg._SendRawMessage_(msg)
end

-- Called for every message that the game doesn't handle itself. Returning false would block all later messages,
-- so it always returns true.
function message.hook(id)
  local handler = handlers[netmsg.GetMSGName(id)]
  if handler then
    local fine, problem = xpcall(handler, debug.traceback, netmsg.Deserialize_(id))
    if not fine then _printe(problem) end
  end
  return true
end

-- Requests are sent immediately, never queued.
function message.delemsg() end
function message.sendcachemsg() end
function message.clearcache() end
