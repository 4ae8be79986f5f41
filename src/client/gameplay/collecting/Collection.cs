/*
 * Keeps a collection point from its creation to its disappearance. InitRelatedAttributes takes
 * over the record, and the effects follow once the model has arrived in OnEquipVisualChanged.
 * While somebody collects, UpdateStatus and CancelCollect hold or free the point through PlayerID
 * and State. A death with a killer counts as the opening: Dead calls FinishCollect, which plays
 * the opening, drops the reward and leaves the removal to a delayed Vanish.
 */
using System.Globalization;
using Common;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>A herb or a box, which one player at a time can open when standing next to it.</summary>
public sealed partial class Collection : CollectionPoint
{
    public const string HandVFXPath = ArrowVFXPath;
    private const float Fade = 0.2f, OpenSeconds = 1;
    private const int OpeningScore = 5;

    /// <summary>
    /// Handle of the opening effect, kept so that Destroy can stop it.
    /// </summary>
    private uint m_activeEffect;

    /// <summary>The player who is collecting; 0 for none.</summary>
    public ulong PlayerID { get; set; }
    public string PlayerName { get; set; } = "";
    /// <summary>
    /// Opening while PlayerID collects, Idle again after UpdateStatus(0) or CancelCollect, and
    /// Opened from FinishCollect on.
    /// </summary>
    public CollectionState State { get; set; }
    /// <summary>Exists only on this client.</summary>
    public bool IsClient { get; private set; }

    protected override int MaterialDepth => ModelDepth;

    public override bool IsCollection() => true;

    protected override float GetDropRadius() => CollectionCfg?.Col_Range ?? 1;

