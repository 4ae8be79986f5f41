namespace Mirad;

/// <summary>The dialogue for handing in a task.</summary>
public sealed class ReplyDialogAction(List<int>? cutSceneIDList) : DialogueAction(cutSceneIDList)
{
    protected override int Partner => Row.rewardtrigerid;

    protected override bool Begin(LuaTable script) => script.RawGetFunction("EnterByReplayTask")?.Tell(m_CutSceneIDList, Row.ID) == true;

    public override void Exit()
    {
        base.Exit();
        // If the panel shows the reward, its script sends this request instead.
        if (Row.reward_cutsenceshow == 0) TaskManager.SendComplete(Row.ID);
    }
}
