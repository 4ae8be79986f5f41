/*
 * Holds the table that tells Message how to read the values of a scene message. The static
 * constructor fills it before the first lookup, and Message.FromMsgName fetches an entry by name
 * to get its id and format. A format lists types by their first letters, separated by commas or
 * blanks. Their order is the order of the values, so code that reads a message by index depends on
 * it.
 */
namespace ZuzOzidi;

/// <summary>The name of a scene message and the types of its parameters.</summary>
public sealed class MessageDef(MessageId id, string format, string description)
{
    private static readonly Dictionary<string, MessageDef> msgDefines = [];

    static MessageDef()
    {
        // Registered like the others, so IsDefined accepts this name, while parsing treats its id
        // as an unknown message.
        AddDef(new(MessageId.UnDefine, "", "invalid trigger message id"));
        AddDef(new(MessageId.ActiveMapObject, "i,...", "Active scene objects related to this trigger"));
        AddDef(new(MessageId.DeActiveMapObject, "i,...", "Deactive scene objects related to this trigger"));
        AddDef(new(MessageId.ActiveCameraControl, "i,...", "Active camera control related to this trigger"));
        AddDef(new(MessageId.DeleteObject, "i", ""));
        // With an empty format, Read guesses the type of any text that is given: "7" becomes an
        // Integer.
        AddDef(new(MessageId.RefleshObject, "", "Reflesh object's state"));
        AddDef(new(MessageId.EnterScene, "", "Notify enter scene"));
        AddDef(new(MessageId.ExitScene, "", "Notify exit scene"));
        AddDef(new(MessageId.Teleport, "s, i, i", "Teleport a person to a destination position"));
        AddDef(new(MessageId.TeleportInSameMap, "i, i, i, i",
            "Teleport a person to a destination position in same scene. (startPointId, wiggleMaxIntensity, wiggleMaxTime, wiggleMaxSize)"));
        AddDef(new(MessageId.MissionStatusChanged, "", "Notify mission status changed"));
        AddDef(new(MessageId.PlayAnimation, "s,s", "Play an animation on the object at a path"));
        AddDef(new(MessageId.RequestRevive, "s", "Send RequestRevive to server"));
        AddDef(new(MessageId.UITrigger, "i", "Active the UI of game function!"));
        AddDef(new(MessageId.CinematicTrigger, "s,i", "Play cinematic with name and delay time"));
        AddDef(new(MessageId.DeadTrigger, "i,...", "Character dead active"));
        // The first three values must be integers; from the fourth on, types are guessed from the
        // text.
        AddDef(new(MessageId.ActiveHero, "i,i,i,...", "Active scene objects related to this trigger"));
        AddDef(new(MessageId.AddSkill, "s", "add skill for self"));
        AddDef(new(MessageId.ActiveServerTrigger, "i,...", "Active Server Trigger"));
        AddDef(new(MessageId.DialogueTrigger, "s", "Play dialogue with cutSceneIDs"));
        AddDef(new(MessageId.Laser, "i,....", "Laser hurt"));
        AddDef(new(MessageId.Bubble, "i,....", "Bubble"));
        // A "1" in the place of a float becomes a Float here; guessed, it would be an Integer, and
        // TryGet for a float would fail.
        AddDef(new(MessageId.CinematicJumperTrigger, "s,i,i,f,f,f", "Play Jumper with cinematic"));
        AddDef(new(MessageId.ActiveArea, "i", "Active Arena"));
        AddDef(new(MessageId.DeActiveArea, "i", "DeActive Arena"));
        AddDef(new(MessageId.ActiveBossArea, "i", "Active BossArea"));
        AddDef(new(MessageId.DeActiveBossArea, "i", "DeActive BossArea"));
        AddDef(new(MessageId.EnterXOXArea, "i", "Enter X Area"));
        AddDef(new(MessageId.ExitXOXArea, "i", "Exit X Area"));
        AddDef(new(MessageId.EnterXOOArea, "i", "Enter O Area"));
        AddDef(new(MessageId.ExitXOOArea, "i", "Exit O Area"));
        AddDef(new(MessageId.GuideSceneEquip, "i", "GuideSceneEquip"));
        AddDef(new(MessageId.AddAIPlayer, "i,i,i,...", "AddAIPlayer"));
    }

    /// <summary>
    /// The table's key is the member's name in MessageId, matched with its case, so renaming a
    /// member changes the name that map text must use.
    /// </summary>
    public string name { get; } = id.ToString();
    public string format { get; } = format;
    public string description { get; } = description;
    public MessageId id { get; } = id;

    public static MessageDef? GetDef(string name) => msgDefines.GetValueOrDefault(name);

    public static MessageDef? GetDef(MessageId id) => GetDef(id.ToString());

    public static bool IsDefined(string name) => msgDefines.ContainsKey(name);

    /// <summary>False, without any change, when the name is already in use.</summary>
    public static bool AddDef(MessageDef def) => msgDefines.TryAdd(def.name, def);
}
