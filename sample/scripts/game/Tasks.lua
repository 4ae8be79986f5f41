-- When a task goes on by itself. The game carries it out, and calls the functions with capitals.
local Text = require "core.Text"
local TaskTracker = require "ui.MainMenu.TaskTracker"

local Tasks = {}

local SECONDS_TO_NEXT = 1

-- The next task has come because the last one was done, not because the player logged in.
local just_completed

-- Nothing starts until the player touches the task again.
function Tasks.pause()
  TaskManager.Instance.m_AutoTaskFlag = false
end

function Tasks.start()
  TaskManager.Instance:SetLuaCallback("game/Tasks.lua")
  CSGuideManager.Instance:RigistCallBack()
  Tasks.pause()
end

-- Also after a change of map, which ends every task.
function Tasks.go_on()
  local tasks = TaskManager.Instance
  tasks:CheakAndDoTask(tasks:GetCurrentTaskID())
end

function Tasks.TaskListMsgCall()
  TaskTracker.refresh()
  if not just_completed then return end
  just_completed = false
  local guide = TaskData.Get(TaskManager.Instance:GetCurrentTaskID()).guide_gettask
  if guide ~= 0 and CSGuideManager.Instance:ShowGuide(guide) then Tasks.pause() else Tasks.go_on() end
end

function Tasks.TaskProgressUpdateMsgCall()
  TaskTracker.refresh()
  Tasks.go_on()
end

function Tasks.TaskCompleteMsgCall(id)
  just_completed = true
  TaskTracker.hide()
  -- No message says that there is no next task.
  timer.after(SECONDS_TO_NEXT, TaskTracker.refresh)
  LuaCallCS.ShowFloatText(Text("TaskDone", LuaCallCS.Gettasktask_namestring(id)))
end

Tasks.RefreshAutoMark = TaskTracker.refresh

return Tasks
