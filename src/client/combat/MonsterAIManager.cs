/*
 * Shared access point for initialising and clearing monster decisions; it holds no state.
 */
namespace Mirad;

/// <summary>The decisions of monsters.</summary>
public sealed class MonsterAIManager : Singleton<MonsterAIManager>
{
    public override void Initialize() => Unbuilt.Report();
    public void Clear() => Unbuilt.Report();
}
