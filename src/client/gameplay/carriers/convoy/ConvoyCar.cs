/*
 * Turns the health of an escorted car into its model, name and size, and the presence of its rider
 * into movement. SetBattleHP limits the health and keeps a copy; OnHPChanged then picks the stage
 * of damage and requests a new body, and OnEquipVisualChanged finishes the swap with scale, animal
 * and effect. Separately, SetHost and EnableAction set the flag that the host is aboard, choose
 * the animal's clip and stop the car when the host gets off.
 */
using Common;
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A car that a player escorts and others attack. Its model shows how damaged it is.</summary>
public abstract class ConvoyCar : Carrier
{
    private const string AnimalSlot = "slot_zuoqi";

    // Indices in the lists of a "CarBase" row.
    private const int ModelChangeHPPercentIndex = 0, ModelChangeHPModelIdIndex = 1, ModelChangeHPModelScaleIndex = 2;
    private const int ChangeVFXSlotIndex = 0, ChangeVFXPathIndex = 1;
    private const int CanDesotryIndex = 0, MinHpPercentIndex = 1;

    /// <summary>
    /// Health never shown below this; 0 when the row sets no floor.
    /// </summary>
    private long m_minBattleHp;
    /// <summary>
    /// Set when a stage of damage requests the new body, so that the effect of the change plays for
    /// that swap and not for the first body.
    /// </summary>
    private bool m_modelChanging;

    /// <summary>A copy, because the property's change event is raised before the new value is stored.</summary>
    private long m_curHp;

    public override bool IsConvoy() => true;
    public override ECarrierType GetCarrierType() => ECarrierType.Convoy;
    public override int GetCarrierQuality() => carBaseData?.Character ?? 0;
    public override int GetCarrierPassengerNum() => HasCarrierFlag(ECarrierFlag.SelfActionEnable) ? 1 : 0;
    /// <summary>
    /// Relies on the last entry being the worst stage. An empty or missing list means the car never
    /// counts as destroyed.
    /// </summary>
    public override bool IsDestoryed => carBaseData?.ModelChange is [.., var last] && IsReached(last, m_curHp);

    public override bool SetupStateAutomat()
    {
        AddStates(new SA_CarrierIdle(), new SA_CarrierMove(), new SA_CarrierMoveWithSkill(), new SA_CarrierUseSkill());
        return true;
    }

    public override void SetHost(Player? player)
    {
        // The base method ignores null, but the car must still stop; LoseHost relies on this
        // before it clears the host.
        if (player == null) EnableAction(false);
        base.SetHost(player);
        // Another player may be aboard before its car comes into view.
        if (player is RemotePlayer && player.IsOnConvoyCar()) EnableAction(true);
    }

    public override void EnableAction(bool enbale)
    {
        base.EnableAction(enbale);
        if (enbale) MonsterPlayWalk();
        else MonsterPlayIdle();
        // Clearing the flag alone would leave a move already under way running.
        if (!enbale) Halt();
    }

    public void MonsterPlayWalk() => Animal.Play("run");

    public void MonsterPlayIdle() => Animal.Play("idle");

    public override void SyncCarrierInfo(CharacterUtils.CarrierInitInfo initInfo, bool syncPosition)
    {
        // Has to run before the health is set: a car may already be a wreck when it comes into view.
        var floor = carBaseData?.CanDie?.FindLast(entry => entry.Count > MinHpPercentIndex && entry[CanDesotryIndex] >= 1);
        // With a maximum of 2000 and a floor of 10 percent, the health stays at 200 or more.
        m_minBattleHp = floor == null ? 0 : initInfo.m_maxHp * floor[MinHpPercentIndex] / 100;
        // Set only while there is no name, so a later record doesn't overwrite the name of a
        // damaged car.
        Name ??= LuaCallCS.String0(carBaseData?.NameString);
        base.SyncCarrierInfo(initInfo, syncPosition);
        SetBaseProp(CharacterBaseAttribute.Camp, (uint)initInfo.m_camp);
        SetBaseProp(CharacterBaseAttribute.ServerID, initInfo.m_serverID);
        Speed = initInfo.m_speed;
        UpdateFlag((EServerFlag)initInfo.m_flagState);
    }

    protected override void InitCarrierCustom(CharacterUtils.CarrierInitInfo info) => (m_hostCode, m_hostName) = (info.m_hostId, info.hostName);

    public void CreateMonsterAtHead() => Animal.Load(model =>
    {
        model.SetParent(GetSlot(AnimalSlot), false);
        KivoUtils.Reset(model);
        // Runs again for each new body, and picks the clip that fits whether the host is aboard.
        CheckInitPlayerStatus();
    });

