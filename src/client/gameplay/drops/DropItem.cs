/*
 * Takes a dropped item through its states on the client: waiting, falling, lying, flying to its
 * taker, gone. InitRelatedAttributes fills the fields and chooses the start, and Update then acts
 * by m_state. TakeOff begins both flights, which share m_flight and m_vfxFit; DropFinish ends the
 * fall, and Selected ends the lying. Wait calls Selected itself for client-only items and in local
 * mode, and otherwise asks the server. Uninitialize clears the object and hands it back to the
 * scene for reuse.
 */
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>Drops from the dead, lies on the ground, and flies to whoever picks it up. Only its effects are visible: the model is empty.</summary>
public sealed partial class DropItem : Character
{
    public enum DropState { WaitDrop = 0, Droping = 1, WaitPick = 2, Fit = 3, Destroy = 4 }

    public const int GoldID = 1001;
    private const float OutOfSight = 20, Reach = 0.5f, PlayerStands = 0.5f, GuardStands = 0.2f;
    private const int OwnQuality = 8;

    /// <summary>
    /// m_dropTime and m_waitTime count down to the next state; m_pickTime and m_aotuPickUpTime
    /// count up to a limit.
    /// </summary>
    private float m_dropTimeConfig, m_dropTime, m_waitTime, m_pickTime, m_aotuPickUpTime;
    /// <summary>
    /// MoveFlight changes only m_flight and the effect, not the entity's own position.
    /// </summary>
    private Vector3 m_startPos, m_dropPos, m_flight;
    private uint m_vfxModel, m_vfxCharacter, m_vfxFit, m_num;
    private int m_fateLevel;
    private Character? m_owner;
    private DropState m_state;

    private static GameSceneManager Scene => GameSceneManager.Instance;
    private static GameConfigManager Config => GameConfigManager.Instance;

    public override int GetCharacterType() => (int)CharacterType.DropItem;

    /// <summary>Who may pick it up; 0 for everybody.</summary>
    public ulong PlayerID { get; private set; }
    /// <summary>Exists only on this client.</summary>
    public bool IsClient { get; private set; }
    public DropState State => m_state;
    /// <summary>The character that has picked it up.</summary>
    public Character? Owner => m_owner;

    private ItemData? Row => ItemData.Get(dataId);
    private bool IsGold => dataId == GoldID;
    /// <summary>
    /// Items of type 8, and those without a row, take their quality from the record's m_fateLevel
    /// instead of the table.
    /// </summary>
    private int Quality => Row is { } row && row.ItemType != OwnQuality ? row.Character : m_fateLevel;
    /// <summary>
    /// Rolled on the first read and then kept, with 0 meaning not rolled yet. Fall divides by it on
    /// each update, so a fresh roll each time would make the item jump.
    /// </summary>
    private float DropTime =>
        m_dropTimeConfig != 0 ? m_dropTimeConfig : m_dropTimeConfig = Dice.Range(Config.m_itemDropTimeMin, Config.m_itemDropTimeMax);
    private static Curve DropCurve => Config.m_itemDropCurve;
    private static float DropCurveTime => DropCurve.Keys.Count == 0 ? 1 : DropCurve.Length;
    private static float DropPower => Config.m_itemDropPower;
    private static float PickUpSpeed => Config.m_itemPickUpSpeed;
    private static float AutoPickUpTime => BattleManager.Instance.RequestServer ? Config.GameEndAutoPickUpTime : Config.AutoPickUpTime;

    protected override EntitySkin? LoadSkin(EntityInitInfo info) =>
        info is CharacterUtils.DropItemInitInfo && ItemData.Get(info.m_dataId) != null ? LoadWholeSkin(info) : null;

    // The item's own model may come after the placeholder, and changes nothing but its look.
    public override void OnEquipVisualChanged(EntitySkin.EquipInfo e) { }

    public override bool SetupStateAutomat()
    {
        AddStates(new SA_SpecialIdle(), new SA_SpecialDead());
        return true;
    }

    public override bool InitializeCustom(EntityInitInfo info)
    {
        EnsureController();
        return base.InitializeCustom(info);
    }

    protected override void InitSkillComponent(EntityInitInfo info) { }

