namespace Mirad;

/// <summary>The model of one worn piece. While it hangs on a skeleton its mesh follows that skeleton's bones.</summary>
public sealed class AvatarUnitInfo
{
    private Transform?[]? cachedBones;

    public AvatarUnitInfo(GameObject model, string name)
    {
        obj = model;
        unitName = name;
        render = model.GetInChildren<SkinnedRenderer>(true);
        if (render != null) Common.KivoUtils.SetActiveSelf(render.GameObject, true);
    }

    public GameObject obj { get; }
    public string unitName { get; }
    public SkinnedRenderer? render { get; }

    /// <summary>Hangs the piece on a skeleton. A bone without a namesake there stays its own. False when there are no bones to follow.</summary>
    public bool Follow(Transform body, ReadOnlySpan<Transform> skeleton)
    {
        obj.Transform.SetParent(body);
        obj.Transform.Reset();
        if (skeleton.Length == 0 || GetRenderBones() is not { Length: > 0 } bones) return false;
        for (var i = 0; i < bones.Length; i++) bones[i] = FindNamesake(bones[i], skeleton);
        render!.Bones = bones;
        return true;
    }

    /// <summary>A copy of the mesh's bones to change; its own are kept for <see cref="Reset"/>.</summary>
    public Transform?[]? GetRenderBones()
    {
        if (render == null) return null;
        cachedBones ??= [.. render.Bones];
        return [.. cachedBones];
    }

    private static Transform? FindNamesake(Transform? bone, ReadOnlySpan<Transform> skeleton)
    {
        if (bone == null) return null;
        foreach (var other in skeleton)
        {
            if (other != null && other.Name == bone.Name) return other;
        }
        return bone;
    }

    /// <summary>Gives the mesh its own bones back, for the next one who takes the model from the pool.</summary>
    public void Reset()
    {
        if (render != null && cachedBones != null) render.Bones = cachedBones;
        if (render != null) render.UpdatesOffScreen = false;
        cachedBones = null;
    }
}
