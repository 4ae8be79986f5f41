using Launcher;
using Mirad;

namespace Tamsik.Update.Flow;

/// <summary>Compares the lists with what is installed, and finds what changes and what has to be fetched for it.</summary>
public sealed class Flow8ExCheckResource(UpdateState state) : BaseFlow(state)
{
    private const int Threads = 4;

    private int _checked;
    private int _total;

    public override FlowEnum FlowType => FlowEnum.Flow8ExCheckResource;

    public override (long Total, long Done) GetCurDownInfo() => (_total, Volatile.Read(ref _checked));

    public override int Work()
    {
        var code = Compare();
        PlatformToolPlugin.sendPointer(10110, code, "");
        return code;
    }

    private int Compare()
    {
        var offered = new Dictionary<string, MapFileData>(StringComparer.Ordinal);
        foreach (var step in State.CurrentRemoteData.VersionModelBaseList)
        {
            var map = new MapFileManage();
            if (!map.parseMapFile(State.MapPathOf(step), step.ResourceUrl, State.StorePath))
                return CodeDefine.RET_FAIL_PARSE_MAP_FILE;
            foreach (var file in map.GetMapFileDataList())
                offered[file.ReletePath] = file;
        }
        var installed = new MapFileManage();
        if (!installed.parseMapFile(State.LocalMapPath, "", State.StorePath))
        {
            // The next try unpacks the package again, which has the list.
            State.LocalXml!.save("", "", "false", "");
            return CodeDefine.RET_FAIL_TRANS_FAIL;
        }

        var changed = MapComparison.Changed(installed.GetMapFileDataList(), [.. offered.Values], IsForceMD5Check()).ToHashSet();
        State.UpdateList = [.. offered.Values.Where(file => IsWanted(file, changed.Contains(file)))];
        if (!State.IsRemoteTrusted && State.UpdateList.Find(IsCode) is { } code)
        {
            Note($"{code.ReletePath} is code, and nothing proves where it comes from.");
            return CodeDefine.RET_FAIL_RES_FILE_MD5_ERROR;
        }
        FindMissing();
        Note($"{State.UpdateList.Count} files change, {State.RepairList.Count} of them have to be fetched.");
        return CodeDefine.RET_SUCCESS;
    }

    private void FindMissing()
    {
        (_checked, _total) = (0, State.UpdateList.Count);
        State.RepairList = [.. State.UpdateList.AsParallel().AsOrdered().WithDegreeOfParallelism(Threads).Where(file =>
        {
            file.FullPath = $"{State.WaitingPath}/{file.ReletePath}";
            var isHere = IsHere(file, file.FullPath) || IsHere(file, $"{State.StorePath}/{file.ReletePath}");
            Interlocked.Increment(ref _checked);
            return !isHere;
        })];
    }

    private bool IsWanted(MapFileData file, bool isChanged)
    {
        // Libraries come with the program, and each installation writes its own version files.
        if (file.ReletePath.Contains("Libs/") || file.Name is "LocalVersion.xml" or "ResourceVersion.xml" or "RemoteVersion.xml")
            return false;
        if (!file.ReletePath.Contains("Language/"))
            return isChanged;
        return file.ReletePath.Contains($"Language/{LanguageSelector.TargetLanguage}/")
            && (isChanged || LanguageSelector.IsUpdateLanguage && !IsHere(file, $"{State.StorePath}/{file.ReletePath}"));
    }

    private static bool IsCode(MapFileData file) => file.ReletePath.StartsWith("Scripts/", StringComparison.Ordinal) || file.Name.EndsWith(".lua", StringComparison.OrdinalIgnoreCase);

    // Packed files lie here unpacked.
    private static bool IsHere(MapFileData file, string path) =>
        PackedFile.NameOf(path) is var unpacked && File.Exists(unpacked) && MD5Utils.GetMd5HashFile(unpacked) is var sum && (sum == file.FinalMd5 || sum == file.Md5);
}
