-- Runs once in every new state, before any script, and gets the host's functions in a table.
-- Everything that can raise an error is here, because the host must never raise one.
local host = ...
local error, pcall, select, type, next, rawget, rawset = error, pcall, select, type, next, rawget, rawset
local getmetatable, setmetatable, tostring, traceback = getmetatable, setmetatable, tostring, debug.traceback
local getinfo = debug.getinfo

-- Native modules need Lua's functions among the global symbols. On Linux they only get there by loading the library with "*".
package.loadlib("liblua5.3.so.0", "*")

-- Two modules that require each other can't work: the first hasn't returned its value yet.
local function refuse_cycle(name, chunk)
  local level = 2
  local info = getinfo(level, "f")
  while info do
    if info.func == chunk then error("module '" .. name .. "' requires itself through this one", 4) end
    level = level + 1
    info = getinfo(level, "f")
  end
end

-- require "ui.Tools" searches for ui/Tools.lua and ui/Tools/init.lua in the script folder, before the system's modules.
local chunks = setmetatable({}, { __mode = "v" })
table.insert(package.searchers, 2, function(name)
  if chunks[name] then refuse_cycle(name, chunks[name]) end
  local path = name:gsub("%.", "/")
  local tried = ""
  for _, file in ipairs { path .. ".lua", path .. "/init.lua" } do
    local chunk, problem = host.load(file)
    if chunk then
      chunks[name] = chunk
      return chunk, file
    end
    if problem then error("error loading module '" .. name .. "' from file '" .. file .. "':\n\t" .. problem, 3) end
    tried = tried .. "\n\tno script '" .. file .. "'"
  end
  return tried
end)

-- An error in a finaliser would surface in whatever code allocates at that moment, including the host's. So the finaliser
-- of a value is attached to a guard object with the same lifetime.
local guards = setmetatable({}, { __mode = "k" })
local guard = {
  __gc = function(self)
    local finalizer = getmetatable(self[1])
    finalizer = type(finalizer) == "table" and rawget(finalizer, "__gc")
    if type(finalizer) == "function" then pcall(finalizer, self[1]) end
  end,
}
local function guarded(set)
  return function(value, metatable)
    local finalizer = type(value) == "table" and type(metatable) == "table" and rawget(metatable, "__gc")
    if not finalizer then return set(value, metatable) end
    -- Lua only registers a finaliser if __gc is set at this moment, so the field is removed during the call.
    rawset(metatable, "__gc", nil)
    local fine, message = pcall(set, value, metatable)
    rawset(metatable, "__gc", finalizer)
    if not fine then error(message, 2) end
    if not guards[value] then guards[value] = setmetatable({ value }, guard) end
    return value
  end
end
_G.setmetatable = guarded(setmetatable)
debug.setmetatable = guarded(debug.setmetatable)

-- Static members of a class: functions are plain fields, all others have a getter and optionally a setter.
local function read_static(class, name)
  local get = rawget(class, "getTable")[name]
  if get then return get() end
end

local function write_static(class, name, value)
  local set = rawget(class, "setTable")[name]
  if set then set(value) end
end

-- The session adds its message functions.
netmsg = { getmetatable = getmetatable, rawget = rawget, rawset = rawset, type = type }

-- An object's member by name, bound or not, and true if it is a method.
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

-- A class by its name, with or without its namespace: a proxy with its public static members, which creates an instance when called.
function import_type(name)
  return host.class(tostring(name))
end

-- In the functions below, a class can be passed as its table, proxy, type or name.
local function type_of(class)
  local metatable = type(class) == "table" and getmetatable(class)
  return host.type(metatable and metatable.name or class) or error("no class " .. tostring(class), 3)
end

function ctype(class)
  return (type_of(class)) -- The brackets prevent a tail call, which would remove the caller's line from error messages.
end

-- True if an assembly of this name is loaded; never loads one.
load_assembly = host.assembly

function make_object(class, ...)
  return host.constructor(type_of(class))(...)
end

-- Releases an object before the garbage collector does. The userdata is invalid afterwards.
free_object = host.collected

-- The method of a class or an object with exactly these parameter types. Its first argument is the object unless it is static.
function get_method_bysig(owner, name, ...)
  local types = { ... }
  for i, class in ipairs(types) do types[i] = type_of(class) end
  return host.method(type(owner) == "userdata" and owner or type_of(owner), name, table.unpack(types))
end

-- The same for a constructor, as a function that creates an instance.
function get_constructor_bysig(class, ...)
  local types = { ... }
  for i, parameter in ipairs(types) do types[i] = type_of(parameter) end
  return host.method(type_of(class), ".ctor", table.unpack(types))
end

-- An enumeration value by its name or number.
function enum(class, value)
  return host.enum(type_of(class), value)
end

local prelude = {}

function prelude.class(name)
  return { name = name, __index = read_static, __newindex = write_static }
end

-- Functions with a fixed number of arguments. Counting them here would double the time of a call, so the host
-- counts them, and returns a wrong number as an error code.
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

-- The metatable of a type. The host fills its three numbered tables.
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

-- What import_type returns. Its members are looked up at each access; cache them if you use them often.
function prelude.proxy()
  return {
    __metatable = false,
    __gc = host.collected,
    __tostring = host.text,
    __eq = host.equal,
    __call = function(class, ...) return host.constructor(class)(...) end,
    __index = function(class, name)
      local reader, method = host.reader(class, name)
      if method then return reader end
      return reader and reader(class)
    end,
    __newindex = function(class, name, value)
      local set = host.writer(class, name)
      if not set then error("'" .. tostring(name) .. "' cannot be written", 2) end
      set(class, value)
    end,
  }
end

-- Arrays and lists: elements by index from 0, and their count.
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

-- Operations that the host must not do itself, because they may run a metamethod.
function prelude.get(table, key) return table[key] end
function prelude.set(table, key, value) table[key] = value end
function prelude.trace(message)
  return traceback(message == nil and "Unknown Lua Error" or tostring(message), 2)
end

-- The file and line of the script that is calling the host, such as "ui/LoginPanel.lua:12".
function prelude.caller()
  local level = 2
  local info = getinfo(level, "Sl")
  while info do
    if info.source:sub(1, 1) == "@" then return info.short_src .. ":" .. info.currentline end
    level = level + 1
    info = getinfo(level, "Sl")
  end
end

-- The file and line where a function begins.
function prelude.place(called)
  local info = getinfo(called, "S")
  return info.short_src .. ":" .. info.linedefined
end

-- A global path such as "a.b.c".
function prelude.find(path)
  local value = _G
  for name in path:gmatch("[^.]+") do
    if type(value) ~= "table" then return nil end
    value = value[name]
  end
  return value
end

return prelude
