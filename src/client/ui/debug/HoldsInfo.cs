namespace Mirad;

/// <summary>The current holders of the screen, the fight, the player and the time.</summary>
public sealed class HoldsInfo(GameObject template) : DebugTemplate(template, "占用状态") // "Holds"
{
    public override void Active(bool active) => Enable(active, false);

    public override void Update(float dt) => Do();

    public override void Do() => contentText.Value = Holds.Describe() is { Length: > 0 } held ? held.Replace("; ", "\n") : "无占用"; // "Nothing is held"
}
