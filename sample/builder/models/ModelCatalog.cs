/*
 * Yields the models of the world one after another as finished bytes, paired with a path. All is
 * an iterator, so a model is built only when the caller asks for the next one, and a second
 * enumeration builds them anew. Simple shapes are put together in place and pass through
 * ModelFile, while helpers such as People return bytes that are already written. Portal is the one
 * model composed here with bones and clips: it places its light with At, samples its motion
 * through Moves and hands both to ModelFile.Write.
 */
using Mirad.Maths;
using static Mirad.Sample.Palette;

namespace Mirad.Sample;

/// <summary>Every model of the world by the name under which the game loads it.</summary>
internal static class ModelCatalog
{
    public static IEnumerable<(string Path, byte[] Bytes)> All()
    {
        // A shape without corners would leave ModelFile.Accessor no positions to take a minimum
        // of, and Min throws on an empty sequence.
        foreach (var thing in Scenery.All.Values.Where(thing => thing.Shape.Corners.Count > 0))
            yield return ($"Scenery/{thing.Name}", ModelFile.WriteScenery(thing.Shape));
        // Hours may share a sky, so Distinct keeps the same path from being yielded once for each
        // of them.
        foreach (var sky in Hour.All.Values.Select(hour => hour.Sky).Distinct()) yield return (sky.Model, ModelFile.Write(("sky", sky.Make())));
        yield return ("Scenery/ring",
            ModelFile.Write(("lit", new Shape().Turn(default, 24, (0, 9, Meadow), (0, 4.6f, Meadow), (0, 4.4f, Sand), (0, 0.01f, Paving)))));
        yield return ("Scenery/pond", ModelFile.Write(("water", new Shape().Turn(default, 40, (0, 1, Color.White), (0, 0.01f, Color.White)))));

        foreach (var (name, light) in Lights.All()) yield return ($"Effects/{name}", ModelFile.Write(("light", light)));

        yield return ("Prefabs/Players/Hero_bones", People.Skeleton());
        // Clothes and whole figure are built from the same look, so the hero is dressed alike in
        // both. The clothes carry no clips and rely on the skeleton above, which has the same
        // bones.
        People.Look hero = new(new(0.29f, 0.49f, 0.68f, 1), Plaster, new(0.24f, 0.2f, 0.26f, 1));
        yield return ("Prefabs/Players/Hero_clothes", People.Clothes(hero));
        yield return ("Prefabs/Players/Hero_whole", People.Whole(hero, Feast.AddEating));
        yield return ("Prefabs/Weapons/Sword", People.Sword());
        yield return ("Prefabs/Wings/Dawn", Wings.Make());
        yield return ("Prefabs/Mounts/Snowpelt", Beasts.Make(new(Plaster, Color.White, 1.5f, Mane: Color.White, Saddle: true)));
        yield return ("Prefabs/Npcs/Keeper", People.Whole(new(Moss, Sand, PaleFur, Beard: true, Hat: true)));
        yield return ("Prefabs/Npcs/Smith", People.Whole(new(Leather, Earth, RedTiles * 0.75f, LongHair: true)));
        yield return ("Prefabs/Npcs/Herbalist", People.Whole(new(Blossom, Plaster, Thatch * 0.85f, LongHair: true, Hat: true)));
        yield return ("Prefabs/Npcs/Guard", People.Whole(new(Cloth, Gold, Ink, Armour: true)));
        yield return ("Prefabs/Monsters/Wolf", Beasts.Make(new(Fur, PaleFur, IsFierce: true)));
        yield return ("Prefabs/Monsters/Boar", Beasts.Make(new(DarkTimber, Leather, 1.02f, IsBoar: true)));
        yield return ("Prefabs/Monsters/Ashmane", Beasts.Make(new(Fur, Ink * 1.6f, 1.75f, IsFierce: true, Mane: Ash)));
        yield return ("Prefabs/Monsters/Fox", Beasts.Make(new(new(0.88f, 0.45f, 0.18f, 1), Plaster, 0.55f)));
        yield return ("Prefabs/Items/Herb", Finds.Herb());
        yield return ("Prefabs/Items/Lantern", Finds.Lantern());
        yield return ("Prefabs/Items/Moth", Finds.Moth());
        yield return ("Prefabs/Items/Buckler", Finds.Buckler());
        yield return ("Prefabs/Items/Spring", Finds.Spring(Water));
        yield return ("Prefabs/Items/SunSpring", Finds.Spring(Glow));
        yield return ("Prefabs/Items/Chest", Finds.Chest());
        yield return ("Prefabs/PlaceHolder/PlaceHolder_weapon",
            ModelFile.Write(("figure", new Shape().Box(default, new(0.04f, 0.6f, 0.04f), Steel))));
        foreach (var model in Cars.All().Concat(Feast.All())) yield return model;
        yield return ("Prefabs/Items/Portal", Portal());
    }

