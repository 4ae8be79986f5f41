using Common;
using Mirad;
using VeRazov;

namespace CharacterBT;

/// <summary>A character's behaviour as a tree of conditions and actions, read from a file.</summary>
public sealed class BehaviorTree
{
    /// <param name="id">The number in the file's name. If the file is missing the tree is empty and does nothing.</param>
    public BehaviorTree(Character owner, int id)
    {
        Id = id;
        Root.Owner = owner;
        var file = ResourcesUtils.GetAssetRealPath($"AIConfig/{id}.bin");
        if (!FileUtilsExtend.FileExist(file) || FileUtilsExtend.OpenFileStream(file) is not { } stream) return;
        using var reader = new BinaryReader(stream);
        Root.Deserialize(reader);
    }

    public int Id { get; }
    public BTRoot Root { get; } = new();
    public Character Owner => Root.Owner!;

    public void Tick(float dt)
    {
        if (!GameSceneManager.Instance.IsCombatWait) Root.Tick(dt);
    }
}
