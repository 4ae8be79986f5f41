/*
 * Sets up, updates and retires an NPC, driven mostly by its table row. InitializeCustom prepares
 * the body and skin, applies the record through SyncNpcInfo, and adds following for rows of the
 * follower type. From then on Update runs either the following or the talk. EnterDialogAction and
 * OutDialogAction work as a pair around a dialogue, the first saving the rotation that the second
 * restores. Uninitialize discards the state in NpcLife and hands the object to the scene manager.
 */
using Common;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

/// <summary>An NPC: stands on the map, greets players who come near, and may follow the player for a task.</summary>
public partial class Npc : Character
{
    // Rows of this type follow for a task.
    private const int TaskFollower = 4;

    private sealed partial class NpcLife
    {
        public NpcData? Data;
        public uint ResId;
        /// <summary>Its direction before a dialogue.</summary>
        public Quaternion Rotation = Quaternion.Identity;
    }

    /// <summary>
    /// Holds what belongs to one use of this object. Uninitialize replaces it as a whole, so a
    /// field added to NpcLife needs no reset of its own.
    /// </summary>
    private NpcLife _npcLife = new();

    /// <summary>Null when the table has no such NPC.</summary>
    public NpcData? NpcData => _npcLife.Data ??= Mirad.NpcData.Get(dataId);

    /// <summary>Its id in the map's list of objects.</summary>
    public uint ResId { get => _npcLife.ResId; set => _npcLife.ResId = value; }

    public override bool IsNpc() => true;
    public override int GetCharacterType() => (int)CharacterType.NPC;
    public override bool EnableHudUpdate() => HasFlag(ECharacterFlag.HUDEnable);
    public override bool PlayBirthEffect() => true;
    public override bool HasSlotVFX(EquipmentType type) =>
        type == EquipmentType.Clothing && NpcData is { slotvfxmustshow: > 0 } || base.HasSlotVFX(type);
    public override string IdleClip => NpcData is { specialidle: { Length: > 0 } own } ? own : base.IdleClip;
    /// <summary>
    /// The row holds a percentage: 150 makes the body 1.5 times as large, and without a row the
    /// scale is 1.
    /// </summary>
    protected override float GetBodyScale() => NpcData is { } row ? row.multiple / 100f : 1;

    /// <summary>
    /// Any other kind of record gives no skin, which is why users of characterSkin have to check
    /// for null.
    /// </summary>
    protected override EntitySkin? LoadSkin(EntityInitInfo baseInfo) => baseInfo is CharacterUtils.NpcInitInfo ? LoadModelSkin(baseInfo) : null;

