/*
 * Switches the player's body between its own and the shape named by TransformID.
 * UpdateTransformBody picks TakeShape or TakeOwnShape, which order the new model and set scale,
 * camera and Shape at once. SyncTransformRelateInfo is the second step and has to run after the
 * model has arrived, because it seats the rider, plays slot effects and measures height on the new
 * body. The two steps communicate through _playerLife: Shape holds the worn look, Rider the
 * character on its back, and IsNewShape makes the entry state start once per change.
 */
using Common;
using Mirad;
using Mirad.Engine;
using Network;
using ZuzOzidi;

namespace VeRazov;

// The shapes into which a player can change, and their riders.
public partial class Player
{
    private sealed partial class PlayerLife
    {
        /// <summary>
        /// Null in the player's own body, and also when TransformID has no row in the table.
        /// </summary>
        public CTransformInfo? Shape;
        /// <summary>The character riding on the transformed player.</summary>
        public Character? Rider;
        /// <summary>Its body is still to appear.</summary>
        public bool IsNewShape;
    }

    // The rider of the shape is a copy of the player itself.
    private const int RiderIsPlayer = 1;

    /// <summary>The player's look in another shape.</summary>
    public sealed class CTransformInfo
    {
        /// <summary>
        /// Each maps an action name of the player to the one used in the shape or on its back; null
        /// means that nothing is replaced.
        /// </summary>
        public Dictionary<string, string>? dicAnimations, dicSlotAnimation;
        /// <summary>
        /// 0 means no rider, RiderIsPlayer a copy of the player, and any other number is the data
        /// id of the character to load.
        /// </summary>
        public int slotModelDataID;
        public float posOffset;
        public string groundVFX = "";
        /// <summary>
        /// TakeShape compares this with the current row to see whether a cached entry still holds.
        /// </summary>
        public TransformModelData? data;

        /// <summary>
        /// A slot type of -1 becomes 0, so SyncTransformRelateInfo creates no rider, and the
        /// rider's clip names stay null as well.
        /// </summary>
        internal static CTransformInfo Of(TransformModelData row) => new()
        {
            data = row,
            posOffset = row.ModelOffset,
            groundVFX = row.GroundVFX ?? "",
            dicAnimations = Pairs(row.BeforeAction, row.AfterAction),
            slotModelDataID = Math.Max(row.SlotType, 0),
            dicSlotAnimation = row.SlotType > 0 ? Pairs(row.SlotActionDragon, row.SlotActionPlayer) : null,
        };

        // Combines two lists of names into a dictionary; null when their lengths differ.
        private static Dictionary<string, string>? Pairs(string? from, string? to)
        {
            // An empty column counts as no list; splitting it would give one empty name instead.
            if (string.IsNullOrEmpty(from) || string.IsNullOrEmpty(to)) return null;
            string[] keys = from.Split('|'), values = to.Split('|');
            if (keys.Length != values.Length) return null;
            var pairs = new Dictionary<string, string>(keys.Length);
            // The indexer lets a repeated key overwrite the earlier one where Add would throw:
            // "a|b|a" with "x|y|z" gives a=z and b=y.
            for (var i = 0; i < keys.Length; i++) pairs[keys[i]] = values[i];
            return pairs;
        }
    }

    /// <summary>
    /// Keyed by TransformID and static, so players in the same shape share one object; nothing that
    /// belongs to a single player may be stored in it.
    /// </summary>
    private static readonly Dictionary<uint, CTransformInfo> m_dicCachedTransformInfo = [];
    public static Dictionary<uint, CTransformInfo> DicCachedTransformInfo => m_dicCachedTransformInfo;

    public CTransformInfo? TransformInfo => _playerLife.Shape;

    /// <summary>
    /// Both tests are needed: an unknown TransformID leaves Shape null, and a pattern entity keeps
    /// its Shape after TransformID has gone back to 0.
    /// </summary>
    public bool IsTransformDragonState() => TransformID != 0 && _playerLife.Shape != null;

