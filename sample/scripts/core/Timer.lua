-- Timers and the server's clock. Times are in seconds.
timer = {}

local now = 0
local server_time = 0
local zone = 0
local calls = {}

-- Calls a function once after a delay. Returns a handle for timer.stop.
function timer.after(seconds, call)
  local entry = { due = now + seconds, call = call }
  calls[#calls + 1] = entry
  return entry
end

-- Calls a function repeatedly until the timer is stopped.
function timer.every(seconds, call)
  local entry = timer.after(seconds, call)
  entry.every = seconds
  return entry
end

function timer.stop(entry)
  if entry then entry.call = nil end
end

-- The server's time in seconds since 1970.
function timer.server_time()
  return server_time
end

-- The player's offset from UTC in seconds.
function timer.zone()
  return zone
end

-- The functions below are called by the game.

function timer.update(dt)
  now = now + dt
  server_time = server_time + dt
  -- Timers added by a callback start in the next frame.
  for i = 1, #calls do
    local entry = calls[i]
    local call = entry.due <= now and entry.call
    if call then
      if entry.every then entry.due = now + entry.every else entry.call = nil end
      local fine, problem = xpcall(call, debug.traceback)
      if not fine then _printe(problem) end
    end
  end
  for i = #calls, 1, -1 do
    if not calls[i].call then table.remove(calls, i) end
  end
end

function timer.set_cur_ser_time(seconds)
  server_time = seconds
end

function timer.seclocal(seconds)
  zone = seconds
end

function timer.call_collect()
  collectgarbage()
end
