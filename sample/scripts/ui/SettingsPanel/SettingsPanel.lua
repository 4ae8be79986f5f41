-- Volumes and the quality of the picture. Each choice takes effect at once.
local Text = require "core.Text"
local Panels = require "core.Panels"

local SettingsPanel = {}

local function slider(panel, name, value, changed)
  local control = panel:GetChildComponent("Box/" .. name, "Slider")
  control.Value = value
  panel:BindValueChange(control, changed)
end

local function close()
  Panels.close("SettingsPanel")
end

SettingsPanel.onEscKeyDown = Panels.takes_back_key(close)

function SettingsPanel.awake(panel)
  LuaCallCS.SetText(panel, "Box/Title", Text "SettingsTitle")
  for _, name in ipairs { "Music", "Sound", "Quality" } do
    LuaCallCS.SetText(panel, "Box/" .. name .. "Label", Text("Settings" .. name))
  end
  slider(panel, "Music", GameSettingData.music(), GameSettingData.set_music)
  slider(panel, "Sound", GameSettingData.sound(), GameSettingData.set_sound)
  for quality, name in pairs { [GameSettingData.LOW] = "Low", [GameSettingData.MEDIUM] = "Medium", [GameSettingData.HIGH] = "High" } do
    local path = "Box/Quality/" .. name
    LuaCallCS.SetText(panel, path .. "/Text", Text("Settings" .. name))
    local choice = panel:GetChildComponent(path, "Toggle")
    choice.On = quality == GameSettingData.quality()
    panel:BindValueChange(choice, function(on) if on then GameSettingData.set_quality(quality) end end)
  end
  LuaCallCS.SetText(panel, "Box/Photo/Text", Text "SettingsPhoto")
  panel:OnButtonClick("Box/Photo", function()
    close()
    Panels.open "PhotoPanel"
  end)
  panel:OnButtonClick("Box/Close", close)
end

return SettingsPanel
