/*
 * Builds the table, plates, skewer and servant as model files, and supplies the clips for sitting
 * characters. All yields the models lazily, and hands AddServing to People.Whole so that the
 * servant gets its extra clips. AddEating is for callers that have a Moves of their own; its clips
 * share the pose from Sit, so that each begins where the one before it ends.
 */
using Mirad.Maths;
using static Mirad.Sample.Moves;
using static Mirad.Sample.Palette;

namespace Mirad.Sample;

/// <summary>Models and clips for the guild's bonfire: tables, food, a servant, and sitting characters.</summary>
internal static class Feast
{
    public static IEnumerable<(string Path, byte[] Bytes)> All()
    {
        yield return ("Prefabs/Item/Table", ModelFile.Write(("figure", new Shape().Turn(default, 12,
            (0, 0.3f, DarkTimber), (0.08f, 0.1f, DarkTimber), (0.42f, 0.1f, Timber), (0.43f, 0.55f, Timber), (0.5f, 0.55f, Timber),
                (0.5f, 0.01f, Earth)))));
        yield return ("Prefabs/Item/panzi_tudi", ModelFile.Write(("figure", Plate())));
        yield return ("Prefabs/Characters/Weapons/Plate",
            ModelFile.Write(("figure", Plate().Ball(new(0, 0.08f, 0), new(0.12f, 0.07f, 0.09f), RedTiles * 0.7f, Autumn))));
        yield return ("Prefabs/Characters/Weapons/Skewer", ModelFile.Write(("figure", Skewer())));
        yield return ("Prefabs/Npcs/Servant", People.Whole(new(Autumn, Plaster, Ink, Hat: true), AddServing));
    }

    /// <summary>Sitting down on the ground, eating, resting and getting up.</summary>
    public static void AddEating(Moves moves) => moves
        .Add("eat1", 0.6f, (pose, time) => Sit(pose, Rise(time, 0, 1)))
        .Add("eat2", 1.4f, (pose, time) => Sit(pose, 1).Turn("arm_R", -35 * Bump(time, 0.5f, 0.5f), -30 * Bump(time, 0.5f, 0.5f))
            .Turn("fore_R", -90 * Bump(time, 0.5f, 0.5f)))
        .Add("eat2_1", 1, (pose, time) => Sit(pose, 1).Turn("head", 0, MathF.Sin(time * MathF.Tau) * 6))
        .Add("eat3", 0.6f, (pose, time) => Sit(pose, 1 - Rise(time, 0, 1)));

    /// <summary>
    /// Blends from standing at 0 to seated at 1; at 0.5 the body is 0.26 lower and the thighs are
    /// turned by 50 degrees. It assigns Move outright, so a shift set before the call is lost.
    /// </summary>
    private static Pose Sit(Pose pose, float down)
    {
        pose.Move = new(0, -0.52f * down, 0);
        return pose.Turn("leg_L", -100 * down, -25 * down).Turn("leg_R", -100 * down, 25 * down).Turn("shin_L", 45 * down).Turn("shin_R", 45 * down)
            .Turn("arm_L", -25 * down).Turn("arm_R", -25 * down).Turn("fore_L", -35 * down).Turn("fore_R", -35 * down);
    }

    /// <summary>
    /// Also gives an existing clip further names. Neither "show_1" nor "walk" is added here, so
    /// both must be in moves beforehand.
    /// </summary>
    private static void AddServing(Moves moves) => moves
        .Add("JQ_idle", 0.6f, (pose, time) => pose.Move = new(0, -2 * Rise(time, 0, 1), 0))
        .Add("JQ_jump2", 0.6f, (pose, time) => pose.Move = new(0, 0.4f * Bump(time, 0.5f, 0.5f), 0))
        .Also("show_1", "JQ_cheer", "show", "JQ_talk").Also("walk", "JQ_kabobmove");

    /// <summary>
    /// Makes a new shape on each call, so the meat added to one plate does not show up on the empty
    /// one.
    /// </summary>
    private static Shape Plate() => new Shape().Turn(default, 12, (0, 0.1f, Plaster * 0.85f), (0.04f, 0.2f, Plaster), (0.03f, 0.01f, Plaster));

    private static Shape Skewer()
    {
        // The origin lies 0.1 from the blunt end. The pieces sit at 0.25, 0.36 and 0.47, with gaps
        // of 0.01 between them.
        var skewer = new Shape().Tube(new(0, 0, -0.1f), new(0, 0, 0.6f), 0.012f, 0.008f, Sand, Sand, 5);
        for (var i = 0; i < 3; i++)
            skewer.Ball(new(0, 0, 0.25f + i * 0.11f), new(0.05f, 0.05f, 0.05f), RedTiles * 0.7f, Autumn, 6, 4);
        return skewer;
    }
}
