using Common;
using Launcher;
using Mirad;
using Tamsik.Update.Xml;

namespace Tamsik.Update.Flow;

/// <summary>Moves what came with the game into the data folder: at the first start, after a new program, and when the player has it repaired.</summary>
public sealed class Flow1TransResource(UpdateState state) : BaseFlow(state)
{
    private const long DefaultMinNecessaryDiskSizeTrans = 31_457_280;

    // The game runs with these in the data folder and everything else in the package.
    private static readonly string[] Necessary = ["CDNSever", "LocalVersion", "ClassesResources", "LocalMap", "Scripts"];

    private PackageTransfer? _transfer;
    private (long Total, long Done) _copied;
    private double _neededSpace;

    public override FlowEnum FlowType => FlowEnum.Flow1TransResource;

    public override (long Total, long Done) GetCurDownInfo() => _transfer is { } transfer ? (transfer.Total, transfer.Done) : _copied;

    public override double GetValue() => _neededSpace - ResourcesManager.sharedInstance.DiskFreeSpace;

    public override int Work()
    {
        if (!CheckNeedTrans())
            return Ends(CodeDefine.RET_SUCCESS);
        _neededSpace = DefaultMinNecessaryDiskSizeTrans;
        if (GetValue() > 0)
            return Ends(CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT);
        Tip = UpdateTexts.UpDateText7 + UpdateTexts.UpDateText31;
        DropUpdates();
        var isDone = File.Exists(PathUtils.DATA_PATH) ? Unpack() : CopyNecessary();
        var version = new LocalVersionXml();
        isDone = isDone && version.parseLocalVersionXml(State.LocalXmlPath) && version.save("", "", "true", State.AppVersion);
        return Ends(isDone ? CodeDefine.RET_SUCCESS : CodeDefine.RET_FAIL_TRANS_FAIL);
    }

    private static int Ends(int code)
    {
        PlatformToolPlugin.sendPointer(10060, code, "");
        return code;
    }

    private bool CheckNeedTrans()
    {
        var version = new LocalVersionXml();
        if (!File.Exists(State.LocalXmlPath) || !version.parseLocalVersionXml(State.LocalXmlPath))
            return true;
        var isNewProgram = Versions.Compare(State.AppVersion, version.LocalAppVersion) > 0;
        if (version.HasCopy && !isNewProgram)
            return false;
        EnableForceMD5Check(true);
        return true;
    }

    // Files of earlier updates would stand before those of the package.
    private void DropUpdates()
    {
        var (installed, packaged) = (new MapFileManage(), new MapFileManage());
        if (!installed.parseMapFile(State.LocalMapPath, "", State.StorePath) || !packaged.parseMapFile(State.AppPath + "/LocalMap.map", "", State.StorePath))
            return;
        foreach (var file in MapComparison.Changed(packaged.GetMapFileDataList(), installed.GetMapFileDataList()))
            if (PackedFile.NameOf($"{State.StorePath}/{file.ReletePath}") is var path && File.Exists(path))
                File.Delete(path);
    }

    private bool Unpack()
    {
        using var package = new Package(PathUtils.DATA_PATH);
        var isEverything = HasRoomForAll();
        _transfer = new(package, State.StorePath) { IsWanted = isEverything ? null : IsNecessary, Abort = State.Abort };
        var isDone = _transfer.Run(Environment.ProcessorCount);
        Note($"Unpacked {_transfer.Done} of {_transfer.Total} files.");
        if (isDone && isEverything)
            RepairAssetHelper.SetTransitionDone();
        return isDone;
    }

    /// <summary>The package's summary: four numbers, of which the second is the size of everything in it.</summary>
    private bool HasRoomForAll()
    {
        using var summary = FileUtils.OpenFileWithMemoryStream(State.AppPath + "/File.bin");
        if (summary is not { Length: >= 32 })
            return true;
        var size = BitConverter.ToInt64(summary.GetBuffer(), sizeof(long)) * 1.1;
        return size < ResourcesManager.sharedInstance.DiskFreeSpace;
    }

    // The assets lie beside the program as plain files, which the game reads where they are.
    private bool CopyNecessary()
    {
        var files = Directory.EnumerateFiles(State.AppPath, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(State.AppPath, file).Replace('\\', '/')).Where(IsNecessary).ToList();
        // The version file comes last: it says that the others are there.
        foreach (var file in files.OrderBy(file => file == "LocalVersion.xml"))
        {
            var target = $"{State.StorePath}/{file}";
            FileUtils.CreateDirectory(target);
            File.Copy($"{State.AppPath}/{file}", target + ".new", true);
            File.Move(target + ".new", target, true);
            _copied = (files.Count, _copied.Done + 1);
        }
        return files.Count > 0;
    }

    private static bool IsNecessary(string path) => Necessary.Any(start => path.StartsWith(start, StringComparison.Ordinal));
}
