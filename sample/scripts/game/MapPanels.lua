-- Functions that the game's own map panels call.

-- Called before the player leaves a map or opens the large one, to end automatic play. There is none here, so it continues at once.
AiFridayMgr = { ConfirmCs = function(panel) panel:AiSureCancle() end }

-- Called before the page of all maps is filled. Marks the player's map, which the game doesn't do.
local MAPS = "Panel/Panel/World/Grid/"
StormDCManager = {
  OpenStormDCWorldMapPanel = function()
    timer.after(0, function()
      local page = UIManager.Instance:FindUISceneByName "WorldMapPanel"
      local here = MAPS .. GameSceneManager.Instance.mapId
      if not page or not LuaCallCS.GetChildObject(page, here) then return end
      LuaCallCS.SetActive(page, here .. "/maskImg", true)
      LuaCallCS.SetActive(page, here .. "/Image/grid/GuildNnmber", true)
      LuaCallCS.SetText(page, here .. "/Image/grid/GuildNnmber/Text", LuaCallCS.GetStringByName "WorldHere")
    end)
  end,
}

-- Travel from the page of all maps to fields and trials, which the game leaves to the scripts. Asks for confirmation first.
local TRIAL, FIELD = 1, 5
local TO_ANOTHER_MAP = 4
FBManager = {}
function FBManager.isCanEnterMap(map)
  if map == GameSceneManager.Instance.mapId then
    LuaCallCS.ShowFloatTextByName "WorldHere"
    return false
  end
  local kind = MapsettingData.Get(map).MapAi
  if kind ~= TRIAL and kind ~= FIELD then return true end
  LuaCallCS.ChangeMap(TO_ANOTHER_MAP, map)
  return false
end

HeadManager = {}

-- The duel panel finds it by this name.
local HEAD_NAME = "HeadItem(Clone)"

-- Adds a player's round portrait, which is also a button, to a widget. An existing one is reused.
function HeadManager.CreateHead(parent, head, career, _, scale)
  local portrait = parent:Find(HEAD_NAME)
  if not portrait then
    portrait = UIManager.Instance:SyncLoadUIPrefab("PlayerHead").Transform
    portrait.GameObject.Name = HEAD_NAME
    portrait:SetParent(parent, false)
    LuaCallCS.SetLayer(portrait, "UI", true)
  end
  portrait:Find("Icon").GameObject:Get("Image").Sprite = LuaCallCS.GetPlayerHeadIconTexture(head, career)
  return portrait
end

-- The colours of prices that the player can and can't afford.
CW = {
  WGreen = function(text) return "<color=#8CE88A>" .. text .. "</color>" end,
  WRed = function(text) return "<color=#FF7A66>" .. text .. "</color>" end,
}
