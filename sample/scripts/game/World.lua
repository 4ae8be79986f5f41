-- Changes of map, and the server's messages about the player's character.
local Panels = require "core.Panels"
local Tasks = require "game.Tasks"
local Text = require "core.Text"

World = {}

-- Property numbers of the player's character.
local LEVEL, MONEY = 6, 19

-- These may be received before the character has been created.
local skills, props

local function apply_state()
  local scene = GameSceneManager.Instance
  if not scene.localPlayer then return end
  if skills then scene:InitSkill(skills.m_skill_list, skills.m_bind_skill_list, skills.m_bind_skills_normal) end
  if props then scene:RequestBattleProp(props.m_battleProp, props.m_id) end
end

local function make_character(x, z)
  local base = PlayerInfo.base
  local info = CharacterUtils.NewLocalPlayerInitInfo()
  info.m_id = base.m_id
  info.m_dataId = base.m_career
  info.m_name = base.m_name
  info.m_level = base.m_level
  info.m_sex = base.m_sex
  info.m_camp = base.m_camp
  info.m_x, info.m_z = x, z
  info.m_hp, info.m_maxHP = World.prop(318, 1), World.prop(318, 1)
  info.m_speed = World.prop(86, 500)
  info.m_serverID = StoredSettings.GetInt("ServerID", 0)
  GameSceneManager.Instance:LoadLocalPlayer(info)
  apply_state()
end

-- A battle property of the player's character.
function World.prop(index, default)
  for _, prop in ipairs(props and props.m_battleProp or {}) do
    if prop.m_index == index then return prop.m_value end
  end
  return default
end

-- Requests another map; 0 is the city.
function World.go(map)
  Tasks.pause()
  NetSender.Instance:SendRequestEnterMap(map, 0)
end

-- Leaving a trial ends it, so the game asks first, as its exit does.
function World.ask_to_leave(leave)
  if MapsettingData.Get(GameSceneManager.Instance.mapId).OnClient ~= 1 then return leave() end
  Panels.open("AskPanel", Text "FBLeaveDesc1", leave)
end

-- Requests all objects around the player. Existing ones are removed.
function World.ask_for_surroundings()
  message.send("U2GS_SyncView")
end

message.on("GS2U_SyncPlayerSkillList", function(msg)
  skills = msg
  apply_state()
end)

message.on("GS2U_BattlePropList", function(msg)
  if msg.m_id == PlayerInfo.id then props = msg end
  if GameSceneManager.Instance.localPlayer then
    GameSceneManager.Instance:RequestBattleProp(msg.m_battleProp, msg.m_id)
  end
end)

message.on("PlayerBasePropertyChanged", function(msg)
  if msg.m_index == MONEY then PlayerInfo.gold = msg.m_value end
  if msg.m_index == LEVEL then PlayerInfo.level = msg.m_value end
  GameSceneManager.Instance:PlayerBasePropertyChanged(msg.m_index, msg.m_value)
end)

message.on("GS2U_RequestEnterMapResult", function(msg)
  if msg.m_result ~= 0 then return LuaCallCS.ShowFloatErrorMessage(msg.m_result) end
  local first = not GameSceneManager.Instance.localPlayer
  if first then make_character(msg.m_x, msg.m_y) end
  GameSceneManager.Instance:LoadScene(msg.m_mapDataID, first, msg.m_x, msg.m_y)
end)

message.on("GS2U_EnterMapResult", function(msg)
  local scene = GameSceneManager.Instance
  -- The last map is already gone, so the player can only log in again.
  if msg.m_result ~= 0 then return scene.HeartBeater:ShowGoLogin(Text("LoginRefused", "")) end
  -- The game ignores a change of map while it loads another.
  if msg.m_mapDataID ~= scene.mapId then return scene:LoadScene(msg.m_mapDataID, false, msg.m_x, msg.m_y) end
  scene:EnterMapResult(msg.m_x, msg.m_y, msg.m_line)
end)

message.on("GS2U_SendTipMsg", function(msg)
  LuaCallCS.ShowFloatTextByName(msg.m_msg)
end)
