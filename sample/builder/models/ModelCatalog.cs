using Mirad.Maths;
using static Mirad.Sample.Palette;

namespace Mirad.Sample;

/// <summary>Every model of the world by the name under which the game loads it.</summary>
internal static class ModelCatalog
{
    public static IEnumerable<(string Path, byte[] Bytes)> All()
    {
        foreach (var thing in Scenery.All.Values.Where(thing => thing.Shape.Corners.Count > 0))
            yield return ($"Scenery/{thing.Name}", ModelFile.WriteScenery(thing.Shape));
        foreach (var sky in SkyDome.All) yield return (sky.Model, ModelFile.Write(("sky", sky.Make())));
        yield return ("Scenery/ring",
            ModelFile.Write(("lit", new Shape().Turn(default, 24, (0, 9, Meadow), (0, 4.6f, Meadow), (0, 4.4f, Sand), (0, 0.01f, Paving)))));
        yield return ("Scenery/pond", ModelFile.Write(("water", new Shape().Turn(default, 40, (0, 1, Color.White), (0, 0.01f, Color.White)))));

        foreach (var (name, light) in Lights.All()) yield return ($"Effects/{name}", ModelFile.Write(("light", light)));

        yield return ("Prefabs/Players/Hero_bones", People.Skeleton());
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

    /// <summary>A ring of light over a stone.</summary>
    private static byte[] Portal()
    {
        ModelFile.Bone[] bones = [new("foot", -1, default), new("ring", 0, new(0, 1.5f, 0)), new("core", 0, new(0, 1.5f, 0))];
        var foot = new Shape().Turn(default, 12, (0, 1.5f, Stone * 0.8f), (0.18f, 1.4f, Stone), (0.2f, 1.1f, Gold), (0.24f, 1.05f, Stone * 1.05f),
            (0.24f, 0.02f, Water));
        var light = new Shape { Bone = 1 };
        for (var i = 0; i < 12; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 12);
            light.Ball(new(cos * 1.2f, 1.5f + sin * 1.2f, 0), new(0.17f, 0.17f, 0.1f), Water, Glow, 7, 5);
        }
        light.Bone = 2;
        light.Turn(new(0, 1.5f, 0), 10, (-0.9f, 0.02f, Water), (-0.3f, 0.3f, FarHills), (0, 0.38f, Glow), (0.3f, 0.3f, FarHills),
            (0.9f, 0.02f, Water));
        var moves = new Moves(bones);
        moves.Add("idle", 4, (pose, time) => pose.Turn("ring", 0, 0, time * 360).Turn("core", 0, time * 360, 0)).Also("idle", "born");
        return ModelFile.Write(bones, [("stone", "figure", foot), ("light", "glow", light)], moves.Clips);
    }
}
