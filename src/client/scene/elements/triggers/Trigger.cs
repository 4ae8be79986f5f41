/*
 * Posts an "in" message when an accepted collider enters and an "out" message when DoTriggerOut is
 * called. OnInitilaize parses the stored message names and arguments into ids and parameters,
 * which must happen before it can fire. A boss announcement may come first: Scene.StartBossTip
 * then gets the sending method as a callback, and _isAnnouncing and _hasLeft keep the two messages
 * in order meanwhile. Subclasses override DoTriggerIn and DoTriggerOut to change when the messages
 * are sent.
 */
using Mirad;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace MapElement;

/// <summary>Sends a message to the scene when the player or a friendly monster enters, and a second one when the scene requests it.</summary>
public class Trigger : ShapedElement
{
    // Where the guild gathers.
    private const int GuildStation = 1000;

    public string m_inMessageId = "", m_inArgFormat = "";
    public List<string>? m_inArgs;
    public float m_inDelayTime;
    public string m_outMessageId = "", m_outArgFormat = "";
    public List<string>? m_outArgs;
    public float m_outDelayTime;
    /// <summary>How often it can fire; 0 for no limit.</summary>
    public int m_totalTriggerCount;
    /// <summary>Fired by friendly monsters instead of the player.</summary>
    public bool m_isFriendCollide;

    /// <summary>
    /// Counts the "in" messages that were posted, and is compared with m_totalTriggerCount;
    /// ContinuousTrigger overwrites it before its second message.
    /// </summary>
    protected int m_currentTriggerCount;
    private MessageId m_inMsgId, m_outMsgId;
    private Message.Params m_inMsgParams = [], m_outMsgParams = [];
    // It has fired, and its message follows the announcement of a boss.
    private bool _isAnnouncing;
    // Left during the announcement, which has to be told after the entry.
    private bool _hasLeft;

    public override ESceneElementType GetElementType() => ESceneElementType.Trigger;

    public MessageId InMsgId
    {
        get => m_inMsgId;
        // The name is kept in step with the id, because the name is what Serialize writes and
        // InitParams parses. An id without a definition gives an empty name.
        set => (m_inMsgId, m_inMessageId) = (value, MessageDef.GetDef(value)?.name ?? "");
    }

    public MessageId OutMsgId
    {
        get => m_outMsgId;
        set => (m_outMsgId, m_outMessageId) = (value, MessageDef.GetDef(value)?.name ?? "");
    }

    protected override void OnInitilaize()
    {
        InitBoxOrSphere();
        // A trigger at the origin was never placed, so it is disabled.
        if (Transform.LocalPosition.LengthSquared < 1e-10f && m_triggerVolume?.GetCollider() is { } collider)
            collider.Enabled = false;
        InitParams();
    }

    private void InitParams()
    {
        // Parse returns the id and fills the parameters through the ref argument; missing
        // arguments count as an empty list.
        m_inMsgId = Message.Parse(ref m_inMsgParams, m_inMessageId, m_inArgs ?? []);
        m_outMsgId = Message.Parse(ref m_outMsgParams, m_outMessageId, m_outArgs ?? []);
    }

    protected override void OnEntered(Collider other)
    {
        if (m_isActive && CheckCollide(other)) DoTriggerIn();
    }

    protected override void OnLeft(Collider other)
    {
        if (IsGuildStation) LuaScriptManager.Instance.OrNull()?.CallPushWithVoid("GuildStationManager.DoTriggerOut");
    }

    private bool IsGuildStation => m_id == GuildStation && Scene.IsGuildCampScene;

    /// <summary>Does this collider fire the trigger?</summary>
    public bool CheckCollide(Collider collider)
    {
        // Without m_isFriendCollide only the local player counts. With it, only a living monster
        // that owns this collider and is the player's friend does, and the player's own collider
        // is refused.
        if (!m_isFriendCollide) return IsLocalPlayer(collider);
        foreach (var monster in Scene.monsters)
            if (monster.Controller.OrNull() is { } body && body == collider && !monster.IsDead())
                return m_localPlayer is Character player && CombatUtils.IsFriend(monster, player);
        return false;
    }

