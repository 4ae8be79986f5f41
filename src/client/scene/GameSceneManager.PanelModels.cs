using VeRazov;

namespace Mirad;

// Models that stand in panels.
public partial class GameSceneManager
{
    public UIPatternPlayer? CreateUIPatternPlayer(CharacterUtils.PlayerInitInfo info)
    {
        info.m_id = CharacterUtils.GenerateCode((int)GenerateId(), ObjectType.Player);
        return LoadEntity<UIPatternPlayer>(info, player => player.SwitchModelLod(SceneModelL0D.LOD0));
    }

    /// <param name="type">One of <see cref="UIPatternObjectType"/>.</param>
    public UIPatternObject? CreateUIPatternObject(int indexId, int dataId, int type)
    {
        var info = new CharacterUtils.UIObjectInitInfo
        {
            m_id = CharacterUtils.GenerateCode(indexId + (int)GenerateId(), ObjectType.UIPatternObject), m_dataId = dataId, m_type = type,
        };
        return LoadEntity<UIPatternObject>(info, model => model.SwitchModelLod(SceneModelL0D.LOD0));
    }

    /// <summary>Takes a panel's model away at the end of the frame.</summary>
    public void DestoryObject(Character? entityObject)
    {
        if (entityObject is not null) PostRemove(entityObject.code);
    }
}
