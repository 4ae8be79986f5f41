-- The player's choices. They are kept between runs here, because the game itself forgets them when it ends.
GameSettingData = { LOW = 0, MEDIUM = 1, HIGH = 2 }

local FITS_THE_DEVICE = -1

-- The engine's own level for each, which sets how rich effects are and how calm the ground looks far away.
local LEVELS = { [0] = "Low", "Medium", "High" }

local QualitySettings = import_type "QualitySettingsEx"

-- What the game went down to because it ran too slowly. Only for this run: the next may have the machine for itself.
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
  GameSettingManager.Instance:SetGameQuality(quality)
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

-- Hands all choices to the game, at its start.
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

-- The game calls these when it runs too slowly: one step down from "medium", one from "high".
function GameSettingData.SetToQuick() lower_to(GameSettingData.LOW) end
function GameSettingData.SetToHD() lower_to(GameSettingData.MEDIUM) end

CommonNotice = { ShowPopTwoSideNotice = function(text) LuaCallCS.ShowFloatText(text) end }
