namespace Mirad;

/// <summary>The dialogue for handing in a task.</summary>
public sealed class ReplyDialogAction(List<int>? cutSceneIDList) : DialogueAction(cutSceneIDList)
{
    protected override int Partner => Row.rewardtrigerid;

    protected override bool Begin(LuaTable script)
    {
        var enter = script.RawGetFunction("EnterByReplayTask");
        enter?.CallWithOO_V(m_CutSceneIDList, Row.ID);
        return enter != null;
    }

    public override void Exit()
    {
        base.Exit();
        // If the panel shows the reward, its script sends this request instead.
        if (Row.reward_cutsenceshow == 0) TaskManager.SendComplete(Row.ID);
    }
}
