using Common;
using Mirad;
using Tamsik.Update.Flow;

namespace Tamsik.Update.Trans;

/// <summary>Out of a folder that the game can read fast enough where it is, so that only what updates replace is copied.</summary>
public sealed class TransIOSResource(UpdateState state) : TransResource(state)
{
    private const string PackedFolder = ".cdir";

    private static readonly string[] ReadInPlace =
        ["MapInfo/", "SceneInfo/", "AnimBin/", "Cinematics/", "Texts/", "AnimCurves", "GenerateMsg", "Sounds", "Video", "Assets"];

    public override bool BeginTransRes() => RunFromFolder() && PlaceScripts();

    protected override bool IsWanted(string name) => !IsEngineResource(name) && !ReadInPlace.Any(start => name.StartsWith(start, StringComparison.Ordinal));

    protected override void Complete(string target)
    {
        base.Complete(target);
        if (!target.EndsWith(PackedFolder, StringComparison.Ordinal))
            return;
        GZipUtils.UnZipFileAll(target, Path.GetDirectoryName(target)!);
        File.Delete(target);
    }

    // They come under another name, and a package without any is a broken one.
    private bool PlaceScripts()
    {
        var arrived = State.StorePath + "/TempScripts";
        if (!Directory.Exists(arrived))
            return false;
        var scripts = Directory.GetFiles(arrived, "*.lua", SearchOption.AllDirectories);
        foreach (var script in scripts)
        {
            var target = $"{State.StorePath}/Scripts{script[arrived.Length..]}";
            FileUtils.CreateDirectory(target);
            File.Move(script, target, true);
            LuaChunk.dealLuaFile(target);
        }
        Directory.Delete(arrived, true);
        return scripts.Length > 0;
    }
}
