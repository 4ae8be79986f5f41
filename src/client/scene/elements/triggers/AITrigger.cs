namespace MapElement;

/// <summary>Rules for a monster or for the player, which are carried out by that character.</summary>
public sealed class AITrigger : SceneObject
{
    /// <summary>The monster's id in the map; 0 for the player.</summary>
    public int m_characterID;
    public List<AITriggerData> m_data = [];

    public override ESceneElementType GetElementType() => ESceneElementType.AITrigger;

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(m_characterID);
        writer.Write(m_data.Count);
        foreach (var rule in m_data) rule.Serialize(writer);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        m_characterID = reader.ReadInt32();
        m_data.Clear();
        for (var left = reader.ReadInt32(); left > 0; left--) m_data.Add(AITriggerData.Deserialize(reader));
    }
}
