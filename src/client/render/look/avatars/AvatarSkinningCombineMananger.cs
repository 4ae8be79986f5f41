/*
 * Turns a controller's skeleton and pieces into a body, either step by step from a queue or at
 * once through CombineObject. PostCombineObject queues a controller, and each
 * UpdateAvatarSkinningCombine call moves the first one on by a step, until Finish hands the body
 * to its owner. The current step, the unfinished body and its pieces are single fields that belong
 * to that first controller, so they must be reset when it leaves the queue early. Finished bodies
 * are remembered with their pieces, which are freed when the body is unloaded.
 */
using Common;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// Builds a player's body from a skeleton and the equipment. Queued players are built one after another, one step per frame,
/// so that a crowd arriving together doesn't cause a stutter.
/// </summary>
public sealed class AvatarSkinningCombineMananger : Singleton<AvatarSkinningCombineMananger>
{
    public enum AvatarCombineStep
    {
        AvatarCombineCheck = 0, AvatarCombineInitSkeletonBones = 1, AvatarCombineLoadUnitModelDatas = 2, AvatarCombineWaitModelDataLoaded = 3,
        AvatarCombineMeshCombine = 4,
        AvatarCombineFinish = 5,
    }

    private readonly List<AvatarController> m_avatarControllerInfos = new(30);
    /// <summary>
    /// Owns the pieces of finished bodies, keyed by the body's root. Those of an unfinished body
    /// are in m_bufferUnitInfosToMerge instead.
    /// </summary>
    private readonly Dictionary<Transform, List<AvatarUnitInfo>> m_dicCombineObjectInfo = [];
    private AvatarCombineStep m_avatarCombineStep;
    private GameObject? m_combineObj;
    private Transform[] m_curSkeletonBones = [];
    private List<AvatarUnitInfo> m_bufferUnitInfosToMerge = [];

    public override void Initialize() => GameSig.Scene.slot_UnloadGameAsset += UnloadAvatarCombineObj;

    public override void Uninitialize() => GameSig.Scene.slot_UnloadGameAsset -= UnloadAvatarCombineObj;

    private AvatarController? m_curAvatarController => m_avatarControllerInfos.Count > 0 ? m_avatarControllerInfos[0] : null;

    /// <summary>Nothing to do: the bodies are released with their characters.</summary>
    public void Release() { }

    /// <summary>Queues a player. If its body is already being built, that starts again.</summary>
    public void PostCombineObject(AvatarController controller)
    {
        if (!m_avatarControllerInfos.Contains(controller)) m_avatarControllerInfos.Add(controller);
        else ResetCombineObj();
    }

    public void StopAvatarCombine(AvatarController? controller)
    {
        if (controller == null) return;
        // Has to come before the removal: afterwards another controller would be first, and it
        // would go on with this one's step and half-built body.
        if (m_curAvatarController == controller) ResetCombineObj();
        m_avatarControllerInfos.Remove(controller);
    }

    private void ResetCombineObj()
    {
        m_avatarCombineStep = AvatarCombineStep.AvatarCombineCheck;
        // The pieces are freed before the skeleton, since after Combine they are its children and
        // use its bones.
        Free(m_bufferUnitInfosToMerge);
        m_bufferUnitInfosToMerge = [];
        if (m_combineObj != null) GameAssetsLoader.Release(m_combineObj.Transform);
        m_combineObj = null;
    }

    public void UpdateAvatarSkinningCombine()
    {
        if (m_curAvatarController is not { } controller) return;
        try
        {
            Step(controller);
        }
        catch (Exception failure)
        {
            ULogFile.sharedInstance.LogErrorEx(LogFile.Exception,
                $"AvatarCombine Errer - CombineStep：{m_avatarCombineStep}  StackTrace：{failure}");
            // Finish takes the controller off the queue before it calls the owner, so a failure in
            // that callback doesn't report a missing body for one that was handed over.
            if (m_curAvatarController == controller) GiveUp(controller);
        }
    }

    // The player changes nothing else of its look while it waits for its body.
    private void GiveUp(AvatarController controller)
    {
        StopAvatarCombine(controller);
        // An empty holder tells the owner that the build ended without a body.
        controller.Owner?.BodyModelAsyncCall(default);
    }

    /// <summary>
    /// Does one step per call. A successful build takes five calls: check, skeleton, pieces,
    /// combine, finish.
    /// </summary>
    private void Step(AvatarController controller)
    {
        switch (m_avatarCombineStep)
        {
            case AvatarCombineStep.AvatarCombineCheck:
                m_avatarCombineStep = AvatarCombineStep.AvatarCombineInitSkeletonBones;
                break;
            case AvatarCombineStep.AvatarCombineInitSkeletonBones:
                m_combineObj = LoadSkeletonModel(controller.SkeletonPath);
                if (m_combineObj == null) GiveUp(controller);
                else (m_curSkeletonBones, m_avatarCombineStep) = (BonesOf(m_combineObj), AvatarCombineStep.AvatarCombineLoadUnitModelDatas);
                break;
            case AvatarCombineStep.AvatarCombineLoadUnitModelDatas:
                m_bufferUnitInfosToMerge = LoadUnits(controller);
                // A skeleton without a single loaded piece isn't handed over; GiveUp releases it
                // through StopAvatarCombine.
                if (m_bufferUnitInfosToMerge.Count == 0) GiveUp(controller);
                else m_avatarCombineStep = AvatarCombineStep.AvatarCombineMeshCombine;
                break;
            case AvatarCombineStep.AvatarCombineMeshCombine:
                Combine(m_combineObj!.Transform, m_curSkeletonBones, m_bufferUnitInfosToMerge);
                m_avatarCombineStep = AvatarCombineStep.AvatarCombineFinish;
                break;
            case AvatarCombineStep.AvatarCombineFinish:
                Finish(controller);
                break;
        }
    }

