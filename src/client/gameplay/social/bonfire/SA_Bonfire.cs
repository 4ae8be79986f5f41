using Network;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Sits at the guild's bonfire and eats, alone or opposite a partner, until the player walks away.</summary>
public sealed class SA_Bonfire : CharacterAutomatState
{
    /// <summary>A clip, and its number of repetitions.</summary>
    private sealed record BonfireAnimation(string m_animation, int m_looptime)
    {
        public int play;

        public void Reset() => play = m_looptime;
    }

    private const string Panel = "GuildEatingBarbecue", Desk = "Prefabs/Item/item_zhuozi";
    private const int SatDown = 0;

    // Places in the list of clips.
    private const int SitDown = 0, Eat = 1, Rest = 2, GetUp = 3;
    private const float LongestWaitForSkin = 3, GetUpOverlap = 0.2f;

    private readonly BonfireAnimation[] m_bonfireAnimationList = [new("eat1", 1), new("eat2", 1), new("eat2_1", 6), new("eat3", 1)];
    private ulong m_targetID;
    private BonfireSeat _seat;
    private int m_eatType, m_animationIndex;
    private Transform? destObject;
    private bool checkMount, needStop;
    private float checkloadTime, waitTime;

    public SA_Bonfire() => RegisterTransitions([(SA_Condition.StateEnd, EntityState.Idle), (SA_Condition.Move, EntityState.Move)]);

    public int CurPoint { get; private set; }

    /// <summary>Which of the seat's two places it is.</summary>
    public int SitType => m_eatType;

    private static GuildCampAiManager Camp => GuildCampAiManager.Instance;
    private bool IsAtTable => m_targetID != 0 && SitType != BonfireSeat.FirstPlace;

    public override uint stateID() => (uint)EntityState.Bonfire;
    public override bool IsCanTransition(int condition) => condition != SA_Condition.StateEnd || needStop && waitTime <= 0;

    public bool CheckDesk() => destObject != null;

    /// <summary>The height of a sitting player's name, relative to its usual height.</summary>
    public static float GetHudHeightScaleValue(int dataId) =>
        dataId is >= 1001 and <= 1005 && globalSetupData.Get($"Sit_{dataId}") is { } row ? row.Param / 100f : 1;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        (m_owner as Player)?.GetOff();
        Camp.PlayerEnterBBq(m_owner.code);
        (checkloadTime, checkMount, needStop) = (LongestWaitForSkin, true, false);
        InitAnimationData();
        m_controlCmd = host.actionCmdController?.GetCmd();
        if (IsOrdered && m_controlCmd!.CreateReader() is { } order)
            ResetData(order.Read<ulong>(), order.Read<int>(), order.Read<int>());
        m_owner.HudHeightScale = GetHudHeightScaleValue(m_owner.dataId);
        if (!m_owner.IsLocalPlayer()) return;
        LuaCallCS.TryOpenPanel(Panel, $"ui/GuildPanel/{Panel}.lua");
        Report(SatDown);
        if (GameSceneManager.Instance.FindEntity(m_targetID) is Player partner)
            LuaCallCS.ShowFloatText(LuaCallCS.String1("Guild_Red_NoText2", partner.Name ?? ""));
    }

    private void InitAnimationData()
    {
        m_animationIndex = SitDown;
        foreach (var clip in m_bonfireAnimationList) clip.Reset();
    }

    /// <summary>Moves to a place of a seat. The player on the second place also shows the table.</summary>
    public void ResetData(ulong newTarget, int newType, int newPoint)
    {
        ClearDesk();
        (m_targetID, m_eatType, CurPoint) = (newTarget, newType, newPoint);
        if (BonfireSeat.At(newPoint) is not { } seat) return;
        _seat = seat;
        InitPosition();
    }

    private void InitPosition()
    {
        m_owner.RayCastToGroundXOZ(IsAtTable ? _seat.Second : _seat.First);
        Face();
        if (IsAtTable) PutDesk();
    }

    /// <summary>Gets up, and stands idle afterwards.</summary>
    public void Stop()
    {
        var clip = m_bonfireAnimationList[GetUp].m_animation;
        (needStop, waitTime) = (true, m_owner.GetAnimationTime(clip, 1) - GetUpOverlap);
        m_owner.PlayAnimation(clip, WrapMode.Once);
    }

    public override void Update(float dt)
    {
        if (needStop) waitTime -= dt;
        else if (checkMount ? m_owner.skinAllRefreshDone || (checkloadTime -= dt) <= 0 : m_owner.IsPlayEnd()) PlayerSitdown();
    }

    /// <summary>Plays the next clip. The eating clip is only played during the feast.</summary>
    public void PlayerSitdown()
    {
        if (needStop) return;
        if (checkMount) Face();
        checkMount = false;
        if (m_animationIndex is Eat or GetUp) m_animationIndex = Camp.isTime ? Eat : Rest;
        var clip = m_bonfireAnimationList[m_animationIndex];
        m_owner.PlayAnimation(clip.m_animation, WrapMode.Once);
        if (--clip.play > 0) return;
        clip.Reset();
        m_animationIndex++;
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        if (IsOrdered) m_owner.actionCmdController?.StopAction();
        if (m_owner.IsLocalPlayer())
        {
            Report(GuildCampAiManager.StoodUp);
            if (!needStop) Camp.AwaitFarewell();
            // The server confirms it late, maybe after somebody else has sat down there. Only a lost line doesn't end the meal.
            if (nextState != null) Camp.ClearPlayerId(m_owner.code);
            LuaCallCS.TryClosePanel(Panel);
        }
        ClearDesk();
        m_owner.HudHeightScale = 1;
    }

    public void ClearDesk()
    {
        if (CheckDesk()) Camp.DestroyDesk(CurPoint);
        destObject = null;
    }

    private bool IsOrdered => m_controlCmd?.id == (int)EActionCmdId.Bonfire;

    private void Face() => m_owner.SetTargetPosition(IsAtTable ? _seat.Table : _seat.Fire);

    private void PutDesk()
    {
        if (GuildCampAiManager.LoadWeapon(Desk).OrNull() is not { } desk) return;
        desk.Position = _seat.Table.GetTerrainPosition();
        desk.LocalScale = Vector3.One;
        desk.LookAt(_seat.Fire.GetTerrainPosition());
        // The model lies on its side.
        desk.Rotation *= Quaternion.Euler(-90, -90, 0);
        Camp.AddDesk(CurPoint, desk);
        destObject = desk;
    }

    private void Report(int sit) => NetSender.Instance.SendGuildCampState(m_owner.code, m_targetID, CurPoint, sit, SitType);
}
