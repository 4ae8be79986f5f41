-- What the game's own panels on a map ask of us.

-- The game asks this before the player leaves a map or opens the large one, to end automatic play. There is none here, so we agree at once.
AiFridayMgr = { ConfirmCs = function(panel) panel:AiSureCancle() end }

-- The page of all maps is about to be filled; it doesn't show by itself where the player is.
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

-- From the page of all maps the game itself doesn't lead to fields and trials. We do, after the same question.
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

-- The panel of a duel looks for it under this name.
local HEAD_NAME = "HeadItem(Clone)"

-- The round portrait of a player under a widget; it is also a button. A widget that has one already keeps it.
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

-- Prices that the player can pay, and those that it cannot.
CW = {
  WGreen = function(text) return "<color=#8CE88A>" .. text .. "</color>" end,
  WRed = function(text) return "<color=#FF7A66>" .. text .. "</color>" end,
}
