/*
 * Waits in NearStub's frame check, which calls Create once the player is in range and then retires
 * the stub; LoadModel serves the editor alone.
 */
using Mirad;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace MapElement;

/// <summary>Creates a collection point when the player comes near.</summary>
public sealed class CollectionStub : NearStub
{
    public override ESceneElementType GetElementType() => ESceneElementType.CollectionStub;

    protected override string? RecordName => CollectionData.Get(m_dataId)?.Name;

    internal override ulong Code => CharacterUtils.GenerateCode(m_id, ObjectType.Collection);

    internal override void Create()
    {
        // The look data is flat: its y is the scene's z, and the height isn't passed on. The cast
        // below keeps the low 16 bits of the row's number.
        var place = Transform.LocalPosition;
        var look = new LookInfoCollection
        {
            m_id = Code, m_dataID = unchecked((ushort)m_dataId),
            m_x = place.x, m_y = place.z, m_rotw = Facing,
        };
        GameSceneManager.Instance.LoadCollection(new CharacterUtils.CollectionInitInfo(look) { m_isClient = true });
    }

    /// <summary>Shows the collection point's model in the map editor.</summary>
    public bool LoadModel()
    {
        // Without a row or model the name stays unchanged. Scale counts ten-thousandths, so 15000
        // shows the model at 1.5.
        if (CollectionData.Get(m_dataId) is not { } row || ModelData.Get(row.Model) is not { } model) return false;
        m_name = LuaCallCS.String0(row.Namestring);
        return ShowModel(model.Model, null, row.Scale / 10000f);
    }
}