    private void Finish(AvatarController controller)
    {
        // The fields are emptied first, so that a reset during or after the callback can't release
        // the finished body. The list is replaced and not cleared, because Remember keeps it.
        var (body, units) = (m_combineObj!, m_bufferUnitInfosToMerge);
        (m_combineObj, m_bufferUnitInfosToMerge) = (null, []);
        m_avatarCombineStep = AvatarCombineStep.AvatarCombineCheck;
        m_avatarControllerInfos.Remove(controller);
        // If a piece was changed while the body was being built, it has to be built again.
        controller.AvatarMeshCombined = !controller.UnitDirty;
        // Comes before the callback, so that the owner can already ask for the renderers there.
        Remember(body.Transform, units);
        controller.Owner?.BodyModelAsyncCall(
            new() { go = body, prefabPath = controller.SkeletonPath, lod = ModelLODLevel.Default, userLod = ModelLODLevel.Default });
    }

    /// <summary>Builds the whole body immediately. Null when there is no skeleton.</summary>
    public GameObject? CombineObject(AvatarController? controller)
    {
        if (controller == null || LoadSkeletonModel(controller.SkeletonPath) is not { } body) return null;
        var units = LoadUnits(controller);
        Combine(body.Transform, BonesOf(body), units);
        // Unlike the queued build, this one returns the bare skeleton when no piece could be
        // loaded.
        if (units.Count > 0) Remember(body.Transform, units);
        return body;
    }

    private static GameObject? LoadSkeletonModel(string path)
    {
        GameAssetsLoader.PreLoadGameAssets(path, false, int.MaxValue);
        var body = GameAssetsLoader.LoadModelFromFile(path).go;
        return body != null ? body : null;
    }

    private static GameObject? LoadModel(string modelName) => GameAssetsLoader.LoadModelFromFile("Prefabs/" + modelName).go.OrNull();

    private static List<AvatarUnitInfo> LoadUnits(AvatarController controller)
    {
        // Cleared before the pieces are read. A change during the later steps sets it again, and
        // Finish then sees that the body is out of date.
        controller.UnitDirty = false;
        var units = new List<AvatarUnitInfo>();
        foreach (var unit in controller.avatarUnitModelInfos)
        {
            if (unit is not { modelFileName.Length: > 0 }) continue;
            var model = LoadModel(unit.modelFileName);
            // Pieces without a model get no entry in the list, so its positions aren't slot
            // numbers: if slots 0, 2 and 5 are worn and 2 has no model, entries 0 and 1 belong to
            // slots 0 and 5.
            unit.IsOnBody = model is not null;
            if (model is not null) units.Add(new(model, unit.modelFileName));
        }
        return units;
    }

    /// <summary>
    /// Uses the list prepared by the collector, and searches the hierarchy only if there is no
    /// collector or its list is empty.
    /// </summary>
    private static Transform[] BonesOf(GameObject skeleton) =>
        skeleton.Get<AvatarBonesCollector>().OrNull()?.SkinBones is { Length: > 0 } listed ? listed : [.. skeleton.GetAllInChildren<Transform>(true)];

    /// <summary>
    /// No meshes are merged: each piece stays a model of its own, hung on the body and moved by the
    /// skeleton's bones of the same name. A piece without bones is logged but stays attached.
    /// </summary>
    private static void Combine(Transform body, Transform[] skeleton, List<AvatarUnitInfo> units)
    {
        foreach (var unit in units)
        {
            // "Avatar bones not found, the model will look wrong!"
            if (!unit.Follow(body, skeleton)) Log.Error("注意，Avatar骨骼未获取到，会出现显示问题！！！！！" + unit.obj.Name);
            KivoUtils.SetLayer(unit.obj.Transform, body.GameObject.Layer, recursive: true);
        }
    }

    private void Remember(Transform body, List<AvatarUnitInfo> units)
    {
        // Overwriting the entry would lose the list of the old pieces, so they are freed first.
        if (m_dicCombineObjectInfo.TryGetValue(body, out var old)) Free(old);
        m_dicCombineObjectInfo[body] = units;
    }

    /// <summary>The renderers of a body in the order of its pieces; null for any other object.</summary>
    public Renderer?[]? GetCombinedObjRenders(Transform? body) =>
        body != null && m_dicCombineObjectInfo.TryGetValue(body, out var units) ? [.. units.Select(unit => unit.render)] : null;

    private void UnloadAvatarCombineObj(Transform body)
    {
        // Also called for objects that aren't bodies; they have no entry and are ignored.
        if (m_dicCombineObjectInfo.Remove(body, out var units)) Free(units);
    }

    private static void Free(List<AvatarUnitInfo> units)
    {
        foreach (var unit in units)
        {
            if (unit.obj == null) continue;
            // Comes before the release, so that the model goes back with its own bones and not
            // those of this body.
            unit.Reset();
            GameAssetsLoader.Release(unit.obj.Transform);
        }
    }
}
