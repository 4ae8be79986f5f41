-- Takes a picture of the scene, which can be saved or shared.
local Text = require "core.Text"
local Panels = require "core.Panels"
local Widgets = require "core.Widgets"

local PICTURE = "PhotoResultInfo/PhotoRawImage"

local PhotoPanel = {}

local function close()
  Panels.close("PhotoPanel")
end

PhotoPanel.onEscKeyDown = Panels.back_key_handler(close)

-- Not in close, because a cinematic closes the panel too.
function PhotoPanel.disable()
  LuaCallCS.ReleaseSceneShot()
end

function PhotoPanel.awake(panel)
  Widgets.on_click(panel, "Buttons/Close", close)
  local function show_result(shown)
    LuaCallCS.SetActive(panel, "PhotoResultInfo", shown)
    LuaCallCS.SetActive(panel, "Buttons", not shown)
  end

  local function button(path, text, clicked)
    Widgets.set_text(panel, path .. "/Text", Text(text))
    Widgets.on_click(panel, path, clicked)
  end

  LuaCallCS.SetActive(panel, "PhotoInfoPanel", false)
  show_result(false)
  button("Buttons/Take", "PhotoTake", function()
    LuaCallCS.TakeSceneShot(panel)
    show_result(true)
  end)
  button(PICTURE .. "/Save", "PhotoSave", function()
    local saved = LuaCallCS.SaveSceneShot()
    LuaCallCS.ShowFloatTextByName(saved and "PhotoSaved" or "PhotoFailed")
    show_result(not saved)
  end)
  button(PICTURE .. "/Share", "PhotoShare", function()
    LuaCallCS.ShowFloatTextByName(LuaCallCS.ShareSceneShot() and "PhotoShared" or "PhotoFailed")
  end)
  Widgets.on_click(panel, PICTURE .. "/Close", function() show_result(false) end)
end

return PhotoPanel
