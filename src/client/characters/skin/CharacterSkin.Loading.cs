/*
 * Refreshes one equipment slot at a time: Reflush picks a loader by slot type, and the loader
 * resolves the model's path and stops if that model is in place or must be downloaded first.
 * Otherwise Request loads it, Take records it in the slot, and a callback puts it on the body. A
 * body merged from pieces comes in through TakeBody instead. The slot's asyncId tells whether a
 * result is still wanted: 0 or a newer id makes it stale. DoModelSwitch moves worn equipment to a
 * new body while Root is still the old one.
 */
using Common;
using Mirad;
using Mirad.Engine;
using ZuzOzidi;

namespace VeRazov;

// Loads what each slot shows. A result that a newer request has replaced returns to its pool.
public partial class CharacterSkin
{
    protected override bool Reflush(EquipInfo info)
    {
        if (!info.dirty) return true;
        // Cleared before loading, so that a mark set during the load isn't lost. A loader that
        // throws leaves the slot clean: the error is logged, and nothing is retried until the slot
        // is marked again.
        info.dirty = false;
        try
        {
            switch (info.type)
            {
                case EquipmentType.Clothing: LoadBodyModel(info); break;
                case EquipmentType.Weapon: LoadWeaponModel(info, SlotTool.Slot.weaponr); break;
                case EquipmentType.Offhand: LoadWeaponModel(info, SlotTool.Slot.weaponl); break;
                case EquipmentType.Wing: LoadWingModel(info); break;
                case EquipmentType.Mount: LoadMountModel(info); break;
            }
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
        }
        return true;
    }

    private void LoadBodyModel(EquipInfo info)
    {
        info.asyncId = 0;
        var avatar = Host?.UseAvatarController() == true ? Host.AvatarController : null;
        var path = avatar?.SkeletonPath ?? PathOf(info);
        if (path.Length == 0)
        {
            info.Reset(false);
            Host?.UnEquip(EquipmentType.Clothing);
            return;
        }
        var real = EquipUtils.GetModelRealPath(path, m_enablePlaceholder, m_userModelLOD, info.type);
        // An avatar whose mesh isn't combined yet skips Keeps even if the path is unchanged,
        // because it still has to be merged. In the other cases an unchanged path ends the method
        // here.
        if (avatar is not { AvatarMeshCombined: false } && Keeps(info, real) || WaitsForDownload(info, real)) return;
        // Keeps IsBusy true while the body is being merged. When a single model is loaded instead,
        // Request replaces this id with its own.
        info.asyncId = GenAsyncId();
        if (avatar != null && m_userModelLOD == ModelLODLevel.Default)
        {
            CombineBody(avatar);
            return;
        }
        AvatarSkinningCombineMananger.Instance.StopAvatarCombine(Host?.AvatarController);
        Request(info, real, model =>
        {
            info.slot = SlotTool.Slot.UnDefined;
            DoModelSwitch(info, model);
        });
    }

    private void CombineBody(AvatarController avatar)
    {
        var combiner = AvatarSkinningCombineMananger.Instance;
        // These hosts get their body within this call; for others the merge is only posted. The
        // immediate path also sets AvatarMeshCombined, which lets the next refresh stop at Keeps.
        if (Host!.GetCharacterType() == (int)CharacterType.GeneralPlayer
            || Host.HasFlag(ECharacterFlag.UseHighQualityModel | ECharacterFlag.UsePerformanceCheck))
        {
            Host.BodyModelAsyncCall(new() { go = combiner.CombineObject(avatar), prefabPath = avatar.SkeletonPath });
            avatar.AvatarMeshCombined = true;
        }
        else combiner.PostCombineObject(avatar);
    }

    /// <summary>Uses the body that was merged from several pieces; without one the slot is empty again.</summary>
    public void TakeBody(ResHolder body)
    {
        var info = Get(EquipmentType.Clothing)!;
        if (body.transform.OrNull() is not { } model || Root == null)
        {
            // Reset doesn't touch asyncId, so it is cleared separately; otherwise IsBusy would
            // stay true with nothing loading.
            info.Reset(false);
            info.asyncId = 0;
            GameAssetsLoader.Unload(body, false);
            return;
        }
        Take(info, model, body, () => DoModelSwitch(info, model));
    }

    private void LoadWeaponModel(EquipInfo info, SlotTool.Slot slot)
    {
        info.asyncId = 0;
        if (Host is not Player player || !EquipUtils.IsPlayerWeaponType(player, info.type)) return;
        var path = PathOf(info);
        if (path.Length == 0 || player.IsHideWeapon())
        {
            // Remembers the weapon, so that showing it again doesn't bring back the career's default one.
            var hidden = info.modelId;
            TakeOff(info);
            info.modelId = hidden;
            return;
        }
        var real = EquipUtils.GetModelRealPath(path, m_enablePlaceholder, m_userModelLOD, info.type);
        if (Keeps(info, real) || WaitsForDownload(info, real)) return;
        player.UnEquip(info.type);
        Request(info, real, _ => Attach(info, slot));
    }

