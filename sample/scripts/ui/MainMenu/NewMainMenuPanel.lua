-- Who the player is, and the ways out of a map.
local Panels = require "core.Panels"
local Text = require "core.Text"
local Session = require "game.Session"
local Chat = require "game.Chat"
local TaskTracker = require "ui.MainMenu.TaskTracker"
local Widgets = require "core.Widgets"

local NewMainMenuPanel = {}
local panel, health, state_timer

local STATE_SECONDS = 0.2

-- How much of a fight goes by itself: nothing, or all of it.
local BY_HAND, BY_ITSELF = 1, 3

-- Tasks and the switch beside the skills change that too.
local function fights()
  local player = GameSceneManager.Instance.localPlayer
  return player ~= nil and player.AI.Level == BY_ITSELF
end

local function show_fight()
  Widgets.set_text(panel, "Menu/Fight/Text", Text(fights() and "MenuRest" or "MenuFight"))
end

local function switch_fight()
  LuaCallCS.SetAIControl(fights() and BY_HAND or BY_ITSELF)
  show_fight()
end

-- In the trial nothing stands over the player's head.
local function show_state()
  Widgets.set_text(panel, "Head/Gold", tostring(PlayerInfo.gold))
  Widgets.set_text(panel, "Chat/Text", Chat.unread > 0 and Text("MenuChatNew", Chat.unread) or Text "MenuChat")
  local player = GameSceneManager.Instance.localPlayer
  if player then health.FillAmount = player.BattleHp / math.max(player.MaxHP, 1) end
end

-- The first map on which the client runs the fight alone.
local function trial_map()
  local keys = MapsettingData.Keys()
  for i = 0, keys.Count - 1 do
    if MapsettingData.Get(keys[i]).OnClient == 1 then return keys[i] end
  end
end

function NewMainMenuPanel.awake(self)
  panel = self
  Widgets.set_text(panel, "Menu/Trial/Text", Text "MenuTrial")
  Widgets.set_text(panel, "Menu/Legend/Text", Text "MenuLegend")
  Widgets.set_text(panel, "Menu/City/Text", Text "MenuCity")
  Widgets.set_text(panel, "Menu/Hero/Text", Text "MenuHero")
  Widgets.set_text(panel, "Menu/Settings/Text", Text "MenuSettings")
  Widgets.set_text(panel, "Menu/Logout/Text", Text "MenuLogout")
  Widgets.on_click(panel, "Menu/Fight", switch_fight)
  Widgets.on_click(panel, "Menu/Trial", function() World.go(trial_map()) end)
  Widgets.on_click(panel, "Menu/Legend", function() LuaCallCS.PlayCinematicLoadCheck("Legend", "Legend", nil) end)
  Widgets.on_click(panel, "Menu/City", function() World.go(0) end)
  Widgets.on_click(panel, "Menu/Hero", function() Panels.open "HeroPanel" end)
  Widgets.on_click(panel, "Menu/Settings", function() Panels.open "SettingsPanel" end)
  Widgets.on_click(panel, "Menu/Logout", Session.logout)
  health = Widgets.find(panel, "Head/Health/Fill", "Image")
  Widgets.on_click(panel, "Chat", function() Panels.open "ChatPanel" end)
  state_timer = timer.every(STATE_SECONDS, show_state)
  TaskTracker.attach(panel)
  SinglePanelManger.Instance:ShowSysInfo(true)
end

function NewMainMenuPanel.destroy()
  timer.stop(state_timer)
  TaskTracker.detach(panel)
end

function NewMainMenuPanel.show(place)
  if place == "city" and fights() then switch_fight() end
  show_fight()
  show_state()
  LuaCallCS.SetActive(panel, "Menu/Fight", place ~= "city")
  LuaCallCS.SetActive(panel, "Menu/Trial", place == "city")
  LuaCallCS.SetActive(panel, "Menu/Legend", place == "city")
  LuaCallCS.SetActive(panel, "Menu/Hero", place == "city")
  LuaCallCS.SetActive(panel, "Menu/City", place ~= "city")
  Widgets.set_text(panel, "Head/Name", PlayerInfo.name)
  Widgets.set_text(panel, "Head/Level", tostring(PlayerInfo.level))
end

NewMainMenuPanel.secondUpdate = show_fight

function NewMainMenuPanel.ResetUpdateSecondCDTime() end

return NewMainMenuPanel
