/*
 * Passes the owner's name and sex and a text to the script function LocalTrumpet, after playing an
 * optional sound.
 */
using Mirad;

namespace CharacterBT;

/// <summary>Shows a message like one to the whole server, but only on this client.</summary>
[NodeTip("本地刷喇叭")]
public sealed class Act_Horn() : ActionNode(ActionType.Horn)
{
    /// <summary>
    /// A key for TextManager, not the text itself.
    /// </summary>
    [EditorNode("喇叭内容")]
    public string Value = "";
    [EditorNode("喇叭语音")]
    public string Sound = "";

    public override EStatus Tick(float dt)
    {
        // Comes before the search for the script function, so the sound is requested even if the
        // node then fails.
        if (Sound.Length > 0) SFXManager.Instance.Play2DSound(Sound);
        using var say = ScriptTables.Find("NewChatManager", "LocalTrumpet");
        if (say == null) return EStatus.Failure;
        say.Tell(Owner!.Name, Owner.Sex, TextManager.Instance.GetStringByName(Value));
        return EStatus.Success;
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref Value);
        stream.Value(ref Sound);
    }
}
