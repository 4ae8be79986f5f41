using Mirad;

namespace VeRazov;

/// <summary>A monster that is never pooled.</summary>
public abstract class SingleMonster : Monster
{
    public override void Uninitialize()
    {
        TriggerColliderManager.Instance.RemoveColliderCharacter(this);
        UninitializeObject();
    }
}

public class BossMonster : SingleMonster;

/// <summary>Made by the client for a lesson or a film.</summary>
public class CreateMonster : SingleMonster
{
    public override bool IsCreateCharacter() => true;
    public void InitBattleProp(uint mapID) => Unbuilt.Report();
}

/// <summary>The double of a player that stands in as a monster, run by this client.</summary>
public class MirrorMonster : SingleMonster
{
    public override bool IsLocal() => true;
    public override int GetCharacterType() => (int)CharacterType.MirrorMonster;
}

public class SummonMonster : SingleMonster
{
    /// <summary>The code of who summoned it.</summary>
    public ulong OwnerCode { get; private set; }

    public override bool IsLocal() => GameSceneManager.Instance.FindEntity(OwnerCode)?.IsLocal() ?? false;
    public override int GetCharacterType() => (int)CharacterType.Summon;

    protected override void InitCommon(ZuzOzidi.EntityInitInfo info)
    {
        base.InitCommon(info);
        if (info is CharacterUtils.SummonInitInfo record) OwnerCode = record.m_owner_id;
    }
}
