using Common;
using Launcher;
using Mirad;

namespace Tamsik.Update.Flow;

/// <summary>A step of the update. It runs on the update's thread; the screen reads its progress meanwhile.</summary>
public abstract class BaseFlow(UpdateState state)
{
    /// <summary>A download and its unpacked form lie side by side for a while.</summary>
    protected const double RoomForEachByte = 2.5;

    private TaskCompletionSource<bool>? _answer;

    public abstract FlowEnum FlowType { get; }

    /// <summary>Under which the operator hears how it ended.</summary>
    public abstract LauncherPoint Point { get; }

    /// <summary>What the operator is told along with a failure.</summary>
    public string Failure { get; protected set; } = "";

    /// <summary>What the screen says about it; empty for the flow's usual text.</summary>
    public virtual string Tip { get; protected set; } = "";

    /// <summary>Progress is counted in bytes that arrive, not in files.</summary>
    public virtual bool UseDownload => false;

    protected UpdateState State => state;

    /// <summary>Makes the next check read every installed file, not only the lists.</summary>
    private static string ForceCheckFlag => PathUtils.STREAMINGASSETS_PATH + "/MD5Check.txt";

    /// <summary>Gives one of <see cref="CodeDefine"/>.</summary>
    public abstract int Work();

    /// <summary>How much there is to do, and how much is done.</summary>
    public virtual (long Total, long Done) GetCurDownInfo() => default;

    /// <summary>What goes with a failure: the bytes that are missing on the disk.</summary>
    public virtual double GetValue() => 0;

    /// <summary>The player's answer to a download.</summary>
    public void Resume(bool continueFlow) => _answer?.TrySetResult(continueFlow);

    public static bool IsForceMD5Check() => File.Exists(ForceCheckFlag);

    public static void EnableForceMD5Check(bool enable)
    {
        if (enable)
            FileUtils.SaveByteFile(ForceCheckFlag, []);
        else
            File.Delete(ForceCheckFlag);
    }

    /// <summary>Waits for the player's consent. False also when the update is aborted.</summary>
    protected bool Pause(long size)
    {
        if (state.DownloadNotice is null)
            return true;
        var answer = _answer = new(TaskCreationOptions.RunContinuationsAsynchronously);
        using var end = state.Abort.Register(() => answer.TrySetResult(false));
        state.DownloadNotice(size);
        return answer.Task.GetAwaiter().GetResult();
    }
}
