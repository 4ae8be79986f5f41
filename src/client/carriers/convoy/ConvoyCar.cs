/*
 * Turns the health of an escorted car into its looks. SetBattleHP clamps and stores the health,
 * OnHPChanged picks a stage of ModelChange and equips its model, and OnEquipVisualChanged then
 * sets the size and plays the effect once the clothing has changed. The row carBaseData drives
 * these steps, and each of them copes with its absence. Animal is a second model hung in a slot of
 * the car, and it runs or idles with EnableAction. Subclasses join in through OnHPChanged and
 * OnUpdate and have to call the base.
 */
using Common;
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A car that a player escorts and others attack. It looks the worse the more it is hit.</summary>
public abstract class ConvoyCar : Carrier
{
    private const string AnimalSlot = "slot_zuoqi";

    /// <summary>
    /// The least health, in points, that SetBattleHP lets through. SyncCarrierInfo works it out
    /// anew each time, and 0 means that there is no floor.
    /// </summary>
    private long m_minBattleHp;
    /// <summary>
    /// Set when a health stage asks for another model and cleared after the next change of
    /// clothing, so that clothing put on for another reason plays no change effect.
    /// </summary>
    private bool m_modelChanging;

    public override bool IsConvoy() => true;
    public override ECarrierType GetCarrierType() => ECarrierType.Convoy;
    public override int GetCarrierQuality() => carBaseData?.Character ?? 0;
    public override int GetCarrierPassengerNum() => HasCarrierFlag(ECarrierFlag.SelfActionEnable) ? 1 : 0;
    /// <summary>
    /// The last entry of ModelChange is the wreck. If it begins at 20, a car with 300 of 1500
    /// health is at 20 percent and counts as destroyed, while one with 301 does not. MaxHP is
    /// tested first because Percent divides by it.
    /// </summary>
    public override bool IsDestoryed => carBaseData?.ModelChange is [.., [var last, _, _, ..]] && MaxHP > 0 && Percent(BattleHp) <= last;

    public override bool SetupStateAutomat()
    {
        AddStates(new SA_CarrierIdle(), new SA_CarrierMove(), new SA_CarrierMoveWithSkill(), new SA_CarrierUseSkill());
        return true;
    }

    public override void SetHost(Player? player)
    {
        if (player == null) EnableAction(false);
        base.SetHost(player);
        // Another player may be aboard before its car comes into view.
        if (player is RemotePlayer && player.IsOnConvoyCar()) EnableAction(true);
    }

    public override void EnableAction(bool enbale)
    {
        base.EnableAction(enbale);
        Animal.Play(enbale ? "run" : "idle");
        if (!enbale) Halt();
    }

    /// <summary>
    /// The floor comes from the last CanDie entry whose first number is at least 1; its second
    /// number is a percentage. With 30 and a maximum of 2000 the floor is 600.
    /// </summary>
    public override void SyncCarrierInfo(CharacterUtils.CarrierInitInfo initInfo, bool syncPosition)
    {
        // Before the health is taken over: a car may be a wreck when it comes into view.
        m_minBattleHp = carBaseData?.CanDie?.FindLast(entry => entry is [>= 1, _, ..]) is { } floor ? initInfo.m_maxHp * floor[1] / 100 : 0;
        // Fills in a missing name only, so a later sync doesn't undo the name that OnHPChanged has
        // given to a wreck.
        Name ??= LuaCallCS.String0(carBaseData?.NameString);
        base.SyncCarrierInfo(initInfo, syncPosition);
        SetBaseProp(CharacterBaseAttribute.Camp, (uint)initInfo.m_camp);
        SetBaseProp(CharacterBaseAttribute.ServerID, initInfo.m_serverID);
        Speed = initInfo.m_speed;
        UpdateFlag((EServerFlag)initInfo.m_flagState);
    }

    protected override void InitCarrierCustom(CharacterUtils.CarrierInitInfo info) => (m_hostCode, hostName) = (info.m_hostId, info.hostName);

    public void CreateMonsterAtHead() => Animal.Load(model =>
    {
        model.SetParent(GetSlot(AnimalSlot), false);
        KivoUtils.Reset(model);
    });

