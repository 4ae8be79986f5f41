-- Takes a picture of the scene, and offers to keep or to share it.
local Text = require "core.Text"
local Panels = require "core.Panels"

local PhotoPanel = {}

function PhotoPanel.awake(panel)
  local function show_result(shown)
    LuaCallCS.SetActive(panel, "PhotoResultInfo", shown)
    LuaCallCS.SetActive(panel, "Buttons", not shown)
  end

  local function button(path, text, clicked)
    LuaCallCS.SetText(panel, path .. "/Text", Text(text))
    panel:OnButtonClick(path, clicked)
  end

  LuaCallCS.SetActive(panel, "PhotoInfoPanel", false)
  show_result(false)
  button("Buttons/Take", "PhotoTake", function()
    LuaCallCS.TakeSceneShot(panel)
    show_result(true)
  end)
  button("PhotoResultInfo/Save", "PhotoSave", function()
    if not LuaCallCS.SaveSceneShot() then return end
    LuaCallCS.ShowFloatTextByName("PhotoSaved")
    show_result(false)
  end)
  button("PhotoResultInfo/Share", "PhotoShare", function() LuaCallCS.ShareSceneShot() end)
  panel:OnButtonClick("PhotoResultInfo/Close", function() show_result(false) end)
  panel:OnButtonClick("Buttons/Close", function()
    LuaCallCS.ReleaseSceneShot()
    Panels.close("PhotoPanel")
  end)
end

return PhotoPanel
