/*
 * Runs the gathering at a collection point on top of the MB_Timed countdown. Focus gain reads the
 * target and duration from the owner, Finish reports success, and losing focus earlier reports a
 * cancel. A local point is told directly, any other through the server.
 */
using VeRazov;
using ZuzOzidi;

namespace Mirad;

internal sealed class MB_Collect(Character owner) : MB_Timed(owner, EMoveBreakType.Collect)
{
    private const float m_cdTime = 1;
    private float m_curTime;
    private ulong m_objectCode;

    private Collection? Point => GameSceneManager.Instance.FindEntity(m_objectCode) as Collection;

    // On such a point this client does the counting itself.
    private bool IsLocalPoint => Point is { IsClient: true } || GameSceneManager.Instance.isLocalMode;

    public override void SA_OnFocusGain(StateAutomatState state)
    {
        // Another command may have replaced that of collecting, which waits for the end of a cast or a pause.
        (m_objectCode, TimeLeft) = (m_owner.CurCollectID, m_owner.CollectSeconds);
        if (Point is { IsClient: true } own) own.UpdateStatus(m_owner.code);
        var clips = GameSceneManager.Instance.FindEntity(m_objectCode) is Character point
            ? CollectionData.Get(point.dataId)?.Col_Active?.Split('|') : null;
        // Only exactly three names separated by '|' are played; otherwise the countdown runs
        // without clips.
        if (clips is { Length: 3 }) Start(clips[0], clips[1], clips[2], true);
        else Start("", "", "", true);
    }

    public override void Update(float dt)
    {
        base.Update(dt);
        if (!m_owner.IsLocalPlayer()
            || GameSceneManager.Instance.currentMapAI is not (EMapAI.GoldHouseTheOmen or EMapAI.WorldGoldHouseTheOmen))
            return;
        m_curTime += dt;
        // With updates of 0.3 s the sum passes 1 at the fourth, 1.2, and the text is shown then.
        if (m_curTime <= m_cdTime) return;
        m_curTime = 0;
        LuaCallCS.ShowFloatText(LuaCallCS.String0("Pantheon_msg1"));
    }

    protected override void Finish() => FinishCollection();

    private void FinishCollection()
    {
        if (IsLocalPoint)
        {
            Point?.FinishCollect(m_owner.code);
            m_owner.CheckCollectionState();
        }
        else if (m_owner.IsLocalPlayer())
        {
            NetSender.Instance.SendRequestCollectStop(m_objectCode, true);
        }
        HideProcess();
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        if (IsLocalPoint)
        {
            m_owner.CheckCollectionState();
            Point?.CancelCollect(m_owner.code);
        }
        else if (m_owner.IsLocalPlayer() && TimeLeft > 0)
        {
            NetSender.Instance.SendRequestCollectStop(m_objectCode, false);
        }
        base.SA_OnFocusLost(state, nextState);
    }
}
