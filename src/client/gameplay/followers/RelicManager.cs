using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// The relics of a player, of which one is shown at a time. They take turns in a cycle of four places, even if there are fewer.
/// On the server's maps the local player requests the next one, and all clients show the one that the server answers.
/// </summary>
public sealed class RelicManager(Character owner)
{
    public const int RelicMaxCount = 4;

    private readonly Hold _hidden = new();

    // Relics that haven't had a turn yet, so their models aren't loaded.
    private readonly List<uint> m_dataIDs = [];
    private readonly List<Relic> m_relicList = [];
    // Seconds since the last change, and seconds between changes; 0 for never.
    private float m_time, m_changeConfig;
    private int m_curIndex;
    // Whose turn it is, also while nothing is shown; 0 for none.
    private uint _turn;
    private bool m_isUI;

    /// <summary>The current relic; null for an empty place of the cycle.</summary>
    public Relic? Shown => m_relicList.Find(static relic => relic.HasFlag(ECharacterFlag.Active));

    private static GameSceneManager Scene => GameSceneManager.Instance;
    private static bool IsDisplayed => Scene.IsDisplay(GameSceneManager.DisplayFlagRelic);
    private bool IsInFull => owner.RenderSelfLOD == ModelLODLevel.Default && owner is not Player { IsAboard: true };
    private bool IsRobot => owner.IsRobotEntity();

    public bool IsHidden => _hidden.IsHeld;

    /// <summary>Hides the relics for this reason, or ends the reason. They take their turns meanwhile.</summary>
    public void Hide(Holder why, bool hides)
    {
        _hidden.Set(why, hides);
        FollowOwner();
    }

    /// <summary>Hides or shows the relics after their player was.</summary>
    public void FollowOwner() => m_relicList.ForEach(static relic => relic.ReturnToLayer());

    public void SetIsUI(bool isUI) => m_isUI = isUI;

    public void InitRelic(List<uint>? dataList)
    {
        (m_curIndex, m_time, _turn) = (0, 0, 0);
        ClearRelicDataIDs();
        ClearRelic();
        if (dataList == null || !IsDisplayed) return;
        m_dataIDs.AddRange(dataList);
        m_changeConfig = (globalSetupData.Get(Scene.IsMainScene ? "Fabao_interval1" : "Fabao_interval2")?.Param ?? 0) / 1000f;
        TryCreateRelic();
        if (owner.IsLocalPlayer() && GameSettingManager.Instance.HideSelfRelic) SetHide();
    }

    /// <summary>Shows only this relic, beside a model in a panel.</summary>
    public void InitRelic(uint dataID)
    {
        (m_curIndex, _turn) = (0, dataID);
        ClearRelic();
        CreateRelic(dataID, true, true);
    }

    /// <summary>Shows the first relic, if none was shown yet. For other players the server decides which one.</summary>
    public void TryCreateRelic()
    {
        if (!IsDisplayed || m_relicList.Count > 0 || m_dataIDs.Count == 0) return;
        if (!owner.IsLocalPlayer() && !IsRobot && !owner.IsPatternEntity()) return;
        _turn = m_dataIDs[0];
        if (MakePending(_turn, IsInFull) is { } first && IsInFull) first.Show(first.GetFinalPosition());
    }

    private Relic? MakePending(uint id, bool show) => m_dataIDs.Remove(id) ? CreateRelic(id, show, m_isUI) : null;

    private Relic? CreateRelic(uint dataID, bool show, bool isUI)
    {
        if (!IsDisplayed || HallowsBaseNewData.Get((int)dataID) == null) return null;
        if (Follower.Wake(Scene.PopRelic(), new CharacterUtils.RelicInitInfo(dataID, owner.code)) is not { } relic)
            return null;
        relic.SetOwner(owner, isUI);
        m_relicList.Add(relic);
        relic.SetRender(show, owner.Layer);
        relic.SetActive(show);
        relic.DirtyAllSkin();
        return relic;
    }

    public void Update(float dt)
    {
        if (m_relicList.Count == 0 || !IsInFull || !IsDisplayed) return;
        if (owner is not Player) return;
        m_time += dt;
        if (m_changeConfig == 0 || m_time < m_changeConfig) return;
        var inPanel = m_isUI && owner.IsPatternEntity();
        if (!inPanel && (!owner.IsLocalPlayer() && !IsRobot || owner.IsDead() || Shown?.IsUseSkilling() == true))
            return;
        m_time = 0;
        m_curIndex = (m_curIndex + 1) % RelicMaxCount;
        var next = m_curIndex < m_relicList.Count ? (uint)m_relicList[m_curIndex].dataId : m_dataIDs.Count > 0 ? m_dataIDs[0] : 0;
        if (inPanel) ChangeTo(next)?.ResetPosition();
        else if (IsRobot || Scene.isLocalMode) ChangeTo(next);
        else NetSender.Instance.SendRequestUpdateMapSutra(owner.code, next);
    }

    /// <summary>The server has sent the relic to show; 0 for none.</summary>
    public void UpdateCurRelic(uint id)
    {
        ChangeTo(id);
        m_time = 0;
    }

    private Relic? ChangeTo(uint id)
    {
        _turn = id;
        var last = Shown;
        last?.Hide();
        if (!IsInFull || (Find(id) ?? MakePending(id, true)) is not { } next) return null;
        next.Show(last?.position ?? next.GetFinalPosition());
        return next;
    }

    private Relic? Find(uint id)
    {
        foreach (var relic in m_relicList)
            if (relic.dataId == id) return relic;
        return null;
    }

    /// <summary>The relic that casts this skill.</summary>
    public Relic? GetRelic(uint skillID)
    {
        foreach (var relic in m_relicList)
            if (relic.GetAttackSkill() == skillID) return relic;
        return null;
    }

    public void FrameUpdate(float dt)
    {
        for (var i = 0; i < m_relicList.Count; i++) m_relicList[i].FrameUpdate(dt);
    }

    public void ResetRelic() => m_relicList.ForEach(static relic => relic.ResetPosition());

    public void SetHide() => m_relicList.ForEach(static relic => relic.Hide());

    /// <summary>A robot's relic reappears at once; other players' relics with their next turn, where they take turns.</summary>
    public void SetShow()
    {
        if (!IsRobot && m_changeConfig != 0 || owner.IsLocalPlayer() && GameSettingManager.Instance.HideSelfRelic) return;
        if (Shown == null) ChangeTo(_turn);
    }

    public void ClearRelic()
    {
        m_relicList.ForEach(static relic => relic.Uninitialize());
        m_relicList.Clear();
    }

    public void ClearRelicDataIDs() => m_dataIDs.Clear();
}
