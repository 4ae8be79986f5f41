-- Tells the player how much stronger a map makes it. The game opens it once on such a map.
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
  -- It comes and fades by its clip, which begins whenever it is switched on.
  banner:SetActive(false)
  banner:SetActive(true)
end

return FPChangeShow
