using Network;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>A machine on the map: a trap, a chest, or something that can be destroyed. Its row defines its look and its behaviour.</summary>
public abstract partial class Dungeon : PlacedObject
{
    /// <summary>The states that the server gives a machine; with any other it shows neither look.</summary>
    protected const sbyte Spent = 0, Armed = 1;
    protected const float Fade = 0.2f;
    protected const string OwnClip = "Take 001";
    private const uint GoldID = 1001;
    private const int Fire = 1;

    protected sbyte m_state;
    protected uint m_skillID;
    private Dungeon_machineData m_dungeonData = null!;

    /// <summary>Set when the skin is loaded; without a row no machine is created.</summary>
    protected Dungeon_machineData dungeonData => m_dungeonData;

    /// <summary>Has it left the scene? Loads and timers may finish after that.</summary>
    protected bool IsGone => code == 0;

    /// <summary>Seconds before it first acts.</summary>
    protected float m_activeTime => dungeonData.Active_Delay / 1000f;

    public virtual MachineType GetDungeonType() => MachineType.None;

    public override bool IsDungeon() => true;
    public override bool IsTargetForServer() => false;
    public override bool CanHitForServer() => false;

    protected override float GetBodyScale() => dungeonData.Scale / TableScale;

    protected override EntitySkin? LoadSkin(EntityInitInfo info)
    {
        if (info is not CharacterUtils.MachineInitInfo || Dungeon_machineData.Get(info.m_dataId) is not { } row)
            return null;
        m_dungeonData = row;
        return LoadOwnSkin(info);
    }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        var record = (CharacterUtils.MachineInitInfo)baseInfo;
        m_state = record.m_stat;
        SetBaseProp(CharacterBaseAttribute.Career, (uint)record.m_dataId);
        SetBaseProp(CharacterBaseAttribute.Hp, (uint)dungeonData.Hp);
        SetBaseProp(CharacterBaseAttribute.Camp, (uint)dungeonData.Camp);
        (Name, GuildName, GuildId) = (LuaCallCS.String0(dungeonData.Name), record.m_guildName, record.m_guildID);
        SetBattleProp(CharacterBattleAttribute.MaxHp, (long)dungeonData.Hp);
        SetBattleProp(CharacterBattleAttribute.CurrentHP, (long)dungeonData.Hp);
        if (Scene.isLocalMode) SetBattleProp(CharacterBattleAttribute.Attack, (long)dungeonData.damage);
        NetCmdUtils.InitStartPose(this, record.m_x, record.m_z);
        ResetDirection(record.m_rotw * Numbers.DegreesToRadians);
        m_collideAABB.Set(position - new Vector3(1, 0, 1), position + new Vector3(1, GetHeight(), 1));
        BirthEnd += () => InitDungeon(record);
        PlayBirthEffect();
    }

    protected override void InitSkillComponent(EntityInitInfo initInfo)
    {
        base.InitSkillComponent(initInfo);
        m_skillID = (uint)dungeonData.Skill;
        if (m_skillID != 0) skillComponent!.Initialize([dungeonData.Skill]);
    }

    /// <summary>Sets up the derived class after the machine's birth.</summary>
    protected virtual void InitDungeon(EntityInitInfo info) { }

    /// <summary>Takes a new state from the server.</summary>
    public virtual void UpdateState(sbyte state) { }

    /// <summary>The player has stepped in. The server is only notified once.</summary>
    public virtual void OnTrigger()
    {
        if (!IsWatching) return;
        NetSender.Instance.SendRequestMachineTrap(code, Fire);
        DisableCollider();
    }

    /// <summary>A machine's only target is the local player.</summary>
    protected virtual void CreateUseSkillAction(uint skillId)
    {
        if (Scene.localPlayer is not { } player) return;
        // The scene doesn't maintain relations for machines, but the hit test uses them.
        CheckCamp(player);
        UseSkill(skillId, [player.code], 0);
    }

    protected void DropGold()
    {
        AddDrop(new DropObject(GoldID, 1, DropType.IT_Item));
        Drop();
    }

    protected void PlayActiveSound() => SFXManager.Instance.Play2DSound(dungeonData.ActiveSound);

    public override void Uninitialize()
    {
        ReleaseShapes();
        // The active effect ends by itself.
        DropIdleEffect();
        base.Uninitialize();
    }
}
