/*
 * Answers each query and command for screen recording with a constant, so no call changes any
 * state: recording never starts, and the error text stays the same.
 */
namespace Mirad;

/// <summary>Screen recording, which this edition doesn't support.</summary>
public static class IOSReplayKit
{
    public static bool IsReplayAvailable => false;
    public static bool IsRecordingAvailable => false;
    public static bool IsRecording => false;
    public static string LastReplayError => "Error None";

    public static bool StartRecording() => false;
    public static bool StopRecording() => false;
    public static bool PreviewVideo() => false;
    public static bool DiscardVideo() => false;
}
