-- What the game's own panels on a map ask of us.

-- Before the player leaves a map or opens the large one. Nothing plays for it here, so there is nothing to ask.
AiFridayMgr = { ConfirmCs = function(panel) panel:AiSureCancle() end }

-- The button that stands for an attacker. Its row brings one along.
HeadManager = { CreateHead = function(parent) return parent:Find("Head") end }

-- Prices that the player can pay, and those that it cannot.
CW = {
  WGreen = function(text) return "<color=#8CE88A>" .. text .. "</color>" end,
  WRed = function(text) return "<color=#FF7A66>" .. text .. "</color>" end,
}
