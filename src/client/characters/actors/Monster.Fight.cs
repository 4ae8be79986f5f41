using MapElement;
using Mirad.Engine;

namespace VeRazov;

// What bosses and scripted monsters do beyond fighting, and what monsters leave behind.
public partial class Monster
{
    public void InitAITrigger(SceneObject[]? sceneObjects)
    {
        if (sceneObjects is { Length: > 0 }) Unbuilt.Report();
    }

    public void InitSpecialSkill()
    {
        if (MonsterBaseData?.SpecialSkills is { Count: > 0 }) Unbuilt.Report();
    }

    public void InitMonsterTalk() => Unbuilt.Report();

    protected void MonsterDrop() => Unbuilt.Report();

    protected virtual void LoadBornCinematic(string path) => Unbuilt.Report();

    /// <summary>The film of a boss's death; false when it has none.</summary>
    public bool PlayDeadCinematic(Action? end) => Unbuilt.Report<bool>();
}
