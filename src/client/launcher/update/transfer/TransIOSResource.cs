using Common;

namespace Tamsik.Update.Trans;

/// <summary>Copies from a folder that the game can read directly, so only the files that updates replace are copied.</summary>
public sealed class TransIOSResource : TransResource
{
    private const string PackedFolder = ".cdir";

    private static readonly string[] ReadInPlace =
        ["MapInfo/", "SceneInfo/", "AnimBin/", "Cinematics/", "Texts/", "AnimCurves", "GenerateMsg", "Sounds", "Video", "Assets"];

    protected override bool BeginTransRes(int loadMode) => RunFromFolder(_processorCount) && TransIOSLuaResources();

    protected override bool ShouldCopy(string name) =>
        !IsEngineResource(name) && !ReadInPlace.Any(start => name.StartsWith(start, StringComparison.Ordinal));

    protected override void Install(string copy, string target)
    {
        if (!target.EndsWith(PackedFolder, StringComparison.Ordinal))
        {
            base.Install(copy, target);
            return;
        }
        UnZipDirUtils.UnZipDir(copy, Path.GetDirectoryName(target)!, true);
        File.Delete(copy);
    }

    // The scripts are packaged under another folder name. A package without them is broken.
    private bool TransIOSLuaResources()
    {
        var unpackedFolder = _outPath + "/TempScripts";
        if (!Directory.Exists(unpackedFolder)) return false;
        var scripts = Directory.GetFiles(unpackedFolder, "*.lua", SearchOption.AllDirectories);
        foreach (var script in scripts)
        {
            var target = $"{_outPath}/Scripts{script[unpackedFolder.Length..]}";
            FileUtils.CreateDirectory(target);
            CopyLuaFile(script, target);
        }
        Directory.Delete(unpackedFolder, true);
        return scripts.Length > 0;
    }
}
