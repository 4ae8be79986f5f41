namespace Mirad;

/// <summary>The red dots that lead to something new.</summary>
public partial class Tip : Singleton<Tip>
{
    public override void Initialize() => Unbuilt.Report();
}
