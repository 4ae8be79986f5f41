-- The main task in the main menu. A tap starts or continues it.
local Text = require "core.Text"
local Widgets = require "core.Widgets"

local TaskTracker = {}
local menu

function TaskTracker.refresh()
  if not menu then return end
  local tasks = TaskManager.Instance
  local id = tasks:GetCurrentTaskID()
  LuaCallCS.SetActive(menu, "Task", true)
  if id == 0 then
    Widgets.set_text(menu, "Task/Name", Text "TaskNone")
    Widgets.set_text(menu, "Task/Hint", Text "TaskNoneHint")
    LuaCallCS.SetActive(menu, "Task/Running", false)
    return
  end
  local reached = tasks:GetMainTask().m_progress >= TaskData.Get(id).target_num
  local hint = reached and TaskManager.IsHaveReward(id) and Text "TaskHandIn" or LuaCallCS.Gettasktask_desstring(id)
  Widgets.set_text(menu, "Task/Name", LuaCallCS.Gettasktask_namestring(id))
  Widgets.set_text(menu, "Task/Hint", hint)
  LuaCallCS.SetActive(menu, "Task/Running", tasks:GetTaskAutoMark(id) ~= 0)
end

-- Until the server sends the next task.
function TaskTracker.hide()
  if menu then LuaCallCS.SetActive(menu, "Task", false) end
end

local function begin_task()
  TaskManager.Instance.m_AutoTaskFlag = true
  TaskManager.Instance:DealMainTask()
end

function TaskTracker.attach(panel)
  menu = panel
  Widgets.on_click(panel, "Task", function()
    local id = TaskManager.Instance:GetCurrentTaskID()
    if id == 0 then return BattleUIManager.Instance:OpenWorldMap(false) end
    if TaskData.Get(id).scenes == GameSceneManager.Instance.mapId then return begin_task() end
    World.ask_to_leave(begin_task)
  end)
  TaskTracker.refresh()
end

function TaskTracker.detach(panel)
  if menu == panel then menu = nil end
end

return TaskTracker
