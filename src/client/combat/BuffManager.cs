namespace Mirad;

/// <summary>Every buff enters and leaves a character through here.</summary>
public sealed class BuffManager : Singleton<BuffManager>
{
    public override void Initialize() => Unbuilt.Report();
}
