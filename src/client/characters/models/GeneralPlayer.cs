using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A player's model without AI: an actor of a cinematic, a statue, or the rider of a player that has become a dragon.</summary>
public class GeneralPlayer : UIPatternPlayer
{
    private string _pose = "";

    public override int GetCharacterType() => (int)CharacterType.GeneralPlayer;

    public override bool SetupStateAutomat()
    {
        m_actionController = null;
        return true;
    }

    // The code that created it decides what it plays.
    public override void UpdateQueueAnimation() { }

    /// <summary>Freezes in the first pose of a clip, also with every body that is loaded later.</summary>
    public void HoldPose(string clip)
    {
        _pose = clip;
        TakePose();
    }

    public override void OnEquipVisualChanged(EntitySkin.EquipInfo info)
    {
        base.OnEquipVisualChanged(info);
        if (info.type == EquipmentType.Clothing) TakePose();
    }

    private void TakePose()
    {
        if (_pose.Length > 0) PlayAnimation(_pose, WrapMode.Loop, false, 0, 0);
    }

    public void UseHighQualityModel() => SetFlag(ECharacterFlag.UseHighQualityModel, true);

    public void UseLowQualityModel()
    {
        SwitchModelLod(SceneModelL0D.LOD1);
        SetFlag(ECharacterFlag.UseHighQualityModel, false);
        SetFlag(ECharacterFlag.UseLowQualityModel, true);
        characterSkin?.EquipWithType(EquipmentType.Clothing, GetLogicBodyModelID());
    }
}
