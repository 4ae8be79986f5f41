/*
 * Turns the selection of a point into a collection. OnSelect outlines the point and either
 * collects at once or has the player called to a place within range; both ways end in
 * GoCollection. There the map's rules, the point's state and its present collector are checked
 * before collecting starts locally or the server is asked.
 */
using VeRazov;

namespace Mirad;

// Selecting a point, and walking there to collect.
public sealed partial class Collection
{
    private const float NearEnough = 1;
    private const int TipsSortOrder = 134;

    public override void OnSelect(bool set)
    {
        // Selecting the point that the player is already collecting changes nothing, so the
        // collecting goes on.
        if (IsRefused || Scene.localPlayer is not { } player || player.HasMoveBreak(EMoveBreakType.Collect) && player.CurCollectID == code) return;
        EnableOutLine(Color.Green, true);
        if (CollectionCfg is not { Col_Range: var range }) return;
        // Who can't walk is told so.
        if (GetDistance2d(player.position) <= range && !player.IsDead() && !player.IsAboard)
        {
            GoCollection(player);
            return;
        }
        // Prefers the player's own side of the point. If that place is blocked, the one in front
        // of the point is taken, at a distance of its range.
        var place = Towards(player, range);
        if (Scene.navigator?.IsBlocked(place.x, place.y, false) == true)
            place = position2d + GetFacingDirection2d() * range;
        Call(player, place, NearEnough, GoCollection);
    }

    public override void OnDeselect()
    {
        PlayerController.Unmark();
        EnableOutLine(Color.Green, false);
    }

    /// <summary>On the guild battle map some boxes belong to one side.</summary>
    public bool IsForOtherCamp(Character player) =>
        Scene.currentMapAI == EMapAI.GuildContendHegemony && CollectionCfg is { limitcollection: > 0 and var camp } && camp != player.CampMark;

    private void GoCollection(LocalPlayer local)
    {
        // MapRefuses comes first and shows its own message, so on such a map the player is told
        // even if the point is open. An open point is otherwise passed over silently.
        if (MapRefuses(local) || State == CollectionState.Opened) return;
        if (State == CollectionState.Opening && PlayerID != 0 && PlayerID != local.code)
        {
            Tell(LuaCallCS.String1(Scene.currentMapAI == EMapAI.GuildContendHegemony ? "ZMZB_caiji01" : "Battlefield_BoxDesc", PlayerName));
            return;
        }
        // The player's own collecting is under way and must not be started a second time.
        if (State == CollectionState.Opening && local.HasMoveBreak(EMoveBreakType.Collect)) return;
        TurnToPoint(local);
        if (IsClient) local.StartLocalCollect(code);
        else AskServer(local);
    }

    private bool MapRefuses(LocalPlayer local)
    {
        // On this map a click only opens the tips panel; GoCollection always stops here.
        if (Scene.currentMapAI == EMapAI.SeaFight)
        {
            UIManager.Instance.OpenSceneInLuaAsync("SeaFightOpenBoxTipsPanel", "ui/SeaFightPanel/SeaFightOpenBoxTipsPanel.lua", null, 0,
                TipsSortOrder);
            return true;
        }
        var battle = BattleManager.Instance;
        // The first match wins: with both rewards and curses full, only the reward text is shown.
        var reason = Scene.currentMapAI switch
        {
            EMapAI.GuildContendHegemony when IsForOtherCamp(local) => "ZMZB_caiji02",
            EMapAI.HolyWarRelics when battle.IsRewardFull => "SZYJText39",
            EMapAI.HolyWarRelics when battle.IsCurseFull => "SZYJText37",
            _ => null,
        };
        if (reason != null) Tell(LuaCallCS.String0(reason));
        return reason != null;
    }

    private static void Tell(string text)
    {
        // An empty text shows no popup, but the refusal in MapRefuses stands.
        if (text.Length > 0) LuaConfigManager.Instance.ShowPopupText(text);
    }
}
