timer = { set_cur_ser_time = function() end, update = function() end, after = function() end }

local function gateway(path, ...)
  local owner, name = path:match("^([^.]+)%.(.+)$")
  local call = _G[owner] and _G[owner][name]
  if call then return call(...) end
end

return 1, function() return 1, gateway, rawequal end
