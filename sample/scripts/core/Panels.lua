-- The panels of these scripts: their file and their sorting order.
local Panels = {}

local known = {
  LoginPanel       = { "ui/LoginPanel/LoginPanel.lua", 97 }, -- Below the loading picture, which covers it until the village is there.
  GameServerPanel  = { "ui/LoginPanel/GameServerPanel.lua", 101 },
  ChooseRolePanel  = { "ui/LoginPanel/ChooseRolePanel.lua", 102 },
  CreateRolePanel  = { "ui/LoginPanel/CreateRolePanel.lua", 103 },
  LoadingPanel     = { "ui/LoginPanel/LoadingPanel.lua", 1810, 3 },
  SettingsPanel    = { "ui/SettingsPanel/SettingsPanel.lua", 200 },
  HeroPanel        = { "ui/HeroPanel/HeroPanel.lua", 201 },
  PhotoPanel       = { "ui/PhotoPanel/PhotoPanel.lua", 201 },
  ChatPanel        = { "ui/ChatPanel/ChatPanel.lua", 122 }, -- Below the large map, which can be opened beside it.
  ResultPanel      = { "ui/ResultPanel/ResultPanel.lua", 202 },
  AskPanel         = { "ui/AskPanel/AskPanel.lua", 203 },
  PlayerCardPanel  = { "ui/PlayerCardPanel/PlayerCardPanel.lua", 199 },
  NewMainMenuPanel = { "ui/MainMenu/NewMainMenuPanel.lua", 98 },
}

-- Opens a panel. Further arguments are passed to the function "show" of its script.
function Panels.open(name, ...)
  if not known[name] then error(("\"%s\" is not among the panels of core/Panels.lua"):format(name), 2) end
  local file, order, layer = table.unpack(known[name])
  -- Dialogues and cinematics hide panels without closing them, and their figures and pictures are gone then.
  if not LuaCallCS.UIIsOpenByName(name) then Panels.close(name) end
  local panel = LuaCallCS.TryOpenUIScene(name, order, file, layer or 0, false)
  if not panel then return end
  local script = panel:GetLuaTable()
  if not script then
    -- Nothing in the panel would work, not even its close button.
    Panels.close(name)
    Log.Error(("%s stays closed: %s has an error or returns no table"):format(name, file))
    return
  end
  if script.show then script.show(...) end
  return script
end

function Panels.close(name)
  LuaCallCS.TryCloseUIScene(name, false)
end

-- Creates a panel's onEscKeyDown. If no panel handles the key, the game asks whether to quit.
function Panels.back_key_handler(go_back)
  return function()
    go_back()
    return true
  end
end

-- Closes all panels except one.
function Panels.close_others(name)
  for other in pairs(known) do
    if other ~= name then Panels.close(other) end
  end
end

return Panels
