-- Decides when a task continues automatically. The game executes it, and calls the capitalised functions.
local Text = require "core.Text"
local TaskTracker = require "ui.MainMenu.TaskTracker"

local Tasks = {}

local SECONDS_TO_NEXT, SECONDS_TO_NOTICE = 1, 0.2

-- The kinds of objective in tables/Task.csv.
local TALK, SLAY = 0, 1

-- The step of tables/Guide.csv that explains attacking.
local SWORD_GUIDE = 103

local TALKING_METRES, FIGHTING_METRES = 3, 5

-- True if the current task follows a completed one, false after the login.
local just_completed

-- The player's position at the last check, whether a task moved it then, and whether it got there manually.
local last_x, last_z, was_led, has_walked = 0, 0, false, false

-- The task whose dialogue has ended. The server may need a moment to send the next one.
local finished

-- Nothing starts until the player taps the task again.
function Tasks.pause()
  TaskManager.Instance.m_AutoTaskFlag = false
end

function Tasks.start()
  finished = nil
  TaskManager.Instance:SetLuaCallback("game/TaskCalls.lua")
  CSGuideManager.Instance:RigistCallBack()
  Tasks.pause()
end

-- Also called after a change of map, which stops every task.
function Tasks.continue()
  local tasks = TaskManager.Instance
  tasks:CheakAndDoTask(tasks:GetCurrentTaskID())
end

-- A lost connection ends the walk of a task a moment later. Dialogues and fights continue.
function Tasks.resume()
  timer.after(SECONDS_TO_NOTICE, function()
    if not TaskManager.Instance.isInTaskAction then TaskManager.Instance:DealMainTask() end
  end)
end

local function show_unless_known(guide)
  return guide ~= 0 and not GuideTask.is_known(guide) and CSGuideManager.Instance:ShowGuide(guide)
end

-- Highlights the current task's objective.
function Tasks.explain()
  local id = TaskManager.Instance:GetCurrentTaskID()
  if id ~= 0 then show_unless_known(TaskData.Get(id).guide_gettask) end
end

function Tasks.end_dialogue()
  finished = TaskManager.Instance:GetCurrentTaskID()
end

-- Called repeatedly while the player is on a map and its menu is visible.
function Tasks.update()
  local tasks, player = TaskManager.Instance, GameSceneManager.Instance.localPlayer
  local id = tasks:GetCurrentTaskID()
  if id == 0 or not player then return end
  local row, x, z = TaskData.Get(id), player.position2d.x, player.position2d.y
  local is_here, stands = row.scenes == GameSceneManager.Instance.mapId, x == last_x and z == last_z
  -- A dialogue moves the player, and must not start again before the server has processed it.
  has_walked = not (was_led or tasks.isInTaskAction) and (has_walked or not stands)
  last_x, last_z, was_led = x, z, tasks.isInTaskAction

  local function is_near(goal_x, goal_z, metres)
    return (goal_x - x) ^ 2 + (goal_z - z) ^ 2 < metres ^ 2
  end

  if tasks.isInTaskAction then
    -- The first attack is manual, with a hint.
    if is_here and row.target_type == SLAY and is_near(row.pos_x, row.pos_z, FIGHTING_METRES) and show_unless_known(SWORD_GUIDE) then
      tasks:EndCurTask()
      Tasks.pause()
    end
  elseif stands and has_walked then
    has_walked = false
    -- A player who stops beside the task's character starts the dialogue without a tap on the task.
    local is_done = tasks:GetMainTask().m_progress >= row.target_num
    local talker = is_done and row.rewardtrigerid or row.target_type == TALK and row.trigerid or 0
    local place = is_here and id ~= finished and talker ~= 0 and GameSceneManager.Instance:FindSceneObject(talker)
    if place and is_near(place.Transform.Position.x, place.Transform.Position.z, TALKING_METRES) then tasks:DealMainTask() end
  end
end

-- Each task starts with a tap, and then continues automatically.
function Tasks.TaskListMsgCall()
  finished = nil
  TaskTracker.refresh()
  if just_completed then Tasks.explain() end
  just_completed = false
end

function Tasks.TaskProgressUpdateMsgCall()
  TaskTracker.refresh()
  local tasks = TaskManager.Instance
  local id = tasks:GetCurrentTaskID()
  -- No dialogue follows, so the task is complete, whether the fight was automatic or manual.
  if tasks:GetMainTask().m_progress >= TaskData.Get(id).target_num and not TaskManager.IsHaveReward(id) then
    tasks:DealMainTask()
  else
    Tasks.continue()
  end
end

function Tasks.TaskCompleteMsgCall(id)
  just_completed = true
  Tasks.pause()
  TaskTracker.hide()
  -- There is no message for the end of the last task.
  timer.after(SECONDS_TO_NEXT, TaskTracker.refresh)
  LuaCallCS.ShowFloatText(Text("TaskDone", LuaCallCS.Gettasktask_namestring(id)))
end

Tasks.RefreshAutoMark = TaskTracker.refresh

return Tasks