    protected override void OnUpdate(float dt)
    {
        Drop();
        // The flag stays set until the car is moving, so the correction waits for the first such
        // frame and is then done once.
        if (host is not RemotePlayer { IsCorrectOnceHud: true } rider || !IsInState(EntityState.Move)) return;
        CheckInitPlayerStatus(rider);
        rider.IsCorrectOnceHud = false;
    }

    // A rider is unseen, so its name would float over the car's own.
    private void CheckInitPlayerStatus(Player rider)
    {
        bool aboard = rider.IsOnConvoyCar();
        if (aboard) HUDSys.RemoveHUD(rider);
        else HUDManager.Instance.AddHUD(rider);
        Animal.Play(aboard ? "run" : "idle");
    }

    public override void SetBattleHP(long value, HPUpdateType type)
    {
        // Clamping comes before the comparison: with a floor of 600, a value of 450 becomes 600,
        // and a car already at 600 returns without any model change.
        long health = Math.Max(value, m_minBattleHp);
        if (health == BattleHp) return;
        // The base goes first because OnHPChanged reads the stored health again through
        // IsDestoryed.
        base.SetBattleHP(health, type);
        OnHPChanged(health);
    }

    protected virtual void OnHPChanged(long value)
    {
        // The search takes the last stage whose percentage is not below the present one, so stages
        // must be listed from high to low: of 70, 40 and 20, a car at 35 percent gets 40. The pair
        // of -1 fails the test, as does a model already worn, and health of 0 also leaves the
        // model alone.
        if (GetConvoyModelInfo(value) is not ( > 0 and var model, > 0) || model == ModelId) return;
        m_modelChanging = true;
        characterSkin?.EquipWithType(EquipmentType.Clothing, model);
        Name = LuaCallCS.String0(IsDestoryed ? carBaseData!.NameChange : carBaseData!.NameString);
    }

    /// <summary>The model and its size in percent that go with some health; -1 for the car as it was built.</summary>
    public (int modelId, int modelScale) GetConvoyModelInfo(long value) =>
        value > 0 && MaxHP > 0 && carBaseData?.ModelChange?.FindLast(stage => stage is [var percent, _, _, ..] && percent >= Percent(value)) is { } found
            ? (found[1], found[2])
            : (-1, -1);

    /// <summary>
    /// The factor is a float, so small shares aren't rounded down to 0. Both callers make sure that
    /// MaxHP is above 0.
    /// </summary>
    private float Percent(long health) => health * 100f / MaxHP;

    public override void OnEquipVisualChanged(EntitySkin.EquipInfo e)
    {
        base.OnEquipVisualChanged(e);
        if (e.type != EquipmentType.Clothing) return;
        // A size of 120 becomes a scale of 1.2. Without a stage the car keeps the scale it has.
        if (GetConvoyModelInfo(BattleHp) is ( > 0, > 0 and var scale)) BodyScale = m_finalBodyScale = scale / 100f;
        Animal.Harness();
        if (m_modelChanging && carBaseData?.ChangeVFX?.Split('|') is [var slot, var effect, ..]) PlayAtSlot(effect, slot, withRootPath: true);
        m_modelChanging = false;
    }

    protected void PlayAtSlot(string? effect, string? slot, bool withRootPath)
    {
        // The slot is looked up before the effect is loaded, so a missing slot leaves no effect
        // lying about in the scene.
        if (string.IsNullOrEmpty(effect) || string.IsNullOrEmpty(slot) || SlotTool.FindSlotTransform(transform!, slot).OrNull() is not { } place) return;
        if (VFXManager.Instance.Load(effect, withRootPath) is not { } played) return;
        played.Play(true, true);
        played.transform!.SetParent(place, false);
        KivoUtils.Reset(played.transform);
    }

    public override void OnBasePropertyChanged(CharacterBaseAttribute type)
    {
        if (type == CharacterBaseAttribute.Name) HUDSys.RefreshHUD(this, eHUDElementType.Name);
        if (type is CharacterBaseAttribute.TeamID or CharacterBaseAttribute.GuildID) GameSceneManager.Instance.CampChange(this);
        base.OnBasePropertyChanged(type);
    }
}
