-- Shows by how much a map raises the player's strength. The game opens it once on such a map.
local Text = require "core.Text"
local Widgets = require "core.Widgets"

local FPChangeShow = {}

local banner

function FPChangeShow.awake(panel)
  banner = Widgets.find(panel, "Banner")
end

function FPChangeShow.ShowValue(rise, now)
  Widgets.set_text(banner, "Now", Text "BranchAuto3003" .. " " .. now)
  Widgets.set_text(banner, "Rise", "+" .. rise)
  -- Its animation shows and hides it, and restarts at each activation.
  banner:SetActive(false)
  banner:SetActive(true)
end

return FPChangeShow