    private void LoadWingModel(EquipInfo info)
    {
        info.asyncId = 0;
        if (Host is not { } host) return;
        // The host's wing id replaces the one requested for the slot. An id below 1, such as 0,
        // gives an empty path, and the wings are taken off.
        info.modelId = EquipUtils.GetWingModelId(host);
        var path = info.modelId >= 1 ? PathOf(info) : "";
        if (path.Length == 0 || !host.ShowsOwnBody || !GameSceneManager.Instance.IsDisplay(GameSceneManager.DisplayFlagWing))
        {
            TakeOff(info);
            return;
        }
        var real = EquipUtils.GetModelRealPath(path, m_enablePlaceholder, m_userModelLOD, info.type);
        if (Keeps(info, real) || WaitsForDownload(info, real)) return;
        host.UnEquip(EquipmentType.Wing);
        if (!host.HasFlag(ECharacterFlag.UseHighQualityModel))
        {
            Request(info, real, _ => Attach(info, SlotTool.Slot.wing));
            return;
        }
        // Loaded synchronously, because a close-up must not start without the wings.
        var wings = EquipUtils.LoadModelSync(real, m_enablePlaceholder, m_userModelLOD, info.type);
        if (wings.transform.OrNull() is not { } model) return;
        Take(info, model, wings, () => Attach(info, SlotTool.Slot.wing));
    }

    private void LoadMountModel(EquipInfo info)
    {
        info.asyncId = 0;
        if (Host is not { } host) return;
        info.modelId = EquipUtils.GetMountModelId(host);
        var path = info.modelId >= 1 ? PathOf(info) : "";
        if (path.Length == 0)
        {
            host.UnMount();
            TakeOff(info);
            return;
        }
        var real = EquipUtils.GetModelRealPath(path, m_enablePlaceholder, m_userModelLOD, info.type);
        if (Keeps(info, real) || WaitsForDownload(info, real)) return;
        // Remembered before the request, because Take has already put the new mount into
        // info.equip when the callback runs. The old mount stays until then, so the rider keeps it
        // during the load.
        var old = info.equip;
        Request(info, real, _ =>
        {
            // Detaches the rider before the old mount returns to its pool.
            if (old != null && Root!.IsChildOf(old)) KivoUtils.SwitchParent(old, Root);
            host.UnloadMaterials(EquipmentType.Mount);
            host.StopSlotVfxs(EquipmentType.Mount);
            GameAssetsLoader.Release(old);
            info.slot = SlotTool.Slot.origin;
            m_plugin?.OnEquipVisualChanged(info);
        });
    }

    private string PathOf(EquipInfo info)
    {
        var name = info.model.Length > 0 ? info.model : EquipUtils.GetModelPathFromData(Host, info.type, info.modelId);
        return name.Length == 0 ? "" : EquipUtils.GetResourcePath(name, info.type, Host);
    }

    /// <summary>Is that model already in place? Then only the plugin is notified.</summary>
    private bool Keeps(EquipInfo info, string path)
    {
        if (info.equip == null || info.res != path) return false;
        // MakeDirty sets lod to None, so the level is written back; the path just compared was
        // resolved for the user's level.
        info.lod = m_userModelLOD;
        info.dirty = false;
        if (HasPlace(info.equip)) m_plugin?.OnEquipVisualChanged(info);
        return true;
    }

    /// <summary>False for a model that the body has no slot for.</summary>
    private static bool HasPlace(Transform model) => model.Parent != GameAssetsLoader.ModelPool.group;

    private void TakeOff(EquipInfo info)
    {
        // Comes before Reset(false), which only drops the reference to the model without releasing
        // it. Reset also sets modelId to -1, so a caller that still needs the id saves it first.
        Host?.UnEquip(info.type);
        info.Reset(false);
    }

    private void Request(EquipInfo info, string path, Action<Transform> arrived)
    {
        // Stored before the load starts, so that even an immediate callback finds it. If this is
        // request 7 and request 8 follows, the result of 7 finds 8 in the slot and is unloaded.
        var id = info.asyncId = GenAsyncId();
        EquipUtils.LoadModelAsync(path, m_enablePlaceholder, m_userModelLOD, info.type, holder =>
        {
            if (id != info.asyncId || Root == null || holder.transform.OrNull() is not { } model)
            {
                // A stale result must leave the id alone, or the newer request's model would be
                // rejected too.
                if (id == info.asyncId) info.asyncId = 0;
                GameAssetsLoader.Unload(holder, false);
                return;
            }
            Take(info, model, holder, () => arrived(model));
        }, OnModelLoadedCall);
    }

