using Common;
using Tamsik.Update.Xml;

namespace Tamsik.Update.Flow;

/// <summary>
/// The staging folder of an update. One small file commits it: before it is written the installation is unchanged, and afterwards every start
/// finishes the installation, even offline.
/// </summary>
public sealed class StagedUpdate(string storePath)
{
    public string Folder { get; } = storePath + ".update";

    /// <summary>The version, the list of all its files, and then the names of those that change.</summary>
    private string CommitFile => Folder + "/Complete.txt";

    /// <summary>The path of a file in the staging folder.</summary>
    public string PathOf(string name) => $"{Folder}/files/{name}";

    /// <summary>The path of a step's file list in the staging folder.</summary>
    public string MapPathOf(VersionModel step) => $"{Folder}/{step.Map_md5}.map";

    /// <summary>Writes the commit file. From then on, the update will be installed.</summary>
    /// <param name="names">The names of the unpacked files.</param>
    public void Commit(string version, VersionModel newest, IEnumerable<string> names)
    {
        File.WriteAllLines(CommitFile + ".new", [version, Path.GetFileName(MapPathOf(newest)), .. names]);
        File.Move(CommitFile + ".new", CommitFile, true);
    }

    /// <summary>Installs a committed update. Returns one of <see cref="CodeDefine"/>.</summary>
    public int Install(LocalVersionXml installed)
    {
        if (!File.Exists(CommitFile) || File.ReadAllLines(CommitFile) is not [var version, var map, .. var names])
            return CodeDefine.RET_SUCCESS;
        foreach (var name in names)
            if (PathUtils.TryJoinBelow(storePath, name, out var target)) MoveIfExists(PathOf(name), target);
        MoveIfExists($"{Folder}/{map}", $"{storePath}/{VersionFileNames.Map}");
        var ret = installed.save("", version, "", "");
        if (ret > 0) Discard();
        return ret;
    }

    public void Discard()
    {
        if (!Directory.Exists(Folder)) return;
        File.Delete(CommitFile);
        Directory.Delete(Folder, true);
    }

    // The file may be missing because an earlier start has already moved it.
    private void MoveIfExists(string file, string target)
    {
        if (!File.Exists(file)) return;
        // The file list has been checked for conflicts, so whatever is at the target path does not belong to the new version.
        FileUtils.RemoveConflicts(storePath, target);
        FileUtils.CreateDirectory(target);
        File.Move(file, target, true);
    }
}
