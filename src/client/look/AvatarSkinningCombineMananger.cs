/*
 * Builds player bodies by loading a skeleton, loading the worn pieces and pointing each piece's
 * mesh at the skeleton's bones. Posted controllers wait in a queue, and
 * UpdateAvatarSkinningCombine moves only the first of them one step further per call.
 * CombineObject runs the same loading and combining in one call, outside the queue. The step, the
 * skeleton and the loaded pieces are shared fields that belong to the head of the queue until
 * Finish hands them over or Restart gives them back. Finished pieces are then kept under their
 * body's transform until the unload signal names that body.
 */
using Common;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// Makes the body of a player out of a skeleton and the pieces that it wears. Posted players are made one after another, a step a frame,
/// so that a crowd that arrives together holds up nobody.
/// </summary>
public sealed class AvatarSkinningCombineMananger : Singleton<AvatarSkinningCombineMananger>
{
    public enum AvatarCombineStep
    {
        AvatarCombineCheck = 0, AvatarCombineInitSkeletonBones = 1, AvatarCombineLoadUnitModelDatas = 2, AvatarCombineMeshCombine = 4,
        AvatarCombineFinish = 5,
    }

    /// <summary>
    /// The first entry is the one being built, and the step fields describe it alone.
    /// </summary>
    private readonly List<AvatarController> m_avatarControllerInfos = new(30);
    /// <summary>
    /// Pieces of finished bodies, which are released when their body is unloaded or gets a new set.
    /// </summary>
    private readonly Dictionary<Transform, List<AvatarUnitInfo>> m_dicCombineObjectInfo = [];
    private AvatarCombineStep m_avatarCombineStep;
    private GameObject? m_combineObj;
    private List<AvatarUnitInfo> m_units = [];

    public override void Initialize() => GameSig.Scene.slot_UnloadGameAsset += UnloadAvatarCombineObj;

    public override void Uninitialize() => GameSig.Scene.slot_UnloadGameAsset -= UnloadAvatarCombineObj;

    /// <summary>Bodies go back with the characters that wear them.</summary>
    public void Release() { }

    /// <summary>Queues a player. Posted again, the body in the making is made anew.</summary>
    public void PostCombineObject(AvatarController controller)
    {
        if (!m_avatarControllerInfos.Contains(controller)) m_avatarControllerInfos.Add(controller);
        else Restart();
    }

    public void StopAvatarCombine(AvatarController? controller)
    {
        if (controller == null) return;
        // This has to come before the removal, because afterwards the head is another controller.
        // One that waits further back is only taken out, and the head's progress stays.
        if (m_avatarControllerInfos.Count > 0 && m_avatarControllerInfos[0] == controller) Restart();
        m_avatarControllerInfos.Remove(controller);
    }

    private void Restart()
    {
        m_avatarCombineStep = AvatarCombineStep.AvatarCombineCheck;
        // Only unfinished work is released here: Finish empties both fields before it hands a body
        // over.
        Free(m_units);
        m_units = [];
        if (m_combineObj != null) GameAssetsLoader.Release(m_combineObj.Transform);
        m_combineObj = null;
    }

