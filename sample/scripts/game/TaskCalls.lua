-- The game runs this file for itself and calls what it returns: the same table that our scripts use.
return require "game.Tasks"
