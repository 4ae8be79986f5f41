-- Finds the widgets of a panel or of a row in it, by their paths in sample/panels. A missing one is an error at the calling line.
local Widgets = {}

local function find(owner, path, kind)
  local found = LuaCallCS.GetChildObject(owner, path)
  if found and kind then found = found:Get(kind) end
  if found then return found end
  local name = LuaCallCS.GetGameObjectType(owner).Name
  error(("%s has no %s \"%s\""):format(name, kind or "widget", path), 3)
end

-- The widget as an object, or one of its components: Widgets.find(panel, "Box/Music", "Slider")
function Widgets.find(owner, path, kind)
  return (find(owner, path, kind)) -- In brackets, since a tail call would hide the line that asks.
end

function Widgets.set_text(owner, path, text)
  find(owner, path)
  LuaCallCS.SetText(owner, path, text)
end

function Widgets.on_click(panel, path, call)
  find(panel, path)
  panel:OnButtonClick(path, call)
end

-- Calls a function when the player submits a line with return, but not when a tap elsewhere ends the input.
function Widgets.on_return(field, call)
  LuaCallCS.SetInputFieldEndEditAction(field, function()
    if Input.TypedText:find "\n" then call() end
  end)
end

return Widgets
