/*
 * Shows a new piece on a second copy of the player's skeleton, scales that copy along a curve, and
 * then equips the item on the player. SetEquipBaseScaleEffect loads everything and starts, and
 * Update moves the copy along with the player until the curve ends. Release and Abandon both give
 * the loaded objects back, but only Release equips. Ending clears the player, so an instance
 * serves for one effect.
 */
using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>A piece of equipment grows into place on a player. The animation uses a separate skeleton; the piece is equipped at the end.</summary>
public sealed class AvatarModelEffect(Player player)
{
    private const int WeaponPart = 1, FirstStreamer = 1;

    private Player? m_player = player;
    private Transform? m_skeletonTransform;
    private AvatarUnitInfo? _piece;
    private Material? _ownMaterial, _loadedMaterial;
    private AnimationPlayer? m_animationPlayer;
    private Curve? m_effectCurve;
    private float m_effectTime;
    private int m_equipItemID = -1;
    private uint m_vfxID;
    private int _layer = -1;

    public bool IsReleased() => m_player == null;

    /// <summary>If there is no model the effect ends at once, and nothing is equipped.</summary>
    /// <param name="curve">The size of the piece over time.</param>
    public void SetEquipBaseScaleEffect(int itemID, string vfxPath, string slotName, Curve curve)
    {
        if (m_player?.AvatarController is not { } avatar || ModelOf(itemID) is not { } row || !Load(avatar, row))
        {
            // The item id is still -1 here, so Release equips nothing and only gives back what
            // Load managed to load.
            Release();
            return;
        }
        (m_equipItemID, m_effectCurve, m_effectTime) = (itemID, curve, 0);
        var skeleton = m_skeletonTransform!;
        _piece!.Follow(skeleton, [.. skeleton.GetAllInChildren<Transform>(true)]);
        Paint(row);
        PlayEffect(skeleton, vfxPath, slotName);
        m_animationPlayer = new();
        m_animationPlayer.Initialize(skeleton.GameObject.GetOrAdd<ClipPlayer>());
        // Starts at the time of the player's own animation, so that the copy moves in step with
        // the body; 0 if there is none.
        m_animationPlayer.PlayFrom(m_player.animation?.animationState, "idle", m_player.animation?.animationState?.Time ?? 0);
        // Sets position, layer and first size in this same frame. A curve of length 0 already ends
        // the effect here.
        Update(0);
    }

    /// <summary>
    /// Null for weapons, for items that aren't equipment or artifacts, and for unknown ids.
    /// </summary>
    private static ModelData? ModelOf(int itemID) =>
        ItemData.Get(itemID)?.ItemType is CItemType.Equipment or CItemType.Artifacts && EquipBaseData.Get(itemID) is { Part: not WeaponPart } piece
            ? ModelData.Get(piece.Model)
            : null;

    private bool Load(AvatarController avatar, ModelData row)
    {
        var name = EquipUtils.GetAvatarModelName(row, useHighModel: true);
        // Stored in the field before the checks, so that Abandon can release the skeleton even if
        // the piece's model is missing.
        m_skeletonTransform = GameAssetsLoader.LoadModelFromFile(avatar.SkeletonPath).transform;
        if (m_skeletonTransform == null || GameAssetsLoader.LoadModelFromFile("Prefabs/" + name).go.OrNull() is not { } model)
            return false;
        _piece = new(model, name);
        return true;
    }

    private void Paint(ModelData row)
    {
        // Without a renderer or a material the piece keeps its own look and the effect goes on.
        if (_piece!.render.OrNull() is not { } render || (_loadedMaterial = MaterialManager.Instance.Load(row.Materials)) == null)
            return;
        EquipUtils.LoadMaterialStreamerParams(_loadedMaterial, FirstStreamer);
        (_ownMaterial, render.SharedMaterial) = (render.SharedMaterial, _loadedMaterial);
    }

    private void PlayEffect(Transform skeleton, string path, string slotName)
    {
        if (path.Length == 0 || VFXManager.Instance.Load(path, withRootPath: false) is not { transform: { } place } effect)
            return;
        // If the skeleton has no such slot, the effect hangs on its root.
        place.SetParent(KivoUtils.SearchHierarchy(skeleton, slotName).OrNull() ?? skeleton);
        place.Reset();
        effect.Play(true, true);
        m_vfxID = effect.id;
    }

    public void Update(float dt)
    {
        // Also protects the uses of m_player below, since Abandon clears it together with the
        // curve.
        if (m_effectCurve == null || m_skeletonTransform == null) return;
        KivoUtils.CopyTransformRT(m_player!.transform, m_skeletonTransform);
        ShowWithPlayer(m_skeletonTransform);
        m_effectTime += dt;
        // With a curve of length 0.5 and steps of 0.2, the size is set at 0.2 and 0.4, and 0.6
        // releases.
        if (m_effectTime < m_effectCurve.Length) m_skeletonTransform.LocalScale = Vector3.One * m_effectCurve.Evaluate(m_effectTime);
        else Release();
    }

    private void ShowWithPlayer(Transform skeleton)
    {
        // The copy is hidden while the player is inactive. The layer is set only when it changes,
        // because that walks the whole hierarchy.
        var layer = m_player!.transform is { GameObject.ActiveInHierarchy: true } ? m_player.Layer : LayerUtils.Hide;
        if (layer != _layer) KivoUtils.SetLayer(skeleton, _layer = layer, recursive: true);
    }

    /// <summary>Ends the effect, and equips the piece.</summary>
    public void Release()
    {
        // Has to come before Abandon, which clears the player and the id. For the same reason a
        // second Release equips nothing.
        if (m_equipItemID >= 0) m_player?.EquipWithEquipment((uint)m_equipItemID);
        Abandon();
    }

    /// <summary>Ends the effect without equipping the piece, for a player who has left.</summary>
    public void Abandon()
    {
        // The model gets its own material back before the loaded one is freed; otherwise it would
        // be released still pointing to a freed material.
        if (_loadedMaterial != null && _piece?.render.OrNull() is { } render) render.SharedMaterial = _ownMaterial;
        MaterialManager.Instance.Free(ref _loadedMaterial);
        VFXManager.Instance.RemoveImmediate(m_vfxID);
        m_animationPlayer?.Reset();
        _piece?.Reset();
        GameAssetsLoader.Release(_piece?.obj.OrNull()?.Transform);
        GameAssetsLoader.Release(m_skeletonTransform);
        (m_player, m_skeletonTransform, _piece, m_animationPlayer, m_effectCurve) = (null, null, null, null, null);
        (m_equipItemID, m_vfxID) = (-1, VFXBase.InvalidId);
    }
}