    private void UnloadTranformInfo()
    {
        // Only this player's reference goes; the entry stays in the cache for the next change. The
        // rider isn't cached and has to be removed from the scene.
        _playerLife.Shape = null;
        RemoveRider();
    }

    private void RemoveRider()
    {
        // The scene removes the rider by its code. Clearing the field right after makes a second
        // call harmless.
        if (_playerLife.Rider != null) GameSceneManager.Instance.PostRemove(_playerLife.Rider.code);
        _playerLife.Rider = null;
    }

    /// <summary>Changes into the shape that the properties name, or back into the player's own.</summary>
    public override void UpdateTransformBody()
    {
        // The change is skipped, not queued: without camera control or skin, or while Gravestone
        // is set, somebody has to call this again later.
        if (CameraManager.Instance.cameraControl == null || characterSkin == null || Gravestone != 0) return;
        if (TransformID != 0) TakeShape();
        else TakeOwnShape();
        // Comes last, so that the skill buttons are built when Shape already has its new value.
        if (IsLocalPlayer()) BattleUIManager.Instance.InitSkill();
    }

    private void TakeShape()
    {
        // Going straight from one shape to another would otherwise leave the old rider in the
        // scene. It also leaves Shape null if the new id has no row.
        UnloadTranformInfo();
        if (TransformModelData.Get((int)TransformID) is { } row)
        {
            // The shape's model comes without separate weapon and wings.
            Dress(row.Model, NoEquipment, NoEquipment);
            SyncMountState(0);
            if (IsLocalPlayer()) NetSender.Instance.SendMountChangeStatus(false);
            SetBodyScale(ShapeSeconds, row.ModelScal, Holder.Shape);
            CheckCameraOffset();
            // TryGetValue writes directly into Shape and sets it to null on a miss; the || then
            // skips the second test, so null is never read. A hit made from another row object is
            // built again and replaces the cached one.
            if (!m_dicCachedTransformInfo.TryGetValue(TransformID, out _playerLife.Shape) || _playerLife.Shape.data != row)
                m_dicCachedTransformInfo[TransformID] = _playerLife.Shape = CTransformInfo.Of(row);
            // Read and cleared by SyncTransformRelateInfo, so that loading the same body again
            // doesn't repeat the entry state.
            _playerLife.IsNewShape = true;
            PlayShapeEffect(row.BornVFX);
        }
        // This and the star condition below apply even if the shape has no row.
        if (!IsPatternEntity()) FinishSkill();
        if (IsLocalPlayer()) BattleManager.Instance.UpdateStarCondition(EStarType.UseLocalID, TransformID);
    }

    private void TakeOwnShape()
    {
        // Without a worn shape this only dresses the player again, with no end effect. The effect
        // needs the row, so it has to be played before the unload.
        if (_playerLife.Shape?.data is { } row && !IsPatternEntity())
        {
            PlayShapeEffect(row.DeadEndVFX);
            UnloadTranformInfo();
        }
        // TransformID is 0 here, so these calls yield the costume or equipment models and not the
        // shape's.
        Dress(GetLogicBodyModelID(), GetLogicWeaponModelID(), WingId);
        // Uses the same holder as TakeShape, so the factor 1 takes the place of the shape's scale.
        SetBodyScale(ShapeSeconds, 1, Holder.Shape);
        if (IsLocalPlayer()) CameraManager.Instance.SetCameraControl(CameraControlModifyType.None, CameraSeconds);
        PositionOffset = 0;
        if (!IsPatternEntity()) StandOnGround();
    }

    private void PlayShapeEffect(string? path)
    {
        var root = transform;
        if (!string.IsNullOrEmpty(path) && root != null) VFXManager.Instance.Play(path, root);
    }

    /// <summary>The camera keeps a greater distance from a dragon.</summary>
    public void CheckCameraOffset()
    {
        // Leaving the shape isn't handled here; TakeOwnShape sets the camera back itself.
        if (TransformID != 0 && IsLocalPlayer())
            CameraManager.Instance.SetCameraControl(CameraControlModifyType.OnDragon, CameraSeconds);
    }

