-- When a task goes on by itself. The game carries it out, and calls the functions with capitals.
local Text = require "core.Text"
local TaskTracker = require "ui.MainMenu.TaskTracker"

local Tasks = {}

local SECONDS_TO_NEXT, SECONDS_TO_NOTICE = 1, 0.2

-- The kinds of aim in tables/Task.csv.
local TALK, SLAY = 0, 1

-- The step of tables/Guide.csv that shows how to strike.
local SWORD_GUIDE = 103

local TALKING_METRES, FIGHTING_METRES = 2, 5

-- The next task has come because the last one was done, not because the player logged in.
local just_completed

-- Where the player stood when we last looked, whether a task led it then, and whether it has come there by itself.
local last_x, last_z, was_led, has_walked = 0, 0, false, false

-- The task whose talk is over. The server may take a while to name the next one.
local heard

-- Nothing starts until the player touches the task again.
function Tasks.pause()
  TaskManager.Instance.m_AutoTaskFlag = false
end

function Tasks.start()
  heard = nil
  TaskManager.Instance:SetLuaCallback("game/TaskCalls.lua")
  CSGuideManager.Instance:RigistCallBack()
  Tasks.pause()
end

-- Also after a change of map, which ends every task.
function Tasks.go_on()
  local tasks = TaskManager.Instance
  tasks:CheakAndDoTask(tasks:GetCurrentTaskID())
end

-- The walk of a task ends with the connection, which the task notices a moment later. A talk or a hunt has gone on.
function Tasks.take_up()
  timer.after(SECONDS_TO_NOTICE, function()
    if not TaskManager.Instance.isInTaskAction then TaskManager.Instance:DealMainTask() end
  end)
end

-- Each character sees a hint once.
local function show_once(guide)
  local key = ("Guide%d_%s"):format(guide, PlayerInfo.id)
  if guide == 0 or StoredSettings.GetInt(key, 0) == 1 then return false end
  StoredSettings.SetInt(key, 1)
  return CSGuideManager.Instance:ShowGuide(guide)
end

-- Points at what the current task asks of the player.
function Tasks.explain()
  local id = TaskManager.Instance:GetCurrentTaskID()
  if id ~= 0 then show_once(TaskData.Get(id).guide_gettask) end
end

function Tasks.end_talk()
  heard = TaskManager.Instance:GetCurrentTaskID()
end

-- Called again and again while the player is on a map and sees its menu.
function Tasks.look()
  local tasks, player = TaskManager.Instance, GameSceneManager.Instance.localPlayer
  local id = tasks:GetCurrentTaskID()
  if id == 0 or not player then return end
  local row, x, z = TaskData.Get(id), player.position2d.x, player.position2d.y
  local is_here, stands = row.scenes == GameSceneManager.Instance.mapId, x == last_x and z == last_z
  -- After a talk it stands elsewhere than before, and the talk must not begin again before the server has heard of it.
  has_walked = not (was_led or tasks.isInTaskAction) and (has_walked or not stands)
  last_x, last_z, was_led = x, z, tasks.isInTaskAction

  local function is_near(metres)
    local goal = tasks:GetTaskNextDealPos(id)
    return (goal.x - x) ^ 2 + (goal.y - z) ^ 2 < metres ^ 2
  end

  if tasks.isInTaskAction then
    -- The player strikes the first blow itself, and learns how.
    if is_here and row.target_type == SLAY and is_near(FIGHTING_METRES) and show_once(SWORD_GUIDE) then
      tasks:EndCurTask()
      Tasks.pause()
    end
  elseif stands and has_walked then
    has_walked = false
    -- Who stops before somebody that waits for a talk needs no tap on the task.
    local is_talk = row.target_type == TALK or tasks:GetMainTask().m_progress >= row.target_num
    if is_here and is_talk and id ~= heard and is_near(TALKING_METRES) then tasks:DealMainTask() end
  end
end

-- Each task begins with a tap of the player, and then goes on by itself.
function Tasks.TaskListMsgCall()
  TaskTracker.refresh()
  if just_completed then Tasks.explain() end
  just_completed = false
end

function Tasks.TaskProgressUpdateMsgCall()
  TaskTracker.refresh()
  local tasks = TaskManager.Instance
  local id = tasks:GetCurrentTaskID()
  -- Nobody waits to hear of it, so it is done, whoever has led the fight.
  if tasks:GetMainTask().m_progress >= TaskData.Get(id).target_num and not TaskManager.IsHaveReward(id) then
    tasks:DealMainTask()
  else
    Tasks.go_on()
  end
end

function Tasks.TaskCompleteMsgCall(id)
  just_completed = true
  Tasks.pause()
  TaskTracker.hide()
  -- No message says that there is no next task.
  timer.after(SECONDS_TO_NEXT, TaskTracker.refresh)
  LuaCallCS.ShowFloatText(Text("TaskDone", LuaCallCS.Gettasktask_namestring(id)))
end

Tasks.RefreshAutoMark = TaskTracker.refresh

return Tasks
