-- Shows the player's character, and the buttons that leave a map.
local Panels = require "core.Panels"
local Text = require "core.Text"
local Session = require "game.Session"
local Chat = require "game.Chat"
local Tasks = require "game.Tasks"
local TaskTracker = require "ui.MainMenu.TaskTracker"
local Widgets = require "core.Widgets"

local NewMainMenuPanel = {}
local panel, health, state_timer

local STATE_SECONDS = 0.2

-- There is no automatic fight.
local BY_HAND = 1

-- The health is shown here because the trial has no name plate over the player.
local function show_state()
  Widgets.set_text(panel, "Head/Gold", tostring(PlayerInfo.gold))
  Widgets.set_text(panel, "Head/Level", tostring(PlayerInfo.level))
  Widgets.set_text(panel, "Chat/Text", Chat.unread > 0 and Text("MenuChatNew", Chat.unread) or Text "MenuChat")
  local player = GameSceneManager.Instance.localPlayer
  if player then health.FillAmount = player.BattleHp / math.max(player.MaxHP, 1) end
end

-- The first map whose fights run on the client only.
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
  Widgets.set_text(panel, "Menu/Hero/Text", Text "MenuHero")
  Widgets.set_text(panel, "Menu/Settings/Text", Text "MenuSettings")
  Widgets.set_text(panel, "Menu/Logout/Text", Text "MenuLogout")
  Widgets.on_click(panel, "Menu/Trial", function() World.go(trial_map()) end)
  Widgets.on_click(panel, "Menu/Legend", function() LuaCallCS.PlayCinematicLoadCheck("Legend", "Legend", nil) end)
  Widgets.on_click(panel, "Menu/Hero", function() Panels.open "HeroPanel" end)
  Widgets.on_click(panel, "Menu/Settings", function() Panels.open "SettingsPanel" end)
  Widgets.on_click(panel, "Menu/Logout", function() World.ask_to_leave(Session.logout) end)
  health = Widgets.find(panel, "Head/Health/Fill", "Image")
  Widgets.on_click(panel, "Chat", function() Panels.open "ChatPanel" end)
  state_timer = timer.every(STATE_SECONDS, function()
    show_state()
    -- Dialogues and cinematics hide the menu.
    if panel.GameObject.Layer ~= LayerUtils.Hide then Tasks.update() end
  end)
  TaskTracker.attach(panel)
  SinglePanelManger.Instance:ShowSysInfo(true)
end

function NewMainMenuPanel.destroy()
  timer.stop(state_timer)
  TaskTracker.detach(panel)
end

function NewMainMenuPanel.show(place)
  if place == "city" then LuaCallCS.SetAIControl(BY_HAND) end
  show_state()
  LuaCallCS.SetActive(panel, "Menu/Trial", place == "city")
  LuaCallCS.SetActive(panel, "Menu/Legend", place == "city")
  LuaCallCS.SetActive(panel, "Menu/Hero", place == "city")
  Widgets.set_text(panel, "Head/Name", PlayerInfo.name)
  GameSceneManager.Instance.HeartBeater:TryForceUpdateRes()
end

function NewMainMenuPanel.ResetUpdateSecondCDTime() end

return NewMainMenuPanel
