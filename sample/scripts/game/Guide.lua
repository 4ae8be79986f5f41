-- Conditions for the steps of a guide, which are defined in tables/Guide.csv.
GuideTask = {}

-- The game also asks for steps that aren't in the table.
function GuideTask.OnShowGuide(step)
  return GuideData.Get(step) ~= nil
end
