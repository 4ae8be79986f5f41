-- Messages of the servers, by name. Their fields stand in src/protocol/*.schema.
message = {}

local takers = {}

-- The game runs these scripts before it knows the messages: until then a name waits here, with the place that gave it.
local unchecked = {}

local function check(name, place)
  if not netmsg.GetMSGID(name) then _printe(("%sthere is no message \"%s\""):format(place, name)) end
end

-- message.on("GS2U_LoginResult", function(msg) ... msg.m_result ... end)
function message.on(name, taker)
  local _, place = pcall(error, "", 3)
  if unchecked then unchecked[name] = place else check(name, place) end
  takers[name] = taker
end

-- Called once the game knows the messages.
function message.check_names()
  for name, place in pairs(unchecked or {}) do check(name, place) end
  unchecked = nil
end

-- message.send("U2GS_SelPlayerEnterGame", { m_roleID = id }); fields left out are 0 or empty. False when nothing was sent.
function message.send(name, fields)
  local msg = netmsg.Create_(name) or error(("there is no message \"%s\""):format(name), 2)
  for field, value in pairs(fields or {}) do
    if msg[field] == nil then error(name .. " has no field " .. field, 2) end
    msg[field] = value
  end
  -- Before its greeting a game server could not read what we send; the greeting brings the keys.
  if name:find("^U2GS_") and not Networker.Instance.m_gameSeverMsgInited then return false end
  return netmsg._SendRawMessage_(msg)
end

-- The game asks about every message that it does not handle itself. One that is not taken holds up all behind it,
-- so the answer is always true.
function message.hook(id)
  local taker = takers[netmsg.GetMSGName(id)]
  if taker then
    local fine, problem = xpcall(taker, debug.traceback, netmsg.Deserialize_(id))
    if not fine then _printe(problem) end
  end
  return true
end

-- Requests are sent at once here, never kept for later.
function message.delemsg() end
function message.sendcachemsg() end
function message.clearcache() end
