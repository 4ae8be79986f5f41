using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A monster that is never pooled.</summary>
public abstract class SingleMonster : Monster
{
    public override void Uninitialize()
    {
        TriggerColliderManager.Instance.RemoveColliderCharacter(this);
        UninitializeObject();
    }

    /// <summary>Applies the record, except for position and direction.</summary>
    protected void AppearAs(CharacterUtils.MonsterInitInfo record)
    {
        if (characterSkin == null) return;
        SyncMonsterInfo(record, true);
        if (BodyLOD != ModelLODLevel.Default) return;
        InitializeModelName();
        SyncBodySlotVfxs();
        PlayBirthEffect();
    }
}
