-- The text of a key in the player's language. Further arguments replace {0}, {1} …
return function(key, ...)
  local text = LuaCallCS.GetStringByName(key)
  if text == "" then text = key end
  for i = 1, select("#", ...) do
    -- A function, because "%" has a special meaning in a replacement string.
    local value = tostring((select(i, ...)))
    text = text:gsub("{" .. i - 1 .. "}", function() return value end)
  end
  return text
end
