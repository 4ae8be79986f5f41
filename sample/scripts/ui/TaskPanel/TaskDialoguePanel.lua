-- A dialogue that advances with each tap. The game passes the lines, and checks in every frame whether they have ended.
local Panels = require "core.Panels"
local Tasks = require "game.Tasks"
local Text = require "core.Text"
local Widgets = require "core.Widgets"

local TaskDialoguePanel = {}
local METRES_APART = 1.2

local panel, skip_timer
local lines, at = {}, 1

local function show_line()
  if not lines[at] then return end
  local line = CutsenceData.Get(lines[at])
  local speaker = line.HeadID == 0 and PlayerInfo.name or Text(NpcData.Get(line.HeadID).name)
  Widgets.set_text(panel, "Box/Name", speaker)
  Widgets.set_text(panel, "Box/Line", Text(line.MessageString))
end

-- Every second hero stands further away, so that two friends who talk to the same person aren't in one place.
local function place_apart(usual, partner)
  if PlayerInfo.id % 2 ~= 0 then return usual.x, usual.y end
  local x, z = usual.x - partner.x, usual.y - partner.z
  local further = METRES_APART / math.sqrt(x * x + z * z)
  return usual.x + x * further, usual.y + z * further
end

-- Side by side, so that neither covers the other.
local function step_aside()
  local tasks, player = TaskManager.Instance, GameSceneManager.Instance.localPlayer
  if not tasks.isInTaskAction then return end
  local id = tasks:GetCurrentTaskID()
  local place, row = tasks:GetTaskNextDealPos(id), TaskData.Get(id)
  local is_done = tasks:GetCurProgress(id) >= row.target_num
  local partner = GameSceneManager.Instance:FindSceneObject(is_done and row.rewardtrigerid ~= 0 and row.rewardtrigerid or row.trigerid)
  if not partner then return end
  local x, z = place_apart(place, partner.Transform.Position)
  player:SetMoveTargetForLua(LuaStructInit.GetVector3(x, 0, z), function() player:LookAtPosition(partner.Transform.Position, true) end, 0)
end

local function skip()
  at = #lines + 1
end

TaskDialoguePanel.onEscKeyDown = Panels.back_key_handler(skip)

function TaskDialoguePanel.awake(self)
  panel = self
  Widgets.set_text(panel, "Skip/Text", Text "TalkSkip")
  Widgets.on_click(panel, "Next", TaskDialoguePanel.LoadNextCutscene)
  Widgets.on_click(panel, "Skip", skip)
end

function TaskDialoguePanel.disable()
  timer.stop(skip_timer)
end

function TaskDialoguePanel.Enter(ids)
  lines, at = {}, 1
  for i = 1, ids.Count do lines[i] = ids[i - 1] end
  LuaCallCS.SetActive(panel, "Skip", false)
  show_line()
  step_aside()
end

TaskDialoguePanel.EnterByReplayTask = TaskDialoguePanel.Enter

function TaskDialoguePanel.LoadNextCutscene()
  at = at + 1
  show_line()
end

function TaskDialoguePanel.SetSkipAllButtonTime(seconds)
  skip_timer = timer.after(seconds, function() LuaCallCS.SetActive(panel, "Skip", true) end)
end

function TaskDialoguePanel.CheckFinish()
  if at <= #lines then return false end
  Tasks.end_dialogue()
  return true
end

return TaskDialoguePanel
