using Launcher;
using Mirad;
using Tamsik.Update.Log;
using Tamsik.Update.Trans;

namespace Tamsik.Update.Flow;

/// <summary>Checks the code among the new files, brings all of them into the form that the game reads, and puts them in their places.</summary>
public sealed class Flow10DecompresseBundle(UpdateState state) : BaseFlow(state)
{
    private int _checkedCount;

    public override FlowEnum FlowType => FlowEnum.Flow10DecompresseBundle;

    public override LauncherPoint Point => LauncherPoint.Decompression;

    public override (long Total, long Done) GetCurDownInfo() => (State.UpdateList.Count, _checkedCount);

    public override int Work()
    {
        Tip = UpdateTexts.UpDateText14;
        _checkedCount = 0;
        foreach (var file in State.UpdateList)
        {
            if (DecompresseFileMapFunc(file) is <= 0 and var failure)
                return failure;
            _checkedCount++;
        }
        var offer = State.CurrentRemoteData;
        State.Waiting.Decide(offer.ResVersion, offer.VersionModelBaseList[^1], State.UpdateList.Select(InstalledName));
        if (!State.Waiting.Install(State.LocalXml!))
            return CodeDefine.RET_FAIL_SAVE_LOCAL_XML_FILE;
        return State.UpdateList.Exists(file => CodeSignature.IsLibrary(file.ReletePath)) ? CodeDefine.RET_RESTART_APP : CodeDefine.RET_SUCCESS;
    }

    private static string InstalledName(MapFileData file) => PackedFile.NameOf("/" + file.ReletePath)[1..];

    private int DecompresseFileMapFunc(MapFileData file)
    {
        var arrived = State.Waiting.PathOf(InstalledName(file));
        // Either it is installed already, or its archive did not hold it.
        if (!File.Exists(arrived))
            return State.RepairList.Contains(file) ? CodeDefine.RET_FAIL_UNZIP_RES_FILE : CodeDefine.RET_SUCCESS;
        if (State.NeedsSignature(file) && !IsSigned(file, arrived))
        {
            UpdateLog.ERROR_LOG($"{file.ReletePath} does not bear our signature.");
            File.Delete(arrived);
            return CodeDefine.RET_FAIL_RES_FILE_MD5_ERROR;
        }
        if (file.ReletePath.StartsWith("Scripts/", StringComparison.Ordinal))
            LuaChunk.dealLuaFile(arrived);
        else if (file.Name.EndsWith(AssetsUtils.m_extBundle, StringComparison.Ordinal) && file.FileSize != file.FinalFileSize)
            Decompress(arrived);
        return CodeDefine.RET_SUCCESS;
    }

    private bool IsSigned(MapFileData file, string arrived)
    {
        var name = file.ReletePath + CodeSignature.Extension;
        var signature = File.Exists(State.Waiting.PathOf(name)) ? State.Waiting.PathOf(name) : $"{State.StorePath}/{name}";
        return CodeSignature.Verify(file.ReletePath, arrived, signature);
    }

    // One that resists stays as it came: the game decompresses it at each use then.
    private static void Decompress(string bundle)
    {
        if (NativeMethodsManager.AB_Decompress(bundle, bundle + "temp", out _) == 0)
            File.Move(bundle + "temp", bundle, true);
    }
}
