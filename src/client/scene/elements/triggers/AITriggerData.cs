namespace MapElement;

/// <summary>One rule: the event, its conditions, and what it triggers.</summary>
public sealed class AITriggerData
{
    public EAITriggerType type;
    public string active = "", param = "";

    /// <summary>Sets the rule up. If a number in it is invalid, that is logged, and only this rule is left out.</summary>
    internal void SetUp(Action<AITriggerData> follow, int element)
    {
        try
        {
            follow(this);
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            Log.Error($"Rule {type} of the map's element {element} is left out: \"{active}\" with \"{param}\". {e.Message}");
        }
    }

    internal void Serialize(BinaryWriter writer)
    {
        writer.Write((int)type);
        writer.WriteName(active);
        writer.WriteName(param);
    }

    internal static AITriggerData Deserialize(BinaryReader reader) =>
        new() { type = (EAITriggerType)reader.ReadInt32(), active = reader.ReadName(), param = reader.ReadName() };
}