    /// <summary>A ring of light over a stone, in which more light whirls. One sees through it who stands behind.</summary>
    private static byte[] Portal()
    {
        const int Pearls = 12, Columns = 36, Arms = 3;
        const float Radius = 1.25f;
        Vector3 middle = new(0, 1.5f, 0);
        // Ring and core rest at the middle of the portal, so their rotations spin them in place
        // instead of swinging them around the foot. Shapes refer to these bones by index, as in
        // Bone = 2 for the core.
        ModelFile.Bone[] bones = [new("foot", -1, default), new("ring", 0, middle), new("core", 0, middle)];
        var foot = new Shape().Turn(default, 12, (0, 1.5f, Stone * 0.8f), (0.18f, 1.4f, Stone), (0.2f, 1.1f, Gold), (0.24f, 1.05f, Stone * 1.05f),
            (0.24f, 0.02f, Water));
        var ring = new Shape { Bone = 1 }.Sheet(Columns, 6, (column, line) =>
        {
            var (side, away) = MathF.SinCos(line * MathF.Tau / 6);
            return (At(column * (float)Pearls / Columns, Radius + away * 0.05f) + new Vector3(0, 0, side * 0.05f), Glow);
        });
        for (var i = 0; i < Pearls; i++) ring.Ball(At(i, Radius), new(0.11f, 0.11f, 0.11f), Water, Glow, 7, 5);

        (float Radius, float Strength)[] rings = [(0.02f, 1), (0.35f, 0.75f), (0.7f, 0.5f), (1, 0.4f), (Radius, 0.6f)];
        // The lambda uses line as an index into rings, hence one step fewer than there are
        // entries: 5 radii make 4 bands.
        var whirl = new Shape { Bone = 2, IsClear = true }.Sheet(Columns, rings.Length - 1, (column, line) =>
        {
            var (radius, strength) = rings[line];
            // Swings between 0.2 and 1, three times around the circle. Subtracting radius * 4
            // shifts the bright places as the radius grows, which bends them into spirals: at
            // radius 0 column 0 is brightest, and column 6, half a wave on, is at 0.2.
            var arm = 0.6f + 0.4f * MathF.Cos(Arms * MathF.Tau * column / Columns - radius * 4);
            return (At(column * (float)Pearls / Columns, radius), Color.White.WithAlpha(strength * arm));
        });
        var moves = new Moves(bones);
        // Both bones make whole turns, one forwards and two backwards, so the end of the clip
        // meets its start without a jump.
        moves.Add("idle", 8, (pose, time) => pose.Turn("ring", 0, 0, time * 360).Turn("core", 0, 0, time * -720)).Also("idle", "born");
        return ModelFile.Write(bones, [("stone", "figure", foot), ("light", "glow", ring), ("whirl", "portal", whirl)], moves.Clips);

        Vector3 At(float pearl, float radius)
        {
            // Angles are counted in pearls, 12 to the circle. The sheets convert their columns to
            // that: column 36 becomes 36 * 12 / 36 = 12, the same place as column 0.
            var (sin, cos) = MathF.SinCos(pearl * MathF.Tau / Pearls);
            return middle + new Vector3(cos * radius, sin * radius, 0);
        }
    }
}