    // What belongs to the shape can only be set up once its body is loaded.
    private void SyncTransformRelateInfo()
    {
        // An ordinary body has no Shape, so its loading ends here without any change.
        if (_playerLife.Shape is not { data: { } row } info) return;
        if (info.slotModelDataID > 0)
        {
            // A rider whose transform is gone counts as missing: its remains are removed and a new
            // one is made. One that still stands is kept, and only a copy of the player has its
            // look refreshed. The cast there holds because such riders come from Clone.
            if (_playerLife.Rider?.transform.OrNull() == null)
            {
                RemoveRider();
                _playerLife.Rider = info.slotModelDataID == RiderIsPlayer ? Clone(true)
                    : GameSceneManager.Instance.LoadGeneralCharacter(new CharacterUtils.CharacterInfo { m_dataId = info.slotModelDataID });
            }
            else if (info.slotModelDataID == RiderIsPlayer) ((GeneralPlayer)_playerLife.Rider).LookLike(this);
            // Needed for a kept rider too, since the saddle belongs to the newly loaded body.
            Seat(_playerLife.Rider);
        }
        PlaySlotVFX(info.groundVFX, SlotTool.Slot.origin, EquipmentType.Clothing, UseHighQualitySlotVFX(), "");
        if (GameSceneManager.Instance.SceneVFXLod == SceneModelL0D.LOD1)
        {
            PlaySlotVFX(row.slot_handL01 ?? "", SlotTool.Slot.slot_handL01, EquipmentType.Clothing, false, "");
            PlaySlotVFX(row.slot_handR01 ?? "", SlotTool.Slot.slot_handR01, EquipmentType.Clothing, false, "");
            PlaySlotVFX(row.slot_abdomen01 ?? "", SlotTool.Slot.slot_abdomen01, EquipmentType.Clothing, false, "");
        }
        PositionOffset = info.posOffset;
        if (!IsPatternEntity()) StandOnGround();
        // Half of the rider sticks out above the shape: a shape 3 high with a rider of 1.8 counts
        // as 3.9.
        if (_playerLife.Rider != null) m_bodyInfo.height += _playerLife.Rider.BodyInfo.height / 2;
        // The new model isn't playing anything yet, so the current clip is started on it again, or
        // idle if there is none.
        if (animation?.animationState is { } state) PlayAnimation(state.Name, state.Wrap);
        else PlayAnimation("idle", WrapMode.Loop);
        if (_playerLife.IsNewShape) InitStateAutomat((uint)EntityState.Begin);
        _playerLife.IsNewShape = false;
    }

    private void Seat(Character? rider)
    {
        var root = transform;
        if (rider?.transform.OrNull() is not { } own || root == null) return;
        // Not every model has a saddle node; the rider then sits at the root. Parenting comes
        // before the reset, so that the reset applies relative to the seat.
        var seat = KivoUtils.SearchHierarchy(root, Saddle);
        own.SetParent(seat != null ? seat : root);
        KivoUtils.Reset(own);
        KivoUtils.SetLayer(own, root.GameObject.Layer, recursive: true);
    }

    /// <summary>A copy that looks like this player but does nothing by itself.</summary>
    /// <param name="toScene">The scene updates it; otherwise the caller has to.</param>
    public GeneralPlayer Clone(bool toScene)
    {
        var copy = new GeneralPlayer();
        // The record carries no equipment. LookLike adds it afterwards, because equipping does
        // nothing before skin and properties exist.
        copy.Initialize(new CharacterUtils.PlayerInitInfo
        {
            m_id = CharacterUtils.GenerateCode((int)GameSceneManager.GenerateId(), ObjectType.Player),
            m_dataId = dataId,
            m_quality = (int)QualityId,
            m_name = ModelName,
            m_enchantlevel = Enchantlevel, m_refineLevel = RefineLevel,
        });
        copy.SwitchModelLod(ModelLod);
        copy.LookLike(this);

        // Loads the real body at once: callers start a clip right away, and a placeholder has none.
        copy.ReflushAllSkin();
        if (toScene) GameSceneManager.Instance.entities?.Add(copy, true);
        return copy;
    }
}