    public void UpdateAvatarSkinningCombine()
    {
        if (m_avatarControllerInfos.Count == 0) return;
        var controller = m_avatarControllerInfos[0];
        try
        {
            Step(controller);
        }
        catch (Exception failure)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, failure);
            // Dropping the player that failed lets the next one start, where keeping it would
            // repeat the failing step at each call.
            StopAvatarCombine(controller);
        }
    }

    /// <summary>
    /// A body takes five calls: check, skeleton, pieces, combine, finish. Two players posted
    /// together are thus done after ten calls, the first of them after five.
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
                if (m_combineObj == null) StopAvatarCombine(controller);
                else m_avatarCombineStep = AvatarCombineStep.AvatarCombineLoadUnitModelDatas;
                break;
            case AvatarCombineStep.AvatarCombineLoadUnitModelDatas:
                m_units = LoadUnits(controller);
                // Without a single piece the player leaves the queue and the loaded skeleton is
                // released, so its owner gets no callback.
                if (m_units.Count == 0) StopAvatarCombine(controller);
                else m_avatarCombineStep = AvatarCombineStep.AvatarCombineMeshCombine;
                break;
            case AvatarCombineStep.AvatarCombineMeshCombine:
                Combine(m_combineObj!.Transform, m_units);
                m_avatarCombineStep = AvatarCombineStep.AvatarCombineFinish;
                break;
            case AvatarCombineStep.AvatarCombineFinish:
                Finish(controller);
                break;
        }
    }

    private void Finish(AvatarController controller)
    {
        // The fields, the step and the queue are cleared before the owner is called. A callback
        // that posts the same controller again therefore queues it afresh, and one that throws
        // cannot get the delivered body released.
        var (body, units) = (m_combineObj!, m_units);
        (m_combineObj, m_units) = (null, []);
        m_avatarCombineStep = AvatarCombineStep.AvatarCombineCheck;
        m_avatarControllerInfos.Remove(controller);
        controller.AvatarMeshCombined = true;
        Remember(body.Transform, units);
        controller.Owner?.BodyModelAsyncCall(
            new() { go = body, prefabPath = controller.SkeletonPath, lod = ModelLODLevel.Default, userLod = ModelLODLevel.Default });
    }

    /// <summary>Makes the whole body at once. Null when there is no skeleton.</summary>
    public GameObject? CombineObject(AvatarController? controller)
    {
        if (controller == null || LoadSkeletonModel(controller.SkeletonPath) is not { } body) return null;
        var units = LoadUnits(controller);
        Combine(body.Transform, units);
        // A body without pieces is still returned but not recorded, so GetCombinedObjRenders
        // answers null for it.
        if (units.Count > 0) Remember(body.Transform, units);
        return body;
    }

    private static GameObject? LoadSkeletonModel(string path)
    {
        GameAssetsLoader.PreLoadGameAssets(path, false, int.MaxValue);
        var body = GameAssetsLoader.LoadModelFromFile(path).go;
        // Whatever the type's own comparison counts as null becomes a plain null, since the
        // pattern in CombineObject tests only the reference.
        return body != null ? body : null;
    }

    private static List<AvatarUnitInfo> LoadUnits(AvatarController controller)
    {
        var units = new List<AvatarUnitInfo>();
        foreach (var unit in controller.avatarUnitModelInfos)
        {
            // Empty places and models that fail to load are left out, so an index in the result is
            // not a place on the body. With place 2 empty, the piece of place 3 lies at index 2.
            if (unit is not { modelFileName.Length: > 0 }) continue;
            var model = GameAssetsLoader.LoadModelFromFile("Prefabs/" + unit.modelFileName).go;
            if (model != null) units.Add(new(model, unit.modelFileName));
        }
        return units;
    }

    private static void Combine(Transform body, List<AvatarUnitInfo> units)
    {
        var collector = body.Get<AvatarBonesCollector>();
        // The collector's bones are preferred. The fallback list is copied before any piece is
        // hung on the body, so the pieces' own bones cannot be taken for the skeleton's.
        var skeleton = collector != null && collector.SkinBones.Length > 0
            ? collector.SkinBones
            : [.. body.GameObject.GetAllInChildren<Transform>(true)];
        foreach (var unit in units)
        {
            // A piece without bones to follow is only logged. It already hangs on the body by then
            // and stays in the list.
            if (!unit.Follow(body, skeleton)) Log.Error("注意，Avatar骨骼未获取到，会出现显示问题！！！！！" + unit.obj.Name);
            KivoUtils.SetLayer(unit.obj.Transform, body.GameObject.Layer);
        }
    }

    private void Remember(Transform body, List<AvatarUnitInfo> units)
    {
        // A body that is recorded again gives its former pieces back first, as overwriting the
        // entry would lose track of them.
        if (m_dicCombineObjectInfo.TryGetValue(body, out var old)) Free(old);
        m_dicCombineObjectInfo[body] = units;
    }

    /// <summary>The drawn parts of a body in the order of its pieces; null for any other object.</summary>
    public Renderer?[]? GetCombinedObjRenders(Transform? body) =>
        body != null && m_dicCombineObjectInfo.TryGetValue(body, out var units) ? [.. units.Select(unit => unit.render)] : null;

    private void UnloadAvatarCombineObj(Transform body)
    {
        if (m_dicCombineObjectInfo.Remove(body, out var units)) Free(units);
    }

    private static void Free(List<AvatarUnitInfo> units)
    {
        foreach (var unit in units)
        {
            if (unit.obj == null) continue;
            // The mesh must have its own bones back before the model is released, or its next user
            // would get one bound to this skeleton.
            unit.Reset();
            GameAssetsLoader.Release(unit.obj.Transform);
        }
    }
}
