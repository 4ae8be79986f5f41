using Mirad;

namespace MapElement;

/// <summary>Creates its NPC when the map is entered.</summary>
public sealed class NpcStub : SceneObject
{
    public override ESceneElementType GetElementType() => ESceneElementType.NpcStub;

    protected override string? RecordName => NpcData.Get(m_dataId)?.name;

    /// <summary>Shows the NPC in the map editor.</summary>
    public bool LoadModel()
    {
        if (NpcData.Get(m_dataId) is not { } row || ModelData.Get(row.modelid) is not { } model) return false;
        m_name = RecordName ?? m_name;
        return ShowModel(string.IsNullOrEmpty(model.Model) ? model.ModelLow : model.Model, model.Weaponr, row.multiple / 100f);
    }
}
