using Common;
using Launcher;
using Mirad;
using Tamsik.Update.Manager;
using Tamsik.Update.Trans;
using Tamsik.Update.Xml;
using Tamsik.UpdateForm.Center;

namespace Tamsik.Update.Flow;

/// <summary>Moves what came with the game into the data folder: at the first start, after a new program, and when the player has it repaired.</summary>
public sealed class Flow1TransResource(UpdateState state) : BaseFlow(state)
{
    private const long DefaultMinNecessaryDiskSizeTrans = 31_457_280;
    private const int FramesForEachDot = 10;

    private static readonly string[] Dots = [".  ", ".. ", "..."];

    private TransResource? _transInstance;
    private bool _needRestartApp;
    private int framCount;

    public override FlowEnum FlowType => FlowEnum.Flow1TransResource;

    public override LauncherPoint Point => LauncherPoint.Transfer;

    /// <summary>Where there is no bar, dots show that something happens: they count how often this is asked.</summary>
    public override string Tip => HasBar ? "" : UpdateTexts.UpDateText7 + Dots[++framCount / FramesForEachDot % Dots.Length] + UpdateTexts.UpDateText31;

    private bool HasBar => State.Platform != PlatformType.IOS;

    public override (long Total, long Done) GetCurDownInfo() => HasBar && _transInstance is { } transfer ? transfer.Progress : default;

    public override double GetValue() => DefaultMinNecessaryDiskSizeTrans - LauncherUpdate.GetDiskSpace();

    public override int Work()
    {
        if (!CheckNeedTrans())
            return CodeDefine.RET_SUCCESS;
        // A repair replaces files and needs no room of its own.
        if (GetValue() > 0 && !RepairAssetHelper.IsRepairAsked)
        {
            Failure = "DiskSize insufficient";
            return CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT;
        }
        DropUpdates();
        if (Transfer() && NoteCopy())
            return _needRestartApp ? CodeDefine.RET_RESTART_APP : CodeDefine.RET_SUCCESS;
        Failure = "Trasn fail, assets incomplete";
        return CodeDefine.RET_FAIL_TRANS_FAIL;
    }

    private bool CheckNeedTrans()
    {
        var version = new LocalVersionXml();
        if (!File.Exists(State.LocalXmlPath) || !version.parseLocalVersionXml(State.LocalXmlPath))
            return true;
        _needRestartApp = Versions.Compare(State.AppVersion, version.LocalAppVersion) > 0;
        if (version.HasCopy && !_needRestartApp)
            return false;
        EnableForceMD5Check(true);
        return true;
    }

    // Files of earlier updates would stand before those of the package.
    private void DropUpdates()
    {
        State.Waiting.Drop();
        RepairAssetHelper.ResetTransitionDone();
        if (Directory.Exists(State.StorePath + "/Libs"))
            FileUtils.RemoveTree(State.StorePath + "/Libs", false);
        var (installed, packaged) = (new MapFileManage(), new MapFileManage());
        if (!installed.parseMapFile(State.LocalMapPath, "", State.StorePath) || !packaged.parseMapFile($"{State.AppPath}/{UpdateState.MapFile}", "", State.StorePath))
            return;
        foreach (var file in MapComparison.Changed(packaged.GetMapFileDataList(), installed.GetMapFileDataList()))
            if (PackedFile.NameOf($"{State.StorePath}/{file.ReletePath}") is var path && File.Exists(path))
                File.Delete(path);
    }

    private bool Transfer()
    {
        var transfer = _transInstance = TransResource.For(State);
        transfer.SetTransitionAssetCheckAction(IsHasEnoughTransDiskSize());
        if (!transfer.BeginTransRes())
            return false;
        if (transfer.TookEverything)
            RepairAssetHelper.SetTransitionDone();
        return true;
    }

    private bool IsHasEnoughTransDiskSize()
    {
        var (total, minimum) = PackageContents.ReadSizes($"{State.AppPath}/{PackageContents.SizesFile}");
        var isSplit = LocalVersion.Instance.LoadMode == GameLoadMode.DOWNLOAD;
        return (isSplit ? minimum : total) * PackageContents.RoomForUnpacking < LauncherUpdate.GetDiskSpace();
    }

    // Last of all: until it is noted, every start copies again.
    private bool NoteCopy()
    {
        var version = new LocalVersionXml();
        return version.parseLocalVersionXml(State.LocalXmlPath) && version.save("", "", "true", State.AppVersion);
    }
}
