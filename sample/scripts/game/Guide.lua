-- What the game asks before it shows a step of a guide. The steps stand in tables/Guide.csv.
GuideTask = {}

-- Only steps that exist: the game also offers some on its own.
function GuideTask.OnShowGuide(step)
  return GuideData.Get(step) ~= nil
end
