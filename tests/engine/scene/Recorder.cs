using Mirad.Engine;

namespace Mirad.Tests;

/// <summary>Records its hooks in the order in which they run.</summary>
public class Recorder : Behaviour
{
    public static List<string> Lines { get; } = [];

    /// <summary>Actions to run in a hook, by the line that it records.</summary>
    public static Dictionary<string, Action<Recorder>> Reactions { get; } = [];

    protected override void OnCreated() => Note("created");
    protected override void OnEnabled() => Note("enabled");
    protected override void OnFirstFrame() => Note("first frame");
    protected override void OnFixedStep() => Note("fixed step");
    protected override void OnFrame() => Note("frame");
    protected override void OnLateFrame() => Note("late frame");
    protected override void OnDisabled() => Note("disabled");
    protected override void OnDestroyed() => Note("destroyed");

    protected void Note(string hook)
    {
        var line = $"{Name} {hook}";
        Lines.Add(line);
        if (Reactions.TryGetValue(line, out var react)) react(this);
    }

    public static string[] Take()
    {
        string[] lines = [.. Lines];
        Lines.Clear();
        return lines;
    }
}
