using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>A dragon inside a panel, with or without a rider.</summary>
public class UIPatternDragon : UIPatternObject
{
    private bool m_bPlayerShape;
    private LuaFunction? m_showNotifyFunc;

    /// <summary>Is it shown as the shape of its transformed rider?</summary>
    public bool IsPlayerShape { get => m_bPlayerShape; set => m_bPlayerShape = value; }

    public LuaFunction? ShowNotifyFunc { get => m_showNotifyFunc; set => m_showNotifyFunc = value; }

    public override void Update(float dt)
    {
        if (!HasFlag(ECharacterFlag.Active)) return;
        UpdateSkin(dt);
        UpdateQueueAnimation();
        UpdateSwipeLightEffect(dt);
        // Only a dragon that demonstrates a skill needs the rest.
        if (m_skillComponent == null) return;
        UpdateSkill(dt);
        UpdateAction(dt);
        UpdateAutomat(dt);
    }

    public override bool PlayBirthEffect() => BodyLOD == ModelLODLevel.Default;

    public void PlayShowAnimation() => PlayAnimation("show_1", WrapMode.Once);

    /// <summary>Returns to the idle clip when the current one has ended, or always when forced.</summary>
    public void PlayAnimation(bool force) => PlayDefaultAnimation(force);

    /// <summary>Called by scripts when they close the dragon's panel. The dragon makes no sound, so there is nothing to stop.</summary>
    public void StopSound() { }

    /// <summary>Only a dragon that demonstrates a skill needs states and commands.</summary>
    public void LearnToCast(uint skill)
    {
        TargetList = NewTargetLists();
        AddStates(new SA_Idle(), new SA_MoveWithSkill(), new SA_UseSkill());
        EnsureController();
        (m_skillComponent = new SkillComponent()).SetOwner(this);
        InitSkillList([(int)skill]);
    }

    // A script's function that holds the dragon, and is held by it, could never be collected.
    public override void Uninitialize()
    {
        m_showNotifyFunc = null;
        base.Uninitialize();
    }
}
