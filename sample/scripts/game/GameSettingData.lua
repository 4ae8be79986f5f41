-- The player's settings. They are saved here, since the game doesn't save them itself.
GameSettingData = { LOW = 0, MEDIUM = 1, HIGH = 2 }

local FITS_THE_DEVICE = -1

-- The engine's quality level for each, which sets the detail of effects and the filtering of distant ground.
local LEVELS = { [0] = "Low", "Medium", "High" }

-- How many other players are shown at most, from the table globalSetup.
local MOST_PLAYERS = { [0] = "MaxNormalPlayerNum", "MaxMuchPlayerNum", "MaxFullPlayerNum" }

local QualitySettings = import_type "QualitySettingsEx"

-- The lower quality that the game chose because of a low frame rate. Not saved, since the next run may be faster.
local lowered

local function volume(key)
  return StoredSettings.GetFloat(key, 1)
end

function GameSettingData.music() return volume "MusicValue" end
function GameSettingData.sound() return volume "SoundValue" end

function GameSettingData.quality()
  if lowered then return lowered end
  local quality = StoredSettings.GetInt("GameQuality", FITS_THE_DEVICE)
  if quality ~= FITS_THE_DEVICE then return quality end
  return Root.SupportFeatureHighPerformance and GameSettingData.HIGH or GameSettingData.MEDIUM
end

local function apply_quality()
  local quality = GameSettingData.quality()
  local settings = GameSettingManager.Instance
  settings:SetGameQuality(quality)
  settings:SetRealPlayerSettingNum(settings[MOST_PLAYERS[quality]])
  QualitySettings.SetQualitySettings(LEVELS[quality])
end

function GameSettingData.set_music(value)
  StoredSettings.SetFloat("MusicValue", value)
  GameSettingManager.Instance:SetMusicVolume(value)
end

function GameSettingData.set_sound(value)
  StoredSettings.SetFloat("SoundValue", value)
  GameSettingManager.Instance:SetSound(1, value)
end

function GameSettingData.set_quality(value)
  lowered = nil
  StoredSettings.SetInt("GameQuality", value)
  apply_quality()
end

-- Applies all settings when the game starts.
function GameSettingData.apply()
  local settings = GameSettingManager.Instance
  settings:SetMusicVolume(GameSettingData.music())
  settings:SetSound(1, GameSettingData.sound())
  apply_quality()
end

local function lower_to(value)
  lowered = value
  apply_quality()
end

-- Called by the game at a low frame rate: one lowers "medium", one "high".
function GameSettingData.SetToQuick() lower_to(GameSettingData.LOW) end
function GameSettingData.SetToHD() lower_to(GameSettingData.MEDIUM) end

CommonNotice = { ShowPopTwoSideNotice = function(text) LuaCallCS.ShowFloatText(text) end }