    public override bool SetupStateAutomat()
    {
        AddStates(new SA_NpcIdle(), new SA_Move());
        return true;
    }

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        m_bodyInfo = new BodyInfo(DefaultBodyCenter, DefaultBodyRadius, DefaultBodyHeight);
        if (characterSkin != null)
        {
            characterSkin.SetupComponents(ModelComponent.FastShadow | ModelComponent.VFXPlayer, true);
            characterSkin.UserModelLOD = ModelLODLevel.Hide;
        }
        if (baseInfo is CharacterUtils.NpcInitInfo record) SyncNpcInfo(record);
        if (NpcData is { type: TaskFollower })
        {
            InitFollow();
            EnsureController();
        }
        BodyScale = _life.FullScale = GetBodyScale();
        SetRender(true, -1);
        SetActive(true);
        return true;
    }

    /// <summary>
    /// Without props nothing is applied, not even the code or the talk setting. Talks becomes false
    /// only if one of the setting's lists begins with the current map's id: [[101], [205]] silences
    /// maps 101 and 205. A missing setting leaves it true.
    /// </summary>
    public void SyncNpcInfo(CharacterUtils.NpcInitInfo initInfo)
    {
        if (props == null) return;
        m_code = props.id = initInfo.m_id;
        SetBaseProp(CharacterBaseAttribute.ID, initInfo.m_id);
        SetBaseProp(CharacterBaseAttribute.Career, (uint)initInfo.m_dataId);
        SetBaseProp(CharacterBaseAttribute.Quality, (uint)initInfo.m_quality);
        NetCmdUtils.InitStartPose(this, initInfo.m_x, initInfo.m_z);
        // On some maps nobody chats.
        _npcLife.Talks = globalSetupTextData.Get("NpcCommonTalkNoCDMapAI")?.Param2?
            .Exists(map => map.Count > 0 && map[0] == GameSceneManager.Instance.mapId) != true;
    }

    public override void Update(float elapsedTime)
    {
        if (!HasFlag(ECharacterFlag.Active)) return;
        UpdateQueueAnimation();
        base.Update(elapsedTime);
        // A following NPC doesn't greet, and its level of detail isn't updated by distance either,
        // because UpdateTalk does both.
        if (IsFollowing) UpdateFollow();
        else UpdateTalk();
    }

    public override void OnBasePropertyChanged(CharacterBaseAttribute type)
    {
        // For an NPC, Career carries the id of its row, so a change means another look and the
        // three visible slots are equipped anew.
        if (type != CharacterBaseAttribute.Career || characterSkin is not { } skin) return;
        skin.EquipWithType(EquipmentType.Clothing, -1);
        skin.EquipWithType(EquipmentType.Offhand, -1);
        skin.EquipWithType(EquipmentType.Weapon, -1);
    }

    public override void OnEquipVisualChanged(EntitySkin.EquipInfo info)
    {
        base.OnEquipVisualChanged(info);
        // The HUD goes with the visible model: UpdateTalk hides the model of a distant NPC, and an
        // NPC that isn't rendered has no HUD either.
        if (UserModelLOD == ModelLODLevel.Default && HasFlag(ECharacterFlag.Render)) HUDManager.Instance.AddHUD(this);
        else HUDManager.Instance.RemoveHUD(this);
        if (NpcData is { } row)
        {
            // A follower moves about, so its shadow can't be treated as static.
            if (characterSkin?.ShadowSimple is { } shadow) shadow.IsStatic = row.type != TaskFollower;
            PositionOffset = row.modelOffset;
            RayCastToGround(position);
        }
        SetAnimationCullingType(CullingType.OnlyWhenSeen);
    }

    /// <summary>Faces the player for a dialogue, with the gestures from its row.</summary>
    public void EnterDialogAction()
    {
        var root = transform;
        if (root == null) return;
        // Saved before the check for clips, because OutDialogAction restores the rotation even
        // when the row has none.
        _npcLife.Rotation = root.Rotation;
        if (NpcData is not { facing_animation.Length: > 0 } row) return;
        if (GameSceneManager.Instance.localPlayer is { } player) LookAtPosition(player.position);
        var clips = row.facing_animation.Split('|');
        for (var i = 0; i < clips.Length; i++)
        {
            // A count that is missing or 0 loops its clip and ends the list. With "bow|talk|nod"
            // and counts [2, 0], bow plays twice, talk loops, and nod is never queued.
            var times = i < row.animation_times?.Count ? row.animation_times[i] : 0;
            if (times == 0)
            {
                PlayQueueAnimation(clips[i], WrapMode.Loop);
                return;
            }
            for (; times > 0; times--) PlayQueueAnimation(clips[i], WrapMode.Once);
        }
    }

    public void OutDialogAction()
    {
        var root = transform;
        if (root != null) root.Rotation = _npcLife.Rotation;
        if (NpcData is not { facing_animation.Length: > 0 }) return;
        // The queue may end in a looping clip, so it has to be emptied before the idle animation
        // can take over.
        DeleteAllQueueAnimation();
        RefreshMoveAndIdle(true);
    }

    public override void Uninitialize()
    {
        // The pause after its talk ends with it.
        m_currentDeltaTime = 0;
        Reset(CharacterUtils.EntityInfo.Placeholder);
        _npcLife = new();
        // Comes last, so that the object is handed over without the old row, rotation or talk
        // state.
        GameSceneManager.Instance.PushNpc(this);
    }
}
