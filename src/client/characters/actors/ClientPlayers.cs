using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A player that this client runs, such as the one that shows a skill.</summary>
public sealed class CreatePlayer : RemotePlayer
{
    public override bool IsCreateCharacter() => true;
    public override bool IsRemotePlayer() => false;

    public override bool PlayBirthEffect()
    {
        InitStateAutomat();
        return true;
    }
}

/// <summary>The companion of a newcomer.</summary>
public sealed class GuidePlayer : RemotePlayer
{
    public override bool IsGuidePlayer() => true;
}

/// <summary>Looks like a player of another time, and fills the city.</summary>
public sealed class RobotPlayer : Player
{
    public override bool IsRobotPlayer() => true;
    /// <summary>It waits where nobody sees it.</summary>
    public bool IsInHideArea => !HasFlag(ECharacterFlag.Active);
    public override int GetCharacterType() => (int)CharacterType.RobotEntity;
    public void SyncRobotPlayerInfo(CharacterUtils.PlayerInitInfo record) => Unbuilt.Report();

    public override void Uninitialize()
    {
        Reset(CharacterUtils.EntityInfo.Placeholder);
        GameSceneManager.Instance.PushRobotPlayer(this);
    }
}

/// <summary>A body without a will, for films.</summary>
public sealed class GeneralCharacter : Character
{
    public override int GetCharacterType() => (int)CharacterType.GeneralCharacter;
    public override void OnBasePropertyChanged(CharacterBaseAttribute type) { }
    protected override void InitSkillComponent(EntityInitInfo initInfo) { }
    public override bool PlayBirthEffect() => true;
}

/// <summary>A player's model inside a panel.</summary>
public class UIPatternPlayer : Player
{
    public override bool IsPatternEntity() => true;
    public override int GetCharacterType() => (int)CharacterType.PatternEntity;
}

/// <summary>A player's body without a will, for films.</summary>
public sealed class GeneralPlayer : UIPatternPlayer
{
    public override int GetCharacterType() => (int)CharacterType.GeneralPlayer;
}

/// <summary>The model of a thing or a creature inside a panel.</summary>
public class UIPatternObject : Character
{
    public override bool IsPatternEntity() => true;
    public override int GetCharacterType() => (int)CharacterType.PatternEntity;

    /// <summary>What the data id names: one of the kinds that panels show.</summary>
    public int Kind { get; private set; }
    public int GetModelID() => CharacterUtils.GetUIPatternObjectModelID(Kind, (int)dataId);

    public override bool InitializeCustom(EntityInitInfo info)
    {
        if (info is CharacterUtils.UIObjectInitInfo record) Kind = record.m_type;
        return base.InitializeCustom(info);
    }
}

/// <summary>The statue of a player.</summary>
public sealed class StormDCCharacter : Character
{
    public override int GetCharacterType() => (int)CharacterType.StormDCCharacter;
}
