using Mirad;

namespace MapElement;

/// <summary>Where a message makes a monster of the client's own.</summary>
public sealed class MonsterStub : SceneObject
{
    public int m_reviveTime;
    public int m_waypointId = -1;

    public override ESceneElementType GetElementType() => ESceneElementType.MonsterStub;

    // Not when it is made: the map's values come after that.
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

    /// <summary>Shows the monster to whoever makes the map.</summary>
    public bool LoadModel()
    {
        if (MonsterBaseData.Get(m_dataId) is not { } row || ModelData.Get(row.Model) is not { } model) return false;
        m_name = RecordName!;
        return ShowModel(model.Model, model.Weaponr, row.ModelScal);
    }
}
