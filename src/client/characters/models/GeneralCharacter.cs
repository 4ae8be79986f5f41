using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A model without AI: an actor of a cinematic, or the rider of a transformed player. Its data id is a row of the model table.</summary>
public class GeneralCharacter : Character
{
    public override int GetCharacterType() => (int)CharacterType.GeneralCharacter;

    protected override EntitySkin? LoadSkin(EntityInitInfo baseInfo) => baseInfo is CharacterUtils.CharacterInfo ? LoadModelSkin(baseInfo) : null;

    public override bool SetupStateAutomat()
    {
        ResetDirection(0);
        return true;
    }

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        var done = base.InitializeCustom(baseInfo);
        characterSkin?.SetupComponents(ModelComponent.VFXPlayer, true);
        UserModelLOD = ModelLODLevel.Default;
        DirtyAllSkin();
        return done;
    }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        dataId = baseInfo.m_dataId;
        SetBaseProp(CharacterBaseAttribute.ID, baseInfo.m_id);
        SetPosition(Vector3.Zero, true);
    }

    protected override void InitSkillComponent(EntityInitInfo initInfo) { }

    public override bool PlayBirthEffect() => false;

    public override void Update(float elapsedTime)
    {
        if (HasFlag(ECharacterFlag.Active)) UpdateSkin(elapsedTime);
    }
}