    private static void OnModelLoadedCall(GameObject model, string prefabPath) => GameAssetsLoader.UpdateBundleRef(prefabPath, 1);

    private static void Take(EquipInfo info, Transform model, ResHolder holder, Action show)
    {
        // Kept because dirty is cleared before show runs. A slot marked during the load shows this
        // model for now and is marked again afterwards; a mark set by show itself survives the |=
        // as well.
        var isOutdated = info.dirty;
        info.equip = model;
        info.res = holder.prefabPath;
        info.lod = holder.lod;
        info.asyncId = 0;
        info.dirty = false;
        show();
        // Something else was requested while this model was loading.
        info.dirty |= isOutdated;
    }

    private void Attach(EquipInfo info, SlotTool.Slot slot)
    {
        // Only a model at the default level of detail is attached. At other levels, or if the body
        // has no such slot, it is put aside and the plugin isn't notified.
        info.slot = slot;
        if (info.lod == ModelLODLevel.Default && Root.OrNull() is { } body && EquipUtils.AddEquip(body, info.equip, slot, true))
            m_plugin?.OnEquipVisualChanged(info);
        else PutAside(info.equip!);
    }

    private static void PutAside(Transform model)
    {
        // HasPlace recognizes a model put aside by this parent. The slot still refers to it, so
        // DoModelSwitch can attach it to a later body without loading it again.
        model.SetParent(GameAssetsLoader.ModelPool.group);
        KivoUtils.SetLayer(model, LayerUtils.Hide, recursive: true);
    }

    /// <summary>Objects attached to the old body are moved to the new one first.</summary>
    public override bool DoModelSwitch(EquipInfo info, Transform newModel)
    {
        if (newModel == Root)
        {
            m_plugin?.OnEquipVisualChanged(info);
            return true;
        }
        if (Root.OrNull() is { } old) KivoUtils.SetLayer(newModel, old.GameObject.Layer, recursive: true);
        Host?.StopSlotVfxs(EquipmentType.Clothing);
        Move(EquipmentType.Weapon, SlotTool.Slot.weaponr);
        Move(EquipmentType.Offhand, SlotTool.Slot.weaponl);
        Move(EquipmentType.Wing, SlotTool.Slot.wing);
        SwitchSlotModel(newModel);
        return base.DoModelSwitch(info, newModel);

        void Move(EquipmentType type, SlotTool.Slot slot)
        {
            if (TryGet(type)?.equip is not { } worn) return;
            var (position, rotation, scale) = (worn.LocalPosition, worn.LocalRotation, worn.LocalScale);
            var hadPlace = HasPlace(worn);
            if (!EquipUtils.AddEquip(newModel, worn, slot, type != EquipmentType.Wing || !hadPlace))
            {
                // Otherwise the next user of the old body would wear it.
                PutAside(worn);
                return;
            }
            // A model that had been put aside is marked for refresh now that it has a place. Wings
            // already worn get back their whole local pose, in case AddEquip changed it. Weapons
            // get back only their rotation, and only if EquipmentGodWeaponId isn't 0.
            if (!hadPlace) Dirty(type);
            else if (type == EquipmentType.Wing) (worn.LocalPosition, worn.LocalRotation, worn.LocalScale) = (position, rotation, scale);
            else if (Host is { EquipmentGodWeaponId: not 0 }) worn.LocalRotation = rotation;
        }
    }

    /// <summary>Panels, cinematics and cars attach riders and wings to the body themselves; these must not go to the pool with the old one.</summary>
    private void SwitchSlotModel(Transform newModel)
    {
        if (Host is not { } host || !(host.IsPatternEntity() || host.IsCinematicObject() || host.IsConvoy())) return;
        MoveChildren(SlotTool.Slot.slot_zuoqi, reset: true);
        MoveChildren(SlotTool.Slot.wing, reset: false);

        void MoveChildren(SlotTool.Slot slot, bool reset)
        {
            if (Root.OrNull() is not { } old || SlotTool.FindSlotTransform(old, slot) is not { } from) return;
            if (SlotTool.FindSlotTransform(newModel, slot) is not { } to) return;
            // Counts down because each move shortens the list. With three children, 2, 1, 0
            // reaches them all; counting up, the second would slip to index 0 and be skipped.
            for (var i = from.ChildCount - 1; i >= 0; i--)
            {
                var child = from.Child(i);
                child.SetParent(to, false);
                if (reset) KivoUtils.Reset(child);
            }
        }
    }
}