    protected override void OnUpdate(float dt)
    {
        Drop();
        // Waits until the car is really moving, then corrects the rider's name display once; the
        // flag is cleared below so that it isn't repeated in each frame.
        if (host is not RemotePlayer { IsCorrectOnceHud: true } rider || !IsInState(EntityState.Move)) return;
        CheckInitPlayerStatus();
        rider.IsCorrectOnceHud = false;
    }

    // The rider is invisible, so its name would float over the car's own.
    public void CheckInitPlayerStatus()
    {
        if (host == null) return;
        if (host.IsOnConvoyCar())
        {
            HUDSys.RemoveHUD(host);
            MonsterPlayWalk();
        }
        else
        {
            HUDManager.Instance.AddHUD(host);
            MonsterPlayIdle();
        }
    }

    public override void SetBattleHP(long value, HPUpdateType type)
    {
        var health = Math.Max(value, m_minBattleHp);
        // The copy is assigned before the base method runs, so handlers called from there already
        // see the new health through m_curHp.
        if (health != BattleHp) base.SetBattleHP(m_curHp = health, type);
    }

    public override void OnBattlePropertyChanged(CharacterBattleAttribute type, long value)
    {
        if (type == CharacterBattleAttribute.CurrentHP) OnHPChanged(value);
    }

    protected override void OnHPChanged(long value)
    {
        // The pair of -1, which is also the answer at zero health, fails this test and leaves the
        // current body alone, as does a stage already shown.
        if (GetConvoyModelInfo(value) is not ( > 0 and var model, > 0) || model == ModelId) return;
        m_modelChanging = true;
        characterSkin?.EquipWithType(EquipmentType.Clothing, model);
        Name = LuaCallCS.String0(IsDestoryed ? carBaseData!.NameChange : carBaseData!.NameString);
    }

    /// <summary>The model for a health value, and its size in percent; -1 for the car's initial model.</summary>
    public (int modelId, int modelScale) GetConvoyModelInfo(long value) =>
        value > 0 && carBaseData?.ModelChange?.FindLast(stage => IsReached(stage, value)) is { } found
            ? (found[ModelChangeHPModelIdIndex], found[ModelChangeHPModelScaleIndex])
            : (-1, -1);

    /// <summary>
    /// With 400 of 1000 health, 40 percent is left, so a stage at 50 is reached and one at 30
    /// isn't. Since the last match is taken, the stages have to be listed with falling percentages.
    /// </summary>
    private bool IsReached(List<int> stage, long health) =>
        MaxHP > 0 && stage.Count > ModelChangeHPModelScaleIndex && health * 100f / MaxHP <= stage[ModelChangeHPPercentIndex];

    public override void OnEquipVisualChanged(EntitySkin.EquipInfo e)
    {
        base.OnEquipVisualChanged(e);
        if (e.type != EquipmentType.Clothing) return;
        // Percent to factor: 150 becomes 1.5. Without a reached stage the size stays as it is.
        if (GetConvoyModelInfo(m_curHp) is ( > 0, > 0 and var scale)) BodyScale = _life.FullScale = scale / 100f;
        // The slot belongs to the body, so the animal has to be joined to the new one.
        Animal.Harness();
        if (m_modelChanging && carBaseData?.ChangeVFX?.Split('|') is { Length: > ChangeVFXPathIndex } change)
            PlayAtSlot(change[ChangeVFXPathIndex], change[ChangeVFXSlotIndex], withRootPath: true);
        m_modelChanging = false;
    }

    protected void PlayAtSlot(string? effect, string? slot, bool withRootPath)
    {
        // Effect and slot are optional in the data; a missing one means that nothing is played.
        if (string.IsNullOrEmpty(effect) || string.IsNullOrEmpty(slot)) return;
        if (SlotTool.FindSlotTransform(transform!, slot).OrNull() is not { } place) return;
        if (VFXManager.Instance.Load(effect, withRootPath) is not { } played) return;
        played.Play(true, true);
        played.transform!.SetParent(place, false);
        KivoUtils.Reset(played.transform);
    }

    public override void OnBasePropertyChanged(CharacterBaseAttribute type)
    {
        if (type == CharacterBaseAttribute.Name) HUDSys.RefreshHUD(this, eHUDElementType.Name);
        if (type is CharacterBaseAttribute.TeamID or CharacterBaseAttribute.GuildID)
            GameSceneManager.Instance.CampChange(this);
        base.OnBasePropertyChanged(type);
    }
}
