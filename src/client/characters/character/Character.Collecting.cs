using Mirad;
using Network;
using ZuzOzidi;

namespace VeRazov;

// Collection points, for which the character interrupts its walk.
public partial class Character
{
    protected partial class Life
    {
        public ulong CollectID;
        public float CollectSeconds;
    }

    private const float LongestCollecting = 60;

    /// <summary>The point where the character is collecting; 0 for none.</summary>
    public ulong CurCollectID { get => _life.CollectID; set => _life.CollectID = value; }

    /// <summary>How long that takes.</summary>
    public float CollectSeconds => _life.CollectSeconds;

    /// <summary>The server has allowed the character to begin.</summary>
    /// <param name="id">The row of the point.</param>
    public void StartCollect(ulong collectID, int id)
    {
        // An impatient player has asked twice. To begin anew would tell the server that the first try was given up.
        if (CurCollectID == collectID && HasMoveBreak(EMoveBreakType.Collect)) return;
        if (IsLocalPlayer() && (IsMoveState() || IsDead()))
        {
            NetSender.Instance.SendRequestCollectStop(collectID, false);
            return;
        }
        if (CollectionData.Get(id) is { } row) Collect(collectID, row);
    }

    /// <summary>Begins at a point that only exists on this client.</summary>
    public void StartLocalCollect(ulong collectID)
    {
        if (GameSceneManager.Instance.FindEntity(collectID) is Collection point && CollectionData.Get(point.dataId) is { } row)
            Collect(collectID, row);
    }

    private void Collect(ulong collectID, CollectionData row)
    {
        EndMoveBreak();
        (_life.CollectID, _life.CollectSeconds) = (collectID, row.Col_Time / 1000f);
        var action = CreateCollectionAction(collectID, row);
        m_actionController?.StopAction();
        QueueActionCmdController?.QueueActionImmediately(action);
        SetMoveBreak(EMoveBreakType.Collect, true);
    }

    public static ActionCmd CreateCollectionAction(ulong collectID, CollectionData data)
    {
        var action = ActionCmd.New();
        ActionCmdEx.SetId(action, EActionCmdId.MoveBreak);
        action.m_period = action.m_overTime = LongestCollecting;
        action.CreateWriter().Write(collectID).Write(data.Col_Time);
        return action;
    }

    /// <summary>Ends collecting, for whatever reason.</summary>
    public void CheckCollectionState()
    {
        if (!HasMoveBreak(EMoveBreakType.Collect)) return;
        SetMoveBreak(EMoveBreakType.Collect, false);
        if (IsLocalPlayer() && GameSceneManager.Instance.FindEntity(_life.CollectID) is Collection { IsClient: false })
            NetSender.Instance.SendRequestCollectStop(_life.CollectID, false);
        _life.CollectID = 0;
    }
}