    // Loads the real model in a later frame, and the effects with it.
    protected override EntitySkin? LoadSkin(EntityInitInfo info)
    {
        // Without a collection record or a model path there is no skin.
        if (info is not CharacterUtils.CollectionInitInfo || info.GetResourcePath() is not { Length: > 0 } path)
            return null;
        var made = MakeSkinWithEffects(info, EquipUtils.LoadModelSync(path, true, ModelLODLevel.Hide, EquipmentType.Clothing));
        made?.DirtyAll(true);
        return made;
    }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        if (baseInfo is not CharacterUtils.CollectionInitInfo record) return;
        base.InitRelatedAttributes(record);
        UpdateAttributes(record);
        // Has to be set before LoadRewardData, which returns at once for a point that isn't local.
        IsClient = record.m_isClient;
        LoadRewardData();
    }

    public void UpdateAttributes(CharacterUtils.CollectionInitInfo initInfo)
    {
        State = (CollectionState)initInfo.m_stat;
        SetBaseProp(CharacterBaseAttribute.Career, (uint)initInfo.m_dataId);
        // The position must be set before StartDrop, because the flight ends where the point
        // stands at that moment.
        NetCmdUtils.InitStartPose(this, initInfo.m_x, initInfo.m_z);
        if (initInfo.m_monsterID != 0) StartDrop(initInfo.m_monsterID);
        ResetDirection(initInfo.m_rotw * Numbers.DegreesToRadians);
        (PlayerID, PlayerName) = (initInfo.m_playerID, initInfo.m_playerName ?? "");
    }

    private void LoadRewardData()
    {
        // Only local points fill their drops from the table. An entry needs an item and a count,
        // and further numbers are ignored: 101, 3, 7 adds 3 of item 101.
        if (!IsClient) return;
        foreach (var reward in CollectionCfg?.Reward ?? [])
            if (reward is [var item, var count, ..]) AddDrop(new DropObject((uint)item, count, DropType.IT_Item));
    }

    public override void OnEquipVisualChanged(EntitySkin.EquipInfo e)
    {
        base.OnEquipVisualChanged(e);
        // Clothing is the slot under which LoadSkin loads the model, so other slots don't restart
        // the effects.
        if (e.type == EquipmentType.Clothing) LoadIdleEffect();
    }

    private void LoadIdleEffect()
    {
        // Clears the running effects first, so a second model change doesn't leave an opening
        // effect behind.
        Destroy();
        LoadHandVFX();
        PlayIdleEffect();
    }

    private void LoadHandVFX()
    {
        // The old effect goes first, because this runs both when the model arrives and when a
        // flight ends. During the flight none is shown, as it would stay behind at the position
        // where it was played.
        RemoveEffect(ref m_handEffect);
        if (!IsFlying && CollectionCfg is { } row && (Scene.IsBattleFieldGuide || PlayerIsNewcomer))
            m_handEffect = PlayPointVFX(HandVFXPath, position.AddY(row.EffectHud), useHighQuality: true);
    }

    private void LoadActiveEffect()
    {
        // The idle effect makes room for the opening one, which Destroy stops later.
        StopIdleEffect();
        m_activeEffect = PlayEffect(CollectionCfg?.ActiveEffect, bind: false);
    }

    protected override void Destroy()
    {
        StopEffect(ref m_activeEffect);
        base.Destroy();
    }

    public override void Uninitialize()
    {
        // Closes the box again, because the model returns to its pool.
        PlayAnimation("idle", crossFadeTime: Fade);
        base.Uninitialize();
    }

    /// <param name="_playerID">The player who has started to collect; 0 when the point is free again.</param>
    public void UpdateStatus(ulong _playerID)
    {
        (PlayerID, State) = (_playerID, _playerID != 0 ? CollectionState.Opening : CollectionState.Idle);
        if (Scene.FindEntity(_playerID) is Character collector) PlayerName = collector.Name ?? "";
    }

    /// <summary>Frees the point, unless another player is collecting or it is already open.</summary>
    public void CancelCollect(ulong collector)
    {
        if (PlayerID == collector && State == CollectionState.Opening)
            (PlayerID, State, PlayerName) = (0, CollectionState.Idle, "");
    }

    /// <summary>Opens, drops its reward and disappears a second later.</summary>
    public void FinishCollect(ulong character)
    {
        OpenAnimation();
        OpenShake(character);
        LoadActiveEffect();
        Drop();
        // From now on GoCollection ignores the point, which remains visible until Vanish runs.
        State = CollectionState.Opened;
        KivoUtils.WaitDo(Vanish, OpenSeconds);
        Scene.ActiveDeadTrigger(this);
        BattleManager.Instance.FillBattleFieldRank(character, OpeningScore);
    }

    private void OpenAnimation() => PlayAnimation("open", crossFadeTime: Fade);

    private static void OpenShake(ulong opener)
    {
        // The camera shakes only if the local player or a friend opened the point.
        if (Scene.FindEntity(opener) is not Character who || !who.IsLocalPlayer() && !CombatUtils.IsFriend(Scene.localPlayer, who))
            return;
        // Expects at least four values separated by commas: type, seconds, power and curve. With
        // fewer there is no shake; more are ignored.
        if (GameConfigManager.Instance.OpenChestShakeParam.Split(',') is not [var type, var seconds, var power, var curve, ..])
            return;
        var shake = new HitShake((CameraShaker.Type)Number(type), Number(seconds), Number(power), (int)Number(curve));
        CameraManager.Instance.DoCameraShake(shake, null, 1, 1, 0);

        // The invariant culture reads 0.5 alike on systems that write decimals with a comma. Text
        // that is no number counts as 0.
        static float Number(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out var value) ? value : 0;
    }

    private void Vanish()
    {
        // The delay may outlast the point, so nothing happens if its code is 0 by then. It has to
        // be the base method: this class's own Dead would call FinishCollect and begin the opening
        // again.
        if (code != 0) base.Dead();
    }

    /// <summary>
    /// The last attacker is taken as the one who opened the point, for the shake and for the score.
    /// </summary>
    public override void Dead() => FinishCollect(_life.Attacker);

    /// <summary>Without a killer nobody opened it, so it simply disappears.</summary>
    public override void HandleDeadMsg(GS2U_Dead deadMsg)
    {
        if (deadMsg.m_killerCode != 0)
        {
            base.HandleDeadMsg(deadMsg);
            return;
        }
        Vanish();
    }
}