    protected override void InitRelatedAttributes(EntityInitInfo info)
    {
        if (info is not CharacterUtils.DropItemInitInfo record) return;
        m_code = record.m_id;
        SetBaseProp(CharacterBaseAttribute.Career, (uint)record.m_dataId);
        SetBattleHP(1, HPUpdateType.Normal);
        (PlayerID, IsClient, m_num, m_fateLevel) = (record.m_playerID, record.m_isClient, record.m_num, record.m_fateLevel);
        (m_pickTime, m_aotuPickUpTime, m_owner) = (0, 0, null);
        m_dropPos = new Vector2(record.m_x, record.m_z).GetTerrainPosition();
        // The flight starts at the source if the scene still has it, else at the recorded
        // position. A zero position counts as none, and the item then lies on the ground at once.
        if (Scene.FindEntity(record.m_sourceID) is { } source) m_startPos = source.position;
        else if (record.m_startPos != Vector2.Zero) m_startPos = record.m_startPos.GetTerrainPosition();
        else
        {
            // This sets WaitPick, so the return must follow: the assignment at the end would set
            // the state back to WaitDrop.
            DropFinish();
            return;
        }
        (m_waitTime, m_dropTime, m_state) = (record.m_waitTime, DropTime, DropState.WaitDrop);
    }

    /// <summary>Updates the drop from a newer record.</summary>
    public void SyncDropItem(EntityInitInfo info)
    {
        // Only the right to pick it up is taken over; the state, the position and the timers go on
        // as they are.
        if (info is CharacterUtils.DropItemInitInfo record) PlayerID = record.m_playerID;
    }

    public override void Update(float dt)
    {
        // Only client-only items disappear by distance. The return skips the state's step, so an
        // item that was just removed can't be picked up as well.
        if (IsClient && m_state != DropState.Destroy && !Scene.IsGuideScene && Scene.localPlayer is { } player
            && GetDistance2d(player.position) >= OutOfSight)
        {
            Vanish();
            return;
        }
        switch (m_state)
        {
            case DropState.WaitDrop:
                m_waitTime -= dt;
                if (m_waitTime <= 0) TakeOff(m_startPos, DropState.Droping);
                break;
            case DropState.Droping: Fall(dt); break;
            case DropState.WaitPick: Wait(dt); break;
            case DropState.Fit when m_owner is { } owner: FlyTo(owner, dt); break;
        }
        base.Update(dt);
    }

    private void TakeOff(Vector3 from, DropState state)
    {
        Remove(ref m_vfxFit);
        (m_flight, m_state) = (from, state);
        // Without a flight effect the item still flies, unseen, and arrives at the same time.
        if (Row is { DropBulletVFX.Length: > 0 } row) m_vfxFit = VFXManager.Instance.Play(row.DropBulletVFX, from);
    }

    private void MoveFlight(Vector3 place)
    {
        m_flight = place;
        if (m_vfxFit != 0 && VFXManager.Instance.Get(m_vfxFit)?.transform is { } effect) effect.Position = place;
    }

    private void Fall(float dt)
    {
        // With a DropTime of 0.8 and 0.6 left, done is 0.25: a quarter of the way along the
        // ground, with the height read a quarter along the curve.
        var done = Math.Clamp(1 - m_dropTime / DropTime, 0, 1);
        var height = DropCurve.Evaluate(done * DropCurveTime) * DropPower + m_startPos.y;
        var place = m_startPos + (m_dropPos - m_startPos) * done;
        // The curve knows nothing of hills, so the terrain's height is the lower limit.
        MoveFlight(new Vector3(place.x, Math.Max(place.GetHeightOnTerrain(), height), place.z));
        m_dropTime -= dt;
        if (m_dropTime >= 0) return;
        PlaySound("Drop");
        DropFinish();
    }

    private void DropFinish()
    {
        ClearEffects();
        m_state = DropState.WaitPick;
        // The state is already set, so an item without a ground effect can be picked up, though it
        // gets no label and no light.
        if (Row is not { DropGroundVFX.Length: > 0 } row) return;
        m_vfxModel = VFXManager.Instance.Play(row.DropGroundVFX, m_dropPos);
        if (HasLabel) HUDSys.AddHUDItem(transform, dataId, (int)m_num, Quality);
        if (row.DropGroundLight != 1) return;
        if (globalSetupTextData.Get($"ItemCharacter_DropVFX_{Quality}")?.Param is not { Length: > 0 } light) return;
        var variant = Quality == 2 && Scene.currentMapAI == EMapAI.NormalMain ? "_1" : "";
        m_vfxCharacter = VFXManager.Instance.Play(light + variant, m_dropPos);
    }

    /// <summary>
    /// DropFinish adds the label and ClearEffects removes it under this same test, so its answer
    /// must not change while the item lies there.
    /// </summary>
    private bool HasLabel => !IsGold || Common.Root.SupportFeatureHighPerformance;

