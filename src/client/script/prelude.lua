-- Runs once in every new state, before any script, and gets the functions of the host in one table.
-- Everything that can raise an error lives here: the host itself must never raise one.
local host = ...
local error, pcall, select, type, next, rawget, rawset = error, pcall, select, type, next, rawget, rawset
local getmetatable, setmetatable, tostring, traceback = getmetatable, setmetatable, tostring, debug.traceback
local load, collectgarbage, getinfo = load, collectgarbage, debug.getinfo

-- Feature scripts are downloaded. They get the game's classes and the harmless part of the language.
io, dofile, loadfile = nil, nil, nil
debug = { traceback = traceback }
os = { clock = os.clock, date = os.date, time = os.time, difftime = os.difftime }

-- A damaged precompiled chunk can overwrite memory, so scripts load text only.
function _G.load(chunk, name, _, ...)
  return load(chunk, name, "t", ...)
end

local loaded = package.loaded
for name in next, loaded do
  if _G[name] == nil then loaded[name] = nil end
end
loaded.os, loaded.debug, loaded.package = os, debug, nil
package = { loaded = loaded }

-- require "ui.Tools" runs ui/Tools.lua below the script folder once.
function require(name)
  local module = loaded[name]
  if module == nil then
    local found
    found, module = host.run(name)
    if not found then error("module '" .. tostring(name) .. "' not found or broken", 2) end
    if module == nil then module = true end
    loaded[name] = module
  end
  return module
end

-- An error in a finalizer would surface in whatever allocates at that moment, the host included. So the finalizer
-- of a table belongs to a guard that lives exactly as long as the table.
local guards = setmetatable({}, { __mode = "k" })
local guard = {
  __gc = function(self)
    local finalizer = getmetatable(self[1])
    finalizer = type(finalizer) == "table" and rawget(finalizer, "__gc")
    if type(finalizer) == "function" then pcall(finalizer, self[1]) end
  end,
}
function _G.setmetatable(value, metatable)
  local finalizer = type(metatable) == "table" and rawget(metatable, "__gc")
  if not finalizer then return setmetatable(value, metatable) end
  -- Without the field the collector passes the table by.
  rawset(metatable, "__gc", nil)
  local fine, message = pcall(setmetatable, value, metatable)
  rawset(metatable, "__gc", finalizer)
  if not fine then error(message, 2) end
  if not guards[value] then guards[value] = setmetatable({ value }, guard) end
  return value
end

-- Statics of a class: functions are plain fields, the rest has a getter and perhaps a setter.
local function read_static(class, name)
  local get = rawget(class, "getTable")[name]
  if get then return get() end
end

local function write_static(class, name, value)
  local set = rawget(class, "setTable")[name]
  if set then set(value) end
end

-- The session adds its functions for messages.
netmsg = { getmetatable = getmetatable, rawget = rawget, rawset = rawset, type = type }

-- A member of an object by its name, bound or not, and whether it is a method.
function get_object_member(object, name)
  local reader, method = host.reader(object, name)
  if method then return reader, true end
  return reader and reader(object), false
end

function get_object_setter(object, name, value)
  local set = host.writer(object, name)
  if not set then error("'" .. tostring(name) .. "' cannot be written", 2) end
  set(object, value)
end

-- A class by its name, with or without its namespace. Only those that are listed for scripts can be had.
function import_type(name)
  local class = rawget(_G, tostring(name):match("[^.+]*$"))
  if type(class) == "table" and rawget(class, "getTable") then return class end
  return nil
end

local prelude = {}

function prelude.class()
  return { __index = read_static, __newindex = write_static }
end

-- Functions that insist on their number of arguments. Counting them here would double the time of a call, so the host
-- counts, and answers a wrong number with that number where it has nothing else to say.
local function refuse(name, count)
  error("no overload for method " .. name .. " takes '" .. count .. "' arguments", 3)
end

function prelude.checked(call, name)
  return function(...)
    local count = call(...)
    if count then refuse(name, count) end
  end
end

function prelude.checked_value(call, name)
  return function(...)
    local value, count = call(...)
    if value ~= nil then return value end
    if count == nil then return nil end
    if count then refuse(name, count) end
  end
end

-- The same for functions with several results; these are called less often.
function prelude.counted(call, name, wanted)
  return function(...)
    if select("#", ...) ~= wanted then refuse(name, select("#", ...)) end
    return call(...)
  end
end

-- The metatable of one type of objects. Its three numbered tables are filled by the host.
function prelude.object()
  local methods, getters, setters = {}, {}, {}
  return {
    methods, getters, setters,
    __metatable = false,
    __gc = host.collected,
    __tostring = host.text,
    __eq = host.equal,
    __index = function(object, name)
      local found = methods[name]
      if found then return found end
      found = getters[name]
      if found then return found(object) end
      local reader, method = host.reader(object, name)
      if method then
        methods[name] = reader
        return reader
      end
      if reader then
        getters[name] = reader
        return reader(object)
      end
    end,
    __newindex = function(object, name, value)
      local set = setters[name]
      if not set then
        set = host.writer(object, name)
        if not set then error("'" .. tostring(name) .. "' cannot be written", 2) end
        setters[name] = set
      end
      set(object, value)
    end,
  }
end

-- Arrays and lists: an index from 0, and their count.
function prelude.list()
  return {
    {}, {}, {},
    __metatable = false,
    __gc = host.collected,
    __tostring = host.text,
    __index = function(list, key)
      local value, problem = host.element(list, key)
      if problem then error(problem, 2) end
      return value
    end,
    __newindex = function(_, key)
      error("a list of the host is read-only (index " .. tostring(key) .. ")", 2)
    end,
  }
end

-- What the host may not do itself, because a metamethod may run.
function prelude.get(table, key) return table[key] end
function prelude.set(table, key, value) table[key] = value end
function prelude.trace(message)
  return traceback(message == nil and "Unknown Lua Error" or tostring(message), 2)
end

-- The line of a script that is calling the host, such as "ui/LoginPanel.lua:12".
function prelude.caller()
  local level = 2
  local info = getinfo(level, "Sl")
  while info do
    if info.source:sub(1, 1) == "@" then return info.short_src .. ":" .. info.currentline end
    level = level + 1
    info = getinfo(level, "Sl")
  end
end

-- A path such as "a.b.c" among the globals.
function prelude.find(path)
  local value = _G
  for name in path:gmatch("[^.]+") do
    if type(value) ~= "table" then return nil end
    value = value[name]
  end
  return value
end

return prelude
