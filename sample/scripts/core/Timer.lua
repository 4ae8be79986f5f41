-- Calls that wait, and the clock of the server. Times are in seconds.
timer = {}

local now = 0
local server_time = 0
local zone = 0
local calls = {}

-- Calls once after a while. Returns what timer.stop wants.
function timer.after(seconds, call)
  local entry = { due = now + seconds, call = call }
  calls[#calls + 1] = entry
  return entry
end

-- Calls again and again until it is stopped.
function timer.every(seconds, call)
  local entry = timer.after(seconds, call)
  entry.every = seconds
  return entry
end

function timer.stop(entry)
  if entry then entry.call = nil end
end

-- Seconds since 1970.
function timer.server_time()
  return server_time
end

-- Seconds by which the player's clock is ahead of UTC.
function timer.zone()
  return zone
end

-- The game calls the functions below.

function timer.update(dt)
  now = now + dt
  server_time = server_time + dt
  -- A call may add others; those wait for the next frame.
  for i = #calls, 1, -1 do
    local entry = calls[i]
    if not entry.call then
      table.remove(calls, i)
    elseif entry.due <= now then
      if entry.every then
        entry.due = now + entry.every
      else
        table.remove(calls, i)
      end
      local fine, problem = xpcall(entry.call, debug.traceback)
      if not fine then _printe(problem) end
    end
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