    public virtual void DoTriggerIn()
    {
        // Entries before the scene has finished loading are dropped, not kept for later.
        if (!Scene.IsLoadingAllOk) return;
        // Coming back in during the announcement cancels the leave that was noted, so no "out"
        // message follows it.
        _hasLeft = false;
        if (IsGuildStation)
        {
            LuaScriptManager.Instance.OrNull()?.CallPushWithVoid("GuildStationManager.DoTriggerIn");
            return;
        }
        // With a limit of 2, it fires at counts 0 and 1 and stops at 2.
        if (m_totalTriggerCount != 0 && m_currentTriggerCount >= m_totalTriggerCount) return;
        if (m_inMsgId == MessageId.UnDefine || m_msger == null || _isAnnouncing) return;
        // True means that the announcement is running and SendTriggerMsg follows as its callback.
        // Until then _isAnnouncing blocks further entries, and the signal and guide step below are
        // skipped.
        _isAnnouncing = Scene.StartBossTip(m_id, SendTriggerMsg);
        if (_isAnnouncing) return;
        SendTriggerMsg();
        GameSig.Scene.emit_OnTriggerEnter(m_id);
        if (Scene.IsGuideScene) GuideSteps.Entered(m_id);
    }

    private void SendTriggerMsg()
    {
        // Cleared before posting, so that the trigger can fire again and a later leave is handled
        // at once.
        _isAnnouncing = false;
        // Only a successful post uses up one of the allowed firings. From the second one on, the
        // message is marked as repeated.
        if (Post(m_msger, m_inMsgId, m_inMsgParams, m_inDelayTime, isRepeated: m_currentTriggerCount > 0)) m_currentTriggerCount++;
        // Tells the leave that was put off by DoTriggerOut, now that the entry has been posted.
        if (_hasLeft) Leave();
        _hasLeft = false;
    }

    public virtual void DoTriggerOut()
    {
        // During an announcement the "in" message isn't posted yet, so the leave is only noted and
        // SendTriggerMsg carries it out.
        if (_isAnnouncing) _hasLeft = true;
        else Leave();
    }

    private void Leave()
    {
        // StartBossTip is tested last because it has an effect: if it returns true,
        // SendTriggerOutMsg is left to its callback and nothing more is done here.
        if (!Scene.IsLoadingAllOk || m_outMsgId == MessageId.UnDefine || m_msger == null || Scene.StartBossTip(m_id, SendTriggerOutMsg))
            return;
        if (Scene.IsGuideScene) GuideSteps.Left(m_id);
        SendTriggerOutMsg();
    }

    private void SendTriggerOutMsg()
    {
        // It comes after the first message, which may still be on its way.
        var isEarly = m_msger!.IsPending(message => message is Message first && first.fromId == Sender && first.msgId == m_inMsgId);
        // With an entry delay of 3 and a leave delay of 1, it waits 3 while the first message is
        // pending, otherwise 1.
        Post(m_msger, m_outMsgId, m_outMsgParams, isEarly ? Math.Max(m_inDelayTime, m_outDelayTime) : m_outDelayTime);
    }

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        SerializeVolumeType(writer);
        writer.WriteName(m_inMessageId);
        writer.WriteName(m_inArgFormat);
        writer.WriteName(m_outMessageId);
        writer.WriteName(m_outArgFormat);
        writer.Write(m_inDelayTime);
        writer.Write(m_outDelayTime);
        writer.Write(m_totalTriggerCount);
        MessageSerializer.WriteList_String(writer, m_inArgs);
        MessageSerializer.WriteList_String(writer, m_outArgs);
        SerializeShape(writer);
    }

    /// <summary>
    /// Must read in the order of Serialize. Only names and arguments are restored here; the ids
    /// stay unset until OnInitilaize parses them.
    /// </summary>
    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        DeserializeVolumeType(reader);
        m_inMessageId = reader.ReadName();
        m_inArgFormat = reader.ReadName();
        m_outMessageId = reader.ReadName();
        m_outArgFormat = reader.ReadName();
        m_inDelayTime = reader.ReadSingle();
        m_outDelayTime = reader.ReadSingle();
        m_totalTriggerCount = reader.ReadInt32();
        m_inArgs = MessageSerializer.ReadList_String(reader);
        m_outArgs = MessageSerializer.ReadList_String(reader);
        DeserializeShape(reader);
    }
}
