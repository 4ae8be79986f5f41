-- The game loads this file separately and uses the table it returns, which is the one of these scripts.
return require "game.Tasks"
