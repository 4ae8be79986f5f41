namespace Mirad;

/// <summary>The model of one worn piece. While attached, its mesh uses the bones of the player's skeleton.</summary>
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

    /// <summary>Attaches the piece to a skeleton. Bones that don't exist there are kept. False when the piece has no bones.</summary>
    public bool Follow(Transform body, ReadOnlySpan<Transform> skeleton)
    {
        obj.Transform.SetParent(body);
        obj.Transform.Reset();
        if (skeleton.Length == 0 || GetRenderBones() is not { Length: > 0 } bones) return false;
        for (var i = 0; i < bones.Length; i++) bones[i] = FindNamesake(bones[i], skeleton);
        render!.Bones = bones;
        return true;
    }

    /// <summary>A copy of the mesh's bones that can be changed; the originals are kept for <see cref="Reset"/>.</summary>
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

    /// <summary>Restores the mesh's original bones before the model returns to its pool.</summary>
    public void Reset()
    {
        if (render != null && cachedBones != null) render.Bones = cachedBones;
        if (render != null) render.UpdatesOffScreen = false;
        cachedBones = null;
    }
}
