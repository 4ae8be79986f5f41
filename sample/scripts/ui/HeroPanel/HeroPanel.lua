-- Shows the player's character with or without wings, and practising against the monsters of the trial.
local Figure = require "ui.Figure"
local Panels = require "core.Panels"
local Text = require "core.Text"
local Widgets = require "core.Widgets"

local WINGS, TRIAL = 1, 1003
local PRACTICE_WIDTH, PRACTICE_HEIGHT = 416, 316

local HeroPanel = {}
local practice

-- The dungeon whose monsters are used for the practice.
FBProg = { ReturnFinalFullStarPassFBId = function() return TRIAL end }

local function close()
  Panels.close("HeroPanel")
end

HeroPanel.onEscKeyDown = Panels.back_key_handler(close)

function HeroPanel.awake(panel)
  Widgets.on_click(panel, "Box/Close", close)
  local figure = Figure.show(panel, nil, PlayerInfo.career, PlayerInfo.wings)
  local wings = Widgets.find(panel, "Box/Wings", "Toggle")
  wings.On = PlayerInfo.wings > 0
  panel:BindValueChange(wings, function(on)
    PlayerInfo.wings = on and WINGS or 0
    figure:EquipWithWing(WINGS, on)
    message.send("U2GS_WingNewEquipOP", { m_wing_id = PlayerInfo.wings })
  end)
  Widgets.set_text(panel, "Box/Title", PlayerInfo.name)
  Widgets.set_text(panel, "Box/Level", Text("HeroLevel", PlayerInfo.level))
  Widgets.set_text(panel, "Box/Gold", Text("HeroGold", PlayerInfo.gold))
  Widgets.set_text(panel, "Box/Hint", Text "HeroPractice")
  Widgets.set_text(panel, "Box/Wings/Text", Text "HeroWings")
  practice = Widgets.find(panel, "Box/Frame/Practice", "RawImage")
end

-- The map isn't drawn while the panel is open, so the practice also ends when a dialogue hides the panel.
function HeroPanel.enable()
  GameSceneManager.Instance:LoadAiHostScene(practice, PRACTICE_WIDTH, PRACTICE_HEIGHT)
end

function HeroPanel.disable()
  GameSceneManager.Instance:UnLoadAiHostScene()
end

return HeroPanel
