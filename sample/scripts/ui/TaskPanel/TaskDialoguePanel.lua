-- The game prepares this panel with every map. Nobody has a task to talk about yet.
return {}
