using Network;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>What collection points for one player and for several have in common.</summary>
public abstract class CollectionPoint : PlacedObject
{
    /// <summary>The arrow that shows new players what to open.</summary>
    protected const string ArrowVFXPath = "Scenes/Fx_scene_caiji_2";
    // How long automatic battle is suspended after the player starts collecting.
    private const float HandSeconds = 3;

    protected uint m_handEffect;
    private uint m_idleEffect;
    // Counts the requests for the idle effect, so that one which was overtaken plays nothing.
    private int _idleRound;
    private float m_errorTime;
    private CollectionData? m_collectionData;

    public CollectionData? CollectionCfg => m_collectionData;

    /// <summary>The server has just refused; wait before asking again.</summary>
    protected bool IsRefused => m_errorTime > 0;

    /// <summary>How many levels below the model's root to search for materials.</summary>
    protected abstract int MaterialDepth { get; }

    public override int GetCharacterType() => (int)CharacterType.Collection;

    protected override float GetBodyScale() => CollectionCfg is { } row ? row.Scale / TableScale : DefaultBodyScaleValue;

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        m_collectionData = CollectionData.Get(baseInfo.m_dataId);
        return base.InitializeCustom(baseInfo);
    }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        if (CollectionCfg is { } row) Name = LuaCallCS.String0(row.Namestring);
        // A collection point has no birth animation.
        _life.IsCreate = false;
        SetBaseProp(CharacterBaseAttribute.Career, (uint)baseInfo.m_dataId);
        SetBattleHP(1, HPUpdateType.Normal);
    }

    public override void LoadMaterial(EquipmentType type, int currentVisualType)
    {
        if (WornModel(type) is not { } model) return;
        UnloadMaterials(type);
        _life.ModelLod = SceneModelL0D.LOD1;
        if (TakeController(type, EquipUtils.GetSkinMeshRenders(model, MaterialDepth)) is not { } render) return;
        render.SetMaterial(null, VisualMaterialConfig.Default, RenderQuequeConfig.Collection, false);
        ActiveMaterials(type, currentVisualType, true);
    }

    public override void Update(float dt)
    {
        m_errorTime = Math.Max(m_errorTime - dt, 0);
        base.Update(dt);
    }

    public void SetError() => m_errorTime = 1;

    /// <summary>The position at that distance from the point, on the player's side.</summary>
    protected Vector2 Towards(LocalPlayer player, float distance) => position2d + (player.position2d - position2d).Normalized * distance;

    /// <summary>Sends the player to a position, then continues if it got near enough and the point still exists.</summary>
    protected void Call(LocalPlayer player, Vector2 place, float nearEnough, Action<LocalPlayer> arrived) => player.SetMoveTarget(place, () =>
    {
        if (Vector2.Distance(player.position2d, place) <= nearEnough && !IsDead()) arrived(player);
    });

    protected void TurnToPoint(LocalPlayer player)
    {
        // It leaves the point where it is collecting now.
        player.CheckCollectionState();
        player.AI?.SetOperationTime(HandSeconds);
        player.LookAtPosition(position);
    }

    protected void AskServer(LocalPlayer player)
    {
        (player.AI as PlayerAI)?.DoWithout(this);
        NetSender.Instance.SendRequestCollectStart(code);
    }

    /// <returns>0 for an empty text.</returns>
    protected uint PlayEffect(string? text, bool bind)
    {
        if (string.IsNullOrEmpty(text) || VfxPlayer is not { } player) return 0;
        var (effect, anchor) = EffectAt(text, ignoreCase: true);
        return player.Play(effect, bind, anchor);
    }

    /// <summary>Plays the idle effect, which lasts, once it is loaded.</summary>
    protected void PlayIdleEffect()
    {
        if (CollectionCfg?.IdleEffect is not { Length: > 0 } text) return;
        var round = _idleRound;
        VFXManager.Instance.PreAsyncLoad(EffectAt(text, ignoreCase: true).Effect, withPathRoot: true, lifeTrimTimes: 0, () =>
        {
            if (round == _idleRound) m_idleEffect = PlayEffect(text, bind: true);
        });
    }

    protected void StopIdleEffect()
    {
        _idleRound++;
        StopEffect(ref m_idleEffect);
    }

    protected void StopEffect(ref uint id)
    {
        if (id != 0) VfxPlayer?.Stop(id);
        id = 0;
    }

    /// <summary>The level up to which a setting shows hints on this map; null where they are off.</summary>
    protected static int? HintLevel(string setting) =>
        globalSetupTextData.Get(setting)?.Param2?.Find(entry => entry is [var map, _, _] && map == Scene.mapId) is [_, 1, var level] ? level : null;

    protected static bool PlayerIsNewcomer => Scene.localPlayer?.Level <= HintLevel("Battlefield_Teach2");

    /// <summary>Ends the effects.</summary>
    protected virtual void Destroy()
    {
        StopIdleEffect();
        RemoveEffect(ref m_handEffect);
    }

    public override void Uninitialize()
    {
        if (Scene.localPlayer is { } player && player.CurCollectID == code) player.CheckCollectionState();
        Destroy();
        base.Uninitialize();
    }
}
