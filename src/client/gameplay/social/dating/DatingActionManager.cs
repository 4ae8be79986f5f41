/*
 * Runs a couple's shared activity as a state machine advanced by Update: MoveTo walks the local
 * player to its place, Ready waits for the partner, Action shows progress, fireworks and clips,
 * and End cleans up and tells Lua. SetTarget must name the couple before StartDatingAction is
 * called. One clock, mtime, runs from the start through all states and is compared with lifeTime,
 * so walking and waiting use up part of the activity. A break, such as the partner leaving, is
 * only recorded in bDatingBreak and turned into End by the next Update.
 */
using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>The player and its partner walk to their places and play a sequence of clips, while fireworks come and go.</summary>
public sealed partial class DatingActionManager : Singleton<DatingActionManager>
{
    public enum DatingState { Idle = 0, MoveTo = 1, Ready = 2, Action = 3, End = 4 }

    private const float OwnTolerance = 0.1f, PartnerTolerance = 0.5f, LongestWait = 10;
    private const string PanelEffect = "Prefabs/VFX/UI/HD/UI_baitang_zhi1";
    /// <summary>
    /// Key of the panel's effect in fireworksVfx. List indices start at 0, so UpdateFirework never
    /// touches it, and End removes it with the others.
    /// </summary>
    private const int OnPanel = -1;

    /// <summary>By their index in the action's list.</summary>
    private readonly Dictionary<int, VFXBase> fireworksVfx = [];
    private DatingState mState;
    private DatingActionData? datingActionData;
    private Player? localPlayer;
    private ulong remotePlayerId;
    private int datingActionid;
    private bool bDatingBreak, diffrentSex;
    private float mtime, lifeTime, waitPlayerTime;
    private Slider? mSlider;

    /// <summary>The player's last position on the way to its place.</summary>
    private Vector2 lastPos;

    /// <summary>
    /// Turns false as soon as a break is recorded, while onDatingAction stays true until End has
    /// cleaned up.
    /// </summary>
    public bool IsDatingAction => onDatingAction && !bDatingBreak;

    private bool onDatingAction => mState != DatingState.Idle;

    private static GameSceneManager Scene => GameSceneManager.Instance;
    private Player? Partner => Scene.FindEntity(remotePlayerId) as Player;

    public override void Initialize() => GameSig.Scene.slot_CharacterRemove += OnPlayerLeave;
    public override void Uninitialize() => GameSig.Scene.slot_CharacterRemove -= OnPlayerLeave;

    public static bool IsFemale(int career) => career is 1001 or 1003;
    public float GetDatingLifeTime() => lifeTime;

    public List<DatingActionData.DatingActionAnim>? GetActionList(int career) =>
        IsFemale(career) ? datingActionData?.femaleAnimations : datingActionData?.maleAnimations;

    /// <summary>Sets the couple for the next action.</summary>
    public void SetTarget(Player? localPlayer, ulong remotePlayer)
    {
        // The couple is fixed during an action, so that End releases the same two players whom Act
        // has put under control.
        if (!onDatingAction) (this.localPlayer, remotePlayerId) = (localPlayer, remotePlayer);
    }

    public void StartDatingAction(int mapid, int actionid)
    {
        // The request may come late, when both are on another map. There the action would never end, nor give the control pad back.
        if (!Scene.IsDatingScene || localPlayer is not { } player || Partner is not { } partner || onDatingAction) return;
        datingActionData = DatingActionData.LoadLoveDating(LuaCallCS.GetLoveEngaActionId(mapid, actionid));
        // GetStandPosition and WaitForPartner read the first clip of both lists. Checking here,
        // before the state changes, keeps a refused start from hiding the control pad.
        if (datingActionData is null or { maleAnimations: [] } or { femaleAnimations: [] }) return;
        (mState, datingActionid, bDatingBreak) = (DatingState.MoveTo, actionid, false);
        (mtime, lifeTime) = (0, LuaCallCS.GetLoveEngaLifeTime(mapid, actionid));
        diffrentSex = (player.Sex == 0) != (partner.Sex == 0);
        ShowJoystick(false);
        (player as LocalPlayer)?.ClearMoveTarget();
        (player.actionCmdController as PlayerController)?.ClearInput();
        // Stops the current command, so that Walk begins with a player that isn't following an
        // older order.
        player.actionCmdController?.StopAction();
    }

    public void Update(float dt)
    {
        // Runs before the check for an action, because the couple's effect also shows when no
        // activity is on.
        OnUpdateVfx();
        if (!onDatingAction || !Scene.IsDatingScene) return;
        mtime += dt;
        // If the player doesn't reach its place in time, the action ends too, which enables the control pad again.
        if (bDatingBreak || mState == DatingState.MoveTo && mtime >= lifeTime) mState = DatingState.End;
        switch (mState)
        {
            case DatingState.MoveTo: Walk(localPlayer!); break;
            case DatingState.Ready: WaitForPartner(dt); break;
            case DatingState.Action: Act(); break;
            case DatingState.End:
                End();
                // Only an action that ends through the state machine is reported; Reset cleans up
                // without this call.
                LuaScriptManager.GetInstance().CallPushWithVoid("CPDateManager.DatingActionFinish", datingActionid);
                break;
        }
    }

    /// <summary>Reconnecting removes the partner from the scene for a moment, which must not end the action.</summary>
    public void OnResume()
    {
        // Also lifts a break caused by waiting too long. It has to come before an Update acts on
        // the break, since End can't be undone here.
        if (mtime < lifeTime) bDatingBreak = false;
    }

    /// <summary>Called when the player leaves the map.</summary>
    public void Reset()
    {
        if (onDatingAction) End();
        ReleaseVFX();
    }

