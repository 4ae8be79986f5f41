/*
 * Builds four cars and a beast and yields each as a path with the bytes of its model, one at a
 * time as the caller enumerates. A car goes through three steps on one Shape: Chassis lays down
 * wheels and boards, a method such as Laden or Festive adds the load, and Make joins the skeleton
 * and the clips. The load methods set no bone, so they depend on Chassis leaving Body as the
 * current one.
 */
using Mirad.Maths;
using static Mirad.Sample.Palette;

namespace Mirad.Sample;

/// <summary>Cars and the beast that draws them. They face +z, and share one skeleton with two turning axles.</summary>
internal static class Cars
{
    /// <summary>
    /// Positions in the bones array of Make, where 0 is the origin. A bone put in before "rear"
    /// would shift them, which is why the slots come last there.
    /// </summary>
    private const int Body = 1, FrontAxle = 2, RearAxle = 3;
    private const float Floor = 0.7f, Wheel = 0.5f, Axle = 0.8f;

    public static IEnumerable<(string Path, byte[] Bytes)> All()
    {
        // On a convoy car the slot holds the animal; on the wedding car the two are the couple's seats.
        ModelFile.Bone harness = new("slot_zuoqi", 0, new(0, 0, 2.6f));
        yield return ("Prefabs/Cars/Convoy", Make(Laden(Chassis(Timber, DarkTimber)), harness));
        yield return ("Prefabs/Cars/ConvoyWreck", Make(Plundered(Chassis(DarkTimber, Ink)), harness));
        yield return ("Prefabs/Cars/Wedding", Make(Festive(Chassis(Cloth, Gold)), new("slot_zuoqi", Body, new(-0.42f, Floor + 0.1f, 0)),
            new("slot_zuoqi2", Body, new(0.42f, Floor + 0.1f, 0))));
        yield return ("Prefabs/Cars/Gifts", Make(WithGifts(Chassis(Cloth, Gold, hasShafts: false))));
        yield return ("Prefabs/Cars/Beast", Beasts.Make(new(Leather, Sand, 1.55f, IsBoar: true)));
    }

    private static byte[] Make(Shape car, params ReadOnlySpan<ModelFile.Bone> slots)
    {
        ModelFile.Bone[] bones =
        [
            new("p_m_origin", -1, default), new("body", 0, new(0, Floor, 0)), new("front", 0, new(0, Wheel, Axle)),
                new("rear", 0, new(0, Wheel, -Axle)),
            new("slot_head01", 0, new(0, 2.2f, 0)), .. slots,
        ];
        var moves = new Moves(bones).Add("idle", 1, (_, _) => { }).Add("run", 1.2f, (pose, time) =>
        {
            // The clip holds two bobs and one full turn of the wheels. At time 1 all are back
            // where they were at 0, so the run loops without a jump.
            pose.Move = new(0, MathF.Sin(time * 2 * MathF.Tau) * 0.015f, 0);
            pose.Turn("front", time * 360).Turn("rear", time * 360);
        });
        return ModelFile.Write(bones, [("body", "figure", car)], moves.Clips);
    }

    private static Shape Chassis(Color boards, Color trim, bool hasShafts = true)
    {
        var car = new Shape();
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            AddWheel(car, FrontAxle, new(side * 0.95f, Wheel, Axle), trim);
            AddWheel(car, RearAxle, new(side * 0.95f, Wheel, -Axle), trim);
            // AddWheel leaves its axle as the current bone. Without this reset the boards, and
            // later the load, would spin with the rear wheels.
            car.Bone = Body;
            car.Box(new(side * 0.82f, Floor, 0), new(0.08f, 0.45f, 2.5f), boards)
                .Box(new(side * 0.82f, Floor + 0.45f, 0), new(0.13f, 0.06f, 2.56f), trim);
            if (hasShafts)
                car.Tube(new(side * 0.5f, Floor, 1.2f), new(side * 0.42f, 1.05f, 2.9f), 0.04f, 0.04f, Timber, Timber);
        }
        return car.Box(new(0, Floor - 0.02f, 0), new(1.7f, 0.12f, 2.5f), boards * 0.85f).Box(new(0, Floor, -1.22f), new(1.7f, 0.45f, 0.08f), boards);
    }

    private static void AddWheel(Shape car, int axle, Vector3 hub, Color rim)
    {
        const int Spokes = 10;
        car.Bone = axle;
        // The last rim piece ends at OnRim(10), a full circle on from OnRim(0), which closes the
        // ring.
        for (var i = 0; i < Spokes; i++)
            car.Tube(hub, OnRim(i), 0.035f, 0.025f, Timber, Timber, 4).Tube(OnRim(i), OnRim(i + 1), 0.055f, 0.055f, rim, rim, 5);

        // The ring has a radius of 0.45, and the rim's thickness of 0.055 brings the wheel to
        // about 0.5, the height of its hub, so it just reaches the ground.
        Vector3 OnRim(int spoke) =>
            hub + new Vector3(0, MathF.Sin(spoke * MathF.Tau / Spokes), MathF.Cos(spoke * MathF.Tau / Spokes)) * (Wheel - 0.05f);
    }

    private static Shape Laden(Shape car)
    {
        // The outline gives pairs of height and radius. The barrels are at most 0.36 in radius and
        // stand 0.8 and 0.75 apart, which leaves gaps of 0.08 and 0.03.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-0.4f, 0.7f), (0.4f, 0.7f), (-0.4f, -0.05f), (0.4f, -0.05f)])
            car.Turn(new(x, Floor + 0.1f, z), 9, (0, 0.28f, Earth), (0.2f, 0.34f, Steel * 0.7f), (0.45f, 0.36f, Earth), (0.7f, 0.34f, Steel * 0.7f),
                (0.9f, 0.28f, Earth), (0.9f, 0.01f, Sand));
        return car.Box(new(0, Floor + 0.1f, -0.8f), new(1.3f, 0.7f, 0.7f), Thatch);
    }

    private static Shape Plundered(Shape car) => car.Box(new(0.2f, Floor + 0.1f, -0.6f), new(0.7f, 0.3f, 0.6f), Thatch * 0.6f, 0.8f, 25)
        .Tube(new(-0.5f, Floor + 0.2f, 0.6f), new(0.5f, Floor + 0.9f, 0.1f), 0.06f, 0.03f, Ink, DarkTimber);

    private static Shape Festive(Shape car)
    {
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            car.Tube(new(side * 0.82f, Floor, -1.2f), new(side * 0.82f, 2.7f, -1.2f), 0.045f, 0.04f, Gold, Gold)
                .Ball(new(side * 0.82f, 2.8f, -1.2f), new(0.2f, 0.22f, 0.2f), Cloth, Glow);
            // The blossoms run from z -1.1 to 1.1, inside the boards' ends at 1.25.
            for (var i = 0; i < 5; i++)
                car.Ball(new(side * 0.86f, Floor + 0.55f, i * 0.55f - 1.1f), new(0.14f, 0.12f, 0.16f), Blossom * 0.9f, Blossom, 6, 4);
        }
        return car;
    }

    private static Shape WithGifts(Shape car) =>
        car.Box(new(0, Floor + 0.1f, 0.5f), new(1.2f, 0.7f, 0.9f), Gold).Box(new(0, Floor + 0.1f, -0.6f), new(1.3f, 0.9f, 1), Tiles)
        .Box(new(0, Floor + 1, -0.6f), new(0.7f, 0.45f, 0.6f), Blossom, 1, 20);
}
