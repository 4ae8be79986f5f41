using Launcher;
using Mirad;
using Tamsik.Update.Log;

namespace Tamsik.Update.Flow;

/// <summary>Compares the lists with what is installed, and finds what changes and what has to be fetched for it.</summary>
public sealed class Flow8ExCheckResource(UpdateState state) : BaseFlow(state)
{
    private const int Threads = 4;

    // Each installation writes its own.
    private static readonly string[] OwnFiles = [UpdateState.VersionFile, "ResourceVersion.xml", "RemoteVersion.xml"];

    private int _checkedCount;
    private int _total;

    public override FlowEnum FlowType => FlowEnum.Flow8ExCheckResource;

    public override LauncherPoint Point => LauncherPoint.Check;

    public override (long Total, long Done) GetCurDownInfo() => (_total, Volatile.Read(ref _checkedCount));

    public override int Work()
    {
        if (parseRemoteMapFiles() is not { } offered)
            return CodeDefine.RET_FAIL_PARSE_MAP_FILE;
        var installed = new MapFileManage();
        if (!installed.parseMapFile(State.LocalMapPath, "", State.StorePath))
        {
            // The next try unpacks the package again, which has the list.
            State.LocalXml!.save("", "", "false", "");
            return CodeDefine.RET_FAIL_TRANS_FAIL;
        }
        var changed = MapComparison.Changed(installed.GetMapFileDataList(), [.. offered.Values], IsForceMD5Check()).ToHashSet();
        State.UpdateList = [.. offered.Values.Where(file => IsWanted(file, changed.Contains(file)))];
        if (!AddSignatures(offered))
            return CodeDefine.RET_FAIL_RES_FILE_MD5_ERROR;
        FindMissing();
        UpdateLog.DEBUG_LOG($"对比本地文件map 结束：更新文件数：{State.UpdateList.Count} 修复文件数：{State.RepairList.Count} ");
        return CodeDefine.RET_SUCCESS;
    }

    /// <summary>The newest form of each file. Null when a list is broken.</summary>
    private Dictionary<string, MapFileData>? parseRemoteMapFiles()
    {
        var offered = new Dictionary<string, MapFileData>(StringComparer.Ordinal);
        foreach (var step in State.CurrentRemoteData.VersionModelBaseList)
        {
            var map = new MapFileManage();
            if (!map.parseMapFile(State.Waiting.MapPathOf(step), step.ResourceUrl, State.StorePath))
                return null;
            // A step without a number of its own only notes what was patched.
            if (Versions.Compare(step.ToVersion, "0") > 0)
                foreach (var file in map.GetMapFileDataList())
                    offered[file.ReletePath] = file;
        }
        return offered;
    }

    /// <summary>False when code is offered without one: it is not worth fetching then.</summary>
    private bool AddSignatures(Dictionary<string, MapFileData> offered)
    {
        var wanted = State.UpdateList.ToHashSet();
        foreach (var code in State.UpdateList.FindAll(State.NeedsSignature))
        {
            if (!offered.TryGetValue(code.ReletePath + CodeSignature.Extension, out var signature))
            {
                UpdateLog.ERROR_LOG($"{code.ReletePath} is code, and nothing proves where it comes from.");
                return false;
            }
            if (wanted.Add(signature))
                State.UpdateList.Add(signature);
        }
        return true;
    }

    private void FindMissing()
    {
        (_checkedCount, _total) = (0, State.UpdateList.Count);
        State.RepairList = [.. State.UpdateList.AsParallel().AsOrdered().WithDegreeOfParallelism(Threads).Where(file =>
        {
            file.FullPath = State.Waiting.PathOf(file.ReletePath);
            var isMissing = !IsHere(file, file.FullPath);
            if (isMissing && PackedFile.NameOf(file.FullPath) is var stale && File.Exists(stale))
                File.Delete(stale);
            Interlocked.Increment(ref _checkedCount);
            return isMissing && !IsInstalled(file);
        })];
    }

    private bool IsWanted(MapFileData file, bool isChanged)
    {
        var path = file.ReletePath;
        if (OwnFiles.Contains(Path.GetFileName(path.Replace('\\', '/')), StringComparer.OrdinalIgnoreCase))
            return false;
        if (CodeSignature.IsLibrary(path))
            return isChanged && (path.Contains($"/{State.CpuABI}/") || PackedFile.IsMetadata(path));
        if (!path.Contains("Language/"))
            return isChanged;
        return path.Contains($"Language/{LanguageSelector.TargetLanguage}/") && (isChanged || LanguageSelector.IsUpdateLanguage && !IsInstalled(file));
    }

    private bool IsInstalled(MapFileData file) => IsHere(file, $"{State.StorePath}/{file.ReletePath}");

    // Packed files lie here unpacked.
    private static bool IsHere(MapFileData file, string path) =>
        PackedFile.NameOf(path) is var unpacked && File.Exists(unpacked) && MD5Utils.GetMd5HashFile(unpacked) is var sum && (sum == file.FinalMd5 || sum == file.Md5);
}
