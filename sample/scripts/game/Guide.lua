-- Conditions for the steps of a guide, which are defined in tables/Guide.csv.
GuideTask = {}

-- The game also asks for steps that aren't in the table.
function GuideTask.OnShowGuide(step)
  return GuideData.Get(step) ~= nil
end

local function key(step)
  return ("Guide%d_%s"):format(step, PlayerInfo.id)
end

-- Each hint is shown until this character has seen it to its end.
function GuideTask.is_known(step)
  return StoredSettings.GetInt(key(step), 0) == 1
end

function GuideTask.OnFinishGuide(step)
  StoredSettings.SetInt(key(step), 1)
  return true
end
