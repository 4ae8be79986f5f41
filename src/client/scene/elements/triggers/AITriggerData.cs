namespace MapElement;

/// <summary>One rule: the event, its conditions, and what it triggers.</summary>
public sealed class AITriggerData
{
    public EAITriggerType type;
    public string active = "", param = "";

    internal void Serialize(BinaryWriter writer)
    {
        writer.Write((int)type);
        writer.WriteName(active);
        writer.WriteName(param);
    }

    internal static AITriggerData Deserialize(BinaryReader reader) =>
        new() { type = (EAITriggerType)reader.ReadInt32(), active = reader.ReadName(), param = reader.ReadName() };
}
