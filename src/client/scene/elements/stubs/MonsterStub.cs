using Mirad;

namespace MapElement;

/// <summary>The position at which a message creates a monster run by the client.</summary>
public sealed class MonsterStub : SceneObject
{
    public int m_reviveTime;
    public int m_waypointId = -1;

    public override ESceneElementType GetElementType() => ESceneElementType.MonsterStub;

    // Not in OnCreated, since the map's values are only set after that.
    protected override void OnFirstFrame() => GameObject.SetActive(m_isActive);

    protected override string? RecordName => MonsterBaseData.Get(m_dataId) is { } row ? TextManager.Instance.GetStringByName(row.Name ?? "") : null;

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(m_reviveTime);
        writer.Write(m_waypointId);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        m_reviveTime = reader.ReadInt32();
        m_waypointId = reader.ReadInt32();
    }

    /// <summary>Shows the monster in the map editor.</summary>
    public bool LoadModel()
    {
        if (MonsterBaseData.Get(m_dataId) is not { } row || ModelData.Get(row.Model) is not { } model) return false;
        m_name = RecordName!;
        return ShowModel(model.Model, model.Weaponr, row.ModelScal);
    }
}