    private void PlaySound(string moment)
    {
        // A lit item of quality 4 that drops uses the setting DropSound_Character4; gold uses
        // DropSound_Coin.
        var kind = IsGold ? "Coin" : Row?.DropGroundLight == 1 && Quality >= 3 ? "Character" + Quality : "Common";
        if (globalSetupTextData.Get($"{moment}Sound_{kind}")?.Param is { Length: > 0 } sound)
            SFXManager.Instance.Play2DSound(sound);
    }

    private void Wait(float dt)
    {
        if (Scene.localPlayer is not { } player) return;
        var own = PlayerID == 0 || PlayerID == player.code;
        if (own)
        {
            m_aotuPickUpTime += dt;
            if (IsClient || ComesByItself(player))
            {
                if (m_aotuPickUpTime < AutoPickUpTime) return;
                // Starting again from 0 repeats the request after another full wait if the item is
                // still here.
                m_aotuPickUpTime = 0;
                if (IsClient) Selected(player);
                else NetSender.Instance.SendRequestGetDropItem(m_code);
                return;
            }
        }
        var here = player.GetDistance2d(position) <= Reach;
        // Without a guard the comparison is false, so only the player's distance counts.
        if (!here && !(player.Guard?.GetDistance2d(position) <= Reach))
        {
            m_pickTime = 0;
            return;
        }
        m_pickTime += dt;
        // The stay must be unbroken, as leaving resets the time: 0.5 seconds for the player, or
        // 0.2 if only the guard is near.
        if (m_pickTime < (here ? PlayerStands : GuardStands) || IsDead()) return;
        m_pickTime = 0;
        if (!own)
        {
            if (here) LuaConfigManager.Instance.ShowPopupText(LuaCallCS.String0("ZZJDNewDesc03"));
        }
        else if (Scene.isLocalMode) Selected(player);
        else NetSender.Instance.SendRequestGetDropItem(m_code);
    }

    // On some maps every item flies to the player; elsewhere a guard fetches the gold.
    private bool ComesByItself(LocalPlayer player) => !Scene.IsPvPGuide
        && BackmapNewData.Get((int)Scene.currentMapAI) is { } map && (map.AUTOGET == 1 || map.AUTOGET == 0 && IsGold && player.HasGuard);

    /// <summary>Flies to whoever has picked it up.</summary>
    public void Selected(Character target)
    {
        ClearEffects();
        SetFlag(ECharacterFlag.WillDead, true);
        // Update flies the item only if there is an owner, so Fit without one would leave it
        // hanging.
        m_owner = target;
        TakeOff(position, DropState.Fit);
    }

    private void FlyTo(Character owner, float dt)
    {
        var goal = owner.position + Vector3.Up;
        var way = (goal - m_flight).Normalized;
        var next = m_flight + way * (dt * PickUpSpeed);
        var left = goal - next;
        // A step longer than the way left passes the goal, and the rest then points backwards. The
        // negative product counts as arrival; otherwise a fast item could swing around its owner.
        if (left.Length > owner.CollideRadius && Vector3.Dot(left, way) >= 0)
        {
            MoveFlight(next);
            return;
        }
        if (owner.IsLocalPlayer() && Row != null)
        {
            DropManager.Instance.ShowItemText((uint)dataId, m_num, Quality);
            PlaySound("Collect");
        }
        if (Scene.IsGuideScene) PutOn(owner);
        if (Scene.IsPvPGuide) VanishInGuide();
        else Vanish();
    }

    private void Vanish()
    {
        // Update has no case for Destroy, so the item does nothing more until the scene removes
        // it.
        m_state = DropState.Destroy;
        Scene.PostRemove(m_code);
    }

    public override void OnSelect(bool set)
    {
        // Only walks there; Wait does the picking up once the player has stood near enough.
        if (!IsClient) Scene.localPlayer?.SetMoveTarget(position2d, null);
    }

    public override void Dead() => SetFlag(ECharacterFlag.DeadFinish, true);

    private void ClearEffects()
    {
        // m_vfxModel also tells whether DropFinish got as far as the label, so this test must come
        // before the handle is cleared.
        if (m_vfxModel != 0 && HasLabel) HUDSys.RemoveHUDItem(transform);
        Remove(ref m_vfxModel);
        Remove(ref m_vfxCharacter);
        Remove(ref m_vfxFit);
    }

    private static void Remove(ref uint effect)
    {
        if (effect != 0) VFXManager.Instance.Remove(effect);
        // A cleared handle lets ClearEffects run repeatedly, as it does on landing, on pick-up and
        // at the end.
        effect = 0;
    }

    public override void Uninitialize()
    {
        ClearEffects();
        m_owner = null;
        Reset(CharacterUtils.EntityInfo.Placeholder);
        // Comes last, since the scene may reuse the object from here on.
        Scene.PushDropItem(this);
    }
}