    /// <summary>
    /// The partner gets the list that the local player doesn't use, whatever its own sex. A local
    /// player with Sex 0 stands at the male place and its partner at the female one, so two players
    /// of the same sex don't share a place. Needs a started action.
    /// </summary>
    public Vector2 GetStandPosition(bool islocal) =>
        ((localPlayer!.Sex != 0) == islocal ? datingActionData!.femaleAnimations : datingActionData!.maleAnimations)[0].animPos;

    private void OnPlayerLeave(ulong code)
    {
        // The partner of the action and the lover come from different calls and may differ, so
        // both are compared.
        if (code == remotePlayerId) bDatingBreak = true;
        if (code == GetLoverID()) ReleaseVFX();
    }

    private void Walk(Player player)
    {
        if (player.IsMoveState())
        {
            // Only a player that is stuck gets the command again.
            if (lastPos != Vector2.Zero && lastPos != player.position2d) return;
            lastPos = player.position2d;
            ShowJoystick(false);
        }
        var place = GetStandPosition(true);
        // Reached once the player stands still: one that stopped short of its place is sent off
        // again.
        if (Vector2.Distance(player.position2d, place) >= OwnTolerance)
        {
            player.MoveTo(place.GetTerrainPosition(), 0);
            return;
        }
        (mState, waitPlayerTime, lastPos) = (DatingState.Ready, 0, Vector2.Zero);
        var panel = UIManager.Instance.FindUISceneByName("DatingPanel").OrNull();
        mSlider = panel?.GetChildComponent<Slider>("Slider");
        // Hidden and set to 0 until the partner has arrived; WaitForPartner shows it again.
        ShowSlider(false);
        // The state is already Ready here, so a missing effect doesn't hold up the action.
        if (VFXManager.Instance.LoadUIVFX(PanelEffect, false, false) is not { } effect) return;
        effect.Play(false);
        effect.SetPosition(panel?.Transform.Find("Slider/Vfx").OrNull()?.Position ?? new Vector3(0, -0.5f, 0));
        fireworksVfx[OnPanel] = effect;
    }

    private void WaitForPartner(float dt)
    {
        waitPlayerTime += dt;
        // The break takes effect in the next Update, even if the partner arrives in this one.
        if (waitPlayerTime > LongestWait) bDatingBreak = true;
        if (Partner is not { } partner || partner.IsMoveState()) return;
        if (Vector2.Distance(partner.position2d, GetStandPosition(false)) > PartnerTolerance) return;
        mState = DatingState.Action;
        // Both turn to the direction of their first clip, which the table gives in degrees and
        // ResetDirection takes in radians.
        foreach (var player in (ReadOnlySpan<Player>)[localPlayer!, partner])
            player.ResetDirection(GetActionList(player.dataId)![0].animRotate * Numbers.DegreesToRadians);
        ShowSlider(true);
    }

    private void Act()
    {
        if (mtime >= lifeTime) mState = DatingState.End;
        // With a lifeTime of 60 and 8 seconds spent walking and waiting, the slider starts at 8 /
        // 60, about 0.13.
        if (mSlider != null) mSlider.Value = mtime / lifeTime;
        for (var i = 0; i < datingActionData!.dateingVfxInfos.Count; i++)
            UpdateFirework(i, datingActionData.dateingVfxInfos[i]);
        // The clips exist only for a man and a woman.
        if (!diffrentSex) return;
        SetPlayerState(localPlayer);
        SetPlayerState(Partner);
    }

    private void UpdateFirework(int index, DatingActionData.DatingVfxInfo firework)
    {
        // An effect for 5 to 12 seconds is loaded at once if Action begins at 8, and not at all if
        // it begins at 13. The key in fireworksVfx keeps it from being loaded again each frame.
        if (mtime > firework.deadTime && fireworksVfx.Remove(index, out var over)) VFXManager.Instance.Remove(over);
        if (mtime <= firework.activeTime || mtime >= firework.deadTime || fireworksVfx.ContainsKey(index)) return;
        if (VFXManager.Instance.Load(firework.vfxName) is not { transform: { } place } effect) return;
        place.SetPositionAndRotation(firework.vfxPos.GetTerrainPosition(), Quaternion.Euler(0, firework.vfxRotation, 0));
        effect.SetScaleSize(firework.vfxScale);
        KivoUtils.SetLayer(place, LayerUtils.LocalPlayer, recursive: true);
        effect.Play(false);
        fireworksVfx[index] = effect;
    }

    private void End()
    {
        (mState, lastPos) = (DatingState.Idle, Vector2.Zero);
        ShowSlider(false);
        ShowJoystick(true);
        // Removes whatever is still showing, since an action may end before the deadTime of its
        // fireworks.
        foreach (var effect in fireworksVfx.Values) VFXManager.Instance.Remove(effect);
        fireworksVfx.Clear();
        foreach (var player in (ReadOnlySpan<Player?>)[localPlayer, Partner])
        {
            // The partner may already have left the scene, in which case only the local player is
            // released.
            player?.actionCmdController?.StopAction();
            if (player?.IsDating() == true) player.SetHardControl(EHardControlType.DatingAnim, false);
        }
    }

    public void SetPlayerState(Player? player)
    {
        // Act calls this each frame, so the control is set only when it isn't yet in force. For a
        // missing player the comparison with false fails, and nothing happens.
        if (player?.IsDating() == false) player.SetHardControl(EHardControlType.DatingAnim, true);
    }

    private void ShowSlider(bool show)
    {
        if (mSlider == null) return;
        mSlider.Value = 0;
        mSlider.GameObject.SetActive(show);
    }

    private static void ShowJoystick(bool show) => SinglePanelManger.Instance.inputControlPanel.OrNull()?.GameObject.SetActive(show);
}
