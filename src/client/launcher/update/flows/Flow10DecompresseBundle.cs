using Common;
using Launcher;
using Mirad;

namespace Tamsik.Update.Flow;

/// <summary>Puts the new files in their places and notes the new version.</summary>
public sealed class Flow10DecompresseBundle(UpdateState state) : BaseFlow(state)
{
    private int _done;

    public override FlowEnum FlowType => FlowEnum.Flow10DecompresseBundle;

    public override (long Total, long Done) GetCurDownInfo() => (State.UpdateList.Count, _done);

    public override int Work()
    {
        Tip = UpdateTexts.UpDateText14;
        _done = 0;
        foreach (var file in State.UpdateList)
        {
            var arrived = PackedFile.NameOf(file.FullPath);
            // An earlier run may have come so far with it.
            if (File.Exists(arrived))
            {
                var target = PackedFile.NameOf($"{State.StorePath}/{file.ReletePath}");
                FileUtils.CreateDirectory(target);
                File.Move(arrived, target, true);
            }
            _done++;
        }
        var code = updateLocalResVersion();
        PlatformToolPlugin.sendPointer(10130, code, "");
        return code;
    }

    private int updateLocalResVersion()
    {
        // The version comes last: until it is noted, the next start looks again, and finds everything in its place.
        File.Move(State.MapPathOf(State.CurrentRemoteData.VersionModelBaseList[^1]), State.LocalMapPath, true);
        if (!State.LocalXml!.save("", State.CurrentRemoteData.ResVersion, "", ""))
            return CodeDefine.RET_FAIL_SAVE_LOCAL_XML_FILE;
        Directory.Delete(State.WaitingPath, true);
        return CodeDefine.RET_SUCCESS;
    }
}
