-- A stub of the feature scripts. Tests set the globals, which the functions return, and read the calls from "calls".
coins, held, verdict, calls = 100, {}, 1, ""

local function noted(name)
  return function() calls = calls .. name .. " " end
end

ItemBagBaseClass = {
  GetItemCount = function(item) return item == 11 and coins or held[item] or 0 end,
  GetCurrencyValue = function() return coins end,
}
PlayerInfo = PlayerInfo or {}
function PlayerInfo.CheckCurrencyEnough(_, cost) return coins >= cost, 0 end
function PlayerInfo.CSCallCheckCurrencyEnough() LuaCallCS.CheckCurrencyResultCall(verdict, 0) end

VariantDataSetInfo = { GetYanmoReviveCount = function() return 3 end }
MaxLevelManager = { GetLevelText = function(level) return "Lv " .. level end }
Fight1V1Manager = { GetPlayerOffice = function(other) return other + 1 end }
GameBattleManager = { SendRescueMsg = noted("rescue") }
CrossServerManager = { OnCloseSettle = noted("settled") }
VipMainManager = { OpenRecharge = noted("recharge") }
return {}
