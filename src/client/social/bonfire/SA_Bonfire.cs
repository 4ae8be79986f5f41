/*
 * Seats a character at the bonfire and runs its clips from sitting down to getting up. Gaining
 * focus reads the seat from the bonfire order, if there is one, and ResetData moves the character
 * there and puts up a table for the second place. Update waits for the skin, then starts a clip
 * through PlayerSitdown whenever the last one ends. Stop plays the get-up clip and, once that is
 * nearly over, opens the way to idle. Losing focus undoes the table and the name height; only the
 * local player also has a panel and reports to the server.
 */
using Network;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Sits at the guild's bonfire and eats, alone or across a table from a partner, until the player walks away.</summary>
public sealed class SA_Bonfire : CharacterAutomatState
{
    private const string Panel = "GuildEatingBarbecue", Desk = "Prefabs/Item/item_zhuozi";
    private const string SitDown = "eat1", Eat = "eat2", Rest = "eat2_1", GetUp = "eat3";
    private const int RestsBetweenBites = 6, SatDown = 0;
    private const float LongestWaitForSkin = 3, GetUpOverlap = 0.2f;

    private ulong m_targetID;
    private BonfireSeat _seat;
    private bool _hasDesk, needStop;
    private float checkloadTime, waitTime;

    /// <summary>The clip that was started last; null before the first.</summary>
    private string? _clip;
    private int _restsLeft;

    public SA_Bonfire() => RegisterTransitions([(SA_Condition.StateEnd, EntityState.Idle), (SA_Condition.Move, EntityState.Move)]);

    public int CurPoint { get; private set; }

    /// <summary>Which of the seat's two places it is.</summary>
    public int SitType { get; private set; }

    private static GuildCampAiManager Camp => GuildCampAiManager.Instance;
    /// <summary>
    /// Without a partner, or in the first place, the character sits at the seat's first spot and
    /// faces the fire.
    /// </summary>
    private bool IsAtTable => m_targetID != 0 && SitType != BonfireSeat.FirstPlace;

    public override uint stateID() => (uint)EntityState.Bonfire;
    /// <summary>
    /// StateEnd has to wait for Stop and its countdown: a get-up clip of 1.5 seconds holds it back
    /// for 1.3. Without an animation the countdown starts below zero and nothing is held back.
    /// </summary>
    public override bool IsCanTransition(int condition) => condition != SA_Condition.StateEnd || needStop && waitTime <= 0;

    public bool CheckDesk() => _hasDesk;

    /// <summary>How high the name stands over somebody who sits, as a share of its usual height.</summary>
    public static float GetHudHeightScaleValue(int dataId) =>
        dataId is >= 1001 and <= 1005 && globalSetupData.Get($"Sit_{dataId}") is { } row ? row.Param / 100f : 1;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        Camp.PlayerEnterBBq(m_owner.code);
        (checkloadTime, _clip, _restsLeft, needStop) = (LongestWaitForSkin, null, 0, false);
        m_controlCmd = host.actionCmdController?.GetCmd();
        // Arguments are evaluated from left to right, so the reads must stay in the order target,
        // place, point. Without an order the seat of the last ResetData is kept.
        if (IsOrdered && m_controlCmd!.CreateReader() is { } order) ResetData(order.Read<ulong>(), order.Read<int>(), order.Read<int>());
        // A row with 80 gives 0.8; an id outside 1001 to 1005, or one without a row, gives 1.
        m_owner.HudHeightScale = GetHudHeightScaleValue((int)m_owner.dataId);
        if (!m_owner.IsLocalPlayer()) return;
        LuaCallCS.TryOpenPanel(Panel, $"ui/GuildPanel/{Panel}.lua");
        // Sends the target, place and point, so it has to come after ResetData.
        Report(SatDown);
        if (GameSceneManager.Instance.FindEntity(m_targetID) is Player partner)
            LuaCallCS.ShowFloatText(LuaCallCS.String1("Guild_Red_NoText2", partner.Name ?? ""));
    }

    /// <summary>Moves to a place of a seat. Who has the second one brings the table.</summary>
    public void ResetData(ulong newTarget, int newType, int newPoint)
    {
        // Must run before CurPoint changes, because the old table is registered under the old
        // point.
        ClearDesk();
        (m_targetID, SitType, CurPoint) = (newTarget, newType, newPoint);
        // For an unknown point the new numbers are kept, but the character stays where it is and
        // gets no table.
        if (BonfireSeat.At(newPoint) is not { } seat) return;
        _seat = seat;
        m_owner.RayCastToGroundXOZ(IsAtTable ? seat.Second : seat.First);
        Face();
        if (IsAtTable) PutDesk();
    }

    /// <summary>Gets up, and stands idle afterwards.</summary>
    public void Stop()
    {
        (needStop, waitTime) = (true, (m_owner.animation?.GetClipLength(GetUp) ?? 0) - GetUpOverlap);
        m_owner.PlayAnimation(GetUp, WrapMode.Once);
    }

    public override void Update(float dt)
    {
        // Before the first clip this waits for the skin, but for 3 seconds at most; afterwards it
        // waits for the end of each clip.
        if (needStop) waitTime -= dt;
        else if (_clip != null ? m_owner.IsPlayEnd() : m_owner.skinAllRefreshDone || (checkloadTime -= dt) <= 0) PlayerSitdown();
    }

    /// <summary>Plays the next clip. Only during the feast is there something to eat.</summary>
    public void PlayerSitdown()
    {
        if (needStop) return;
        if (_clip == null) Face();
        bool takesBite = _restsLeft == 0 && Camp.isTime;
        _clip = _clip == null ? SitDown : takesBite ? Eat : Rest;
        // During the feast, a bite sets the count to 6, six rests bring it down to 0, and the next
        // clip is a bite again. Outside the feast it stays at 0 once it gets there, so the first
        // clip after the feast opens can be a bite.
        _restsLeft = _clip == Eat ? RestsBetweenBites : Math.Max(_restsLeft - 1, 0);
        m_owner.PlayAnimation(_clip, WrapMode.Once);
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        if (IsOrdered) m_owner.actionCmdController?.StopAction();
        if (m_owner.IsLocalPlayer())
        {
            Report(GuildCampAiManager.StoodUp);
            LuaCallCS.TryClosePanel(Panel);
        }
        ClearDesk();
        m_owner.HudHeightScale = 1;
    }

    public void ClearDesk()
    {
        if (_hasDesk) Camp.DestroyDesk(CurPoint);
        _hasDesk = false;
    }

    /// <summary>
    /// False without a command, which is why the reader above may use m_controlCmd without a null
    /// check.
    /// </summary>
    private bool IsOrdered => m_controlCmd?.id == (int)EActionCmdId.Bonfire;

    private void Face() => m_owner.SetTargetPosition(IsAtTable ? _seat.Table : _seat.Fire);

    private void PutDesk()
    {
        // If the table can't be loaded, _hasDesk stays false and ClearDesk has nothing to destroy.
        if (GuildCampAiManager.LoadWeapon(Desk).OrNull() is not { } desk) return;
        desk.Position = _seat.Table.GetTerrainPosition();
        desk.LocalScale = Vector3.One;
        desk.LookAt(_seat.Fire.GetTerrainPosition());
        // Its model lies on its side.
        desk.Rotation *= Quaternion.Euler(-90, -90, 0);
        Camp.AddDesk(CurPoint, desk);
        _hasDesk = true;
    }

    private void Report(int sit) => NetSender.Instance.SendGuildCampState(m_owner.code, m_targetID, CurPoint, sit, SitType);
}
