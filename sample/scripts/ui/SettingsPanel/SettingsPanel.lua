-- Volumes and graphics quality. Changes are applied immediately.
local Text = require "core.Text"
local Panels = require "core.Panels"
local Widgets = require "core.Widgets"

local SettingsPanel = {}

local function slider(panel, name, value, changed)
  local control = Widgets.find(panel, "Box/" .. name, "Slider")
  control.Value = value
  panel:BindValueChange(control, changed)
end

local function close()
  Panels.close("SettingsPanel")
end

SettingsPanel.onEscKeyDown = Panels.back_key_handler(close)

function SettingsPanel.awake(panel)
  Widgets.on_click(panel, "Box/Close", close)
  Widgets.set_text(panel, "Box/Title", Text "SettingsTitle")
  for _, name in ipairs { "Music", "Sound", "Quality" } do
    Widgets.set_text(panel, "Box/" .. name .. "Label", Text("Settings" .. name))
  end
  slider(panel, "Music", GameSettingData.music(), GameSettingData.set_music)
  slider(panel, "Sound", GameSettingData.sound(), GameSettingData.set_sound)
  for quality, name in pairs { [GameSettingData.LOW] = "Low", [GameSettingData.MEDIUM] = "Medium", [GameSettingData.HIGH] = "High" } do
    local path = "Box/Quality/" .. name
    Widgets.set_text(panel, path .. "/Text", Text("Settings" .. name))
    local choice = Widgets.find(panel, path, "Toggle")
    choice.On = quality == GameSettingData.quality()
    panel:BindValueChange(choice, function(on) if on then GameSettingData.set_quality(quality) end end)
  end
  Widgets.set_text(panel, "Box/Photo/Text", Text "SettingsPhoto")
  Widgets.on_click(panel, "Box/Photo", function()
    close()
    Panels.open "PhotoPanel"
  end)
end

return SettingsPanel
