-- The text of a key in the player's language. What follows fills the places {0}, {1} …
return function(key, ...)
  local text = LuaCallCS.GetStringByName(key)
  if text == "" then text = key end
  for i = 1, select("#", ...) do
    -- A function, because "%" would mean something in a plain text.
    local value = tostring((select(i, ...)))
    text = text:gsub("{" .. i - 1 .. "}", function() return value end)
  end
  return text
end
