/*
 * Turns one map's source into the files that the client loads for it: scene, meshes, lightmap,
 * path grid, waypoints, map data and the panels' picture. AddTo runs the steps: the terrain places
 * the objects, then small ones are merged into patches while large ones stay separate. The scene
 * and the list of hiders fill up on the way, so both must be complete before they are written.
 * CheckReachable throws a SourceException if players can't get to a target. Thing, Element and
 * Value build the XML of the map data, and Text formats numbers for it and the scene.
 */
using System.Globalization;
using System.Xml.Linq;
using Mirad.Maths;
using Mirad.Sample.Art;

namespace Mirad.Sample;

/// <summary>Builds a map's scene, path grid, waypoints and list of placed objects from its source.</summary>
internal static class MapFiles
{
    public const string LoginScene = "chuangjianjiemian02";

    /// <summary>
    /// Side of the square cells, in metres, whose small things AddPatches merges into one mesh.
    /// </summary>
    private const float PatchSize = 40;

    /// <summary>
    /// Lifts the statues in TaskGoals from the ground to the top of their plinths.
    /// </summary>
    private const float PlinthHeight = 0.9f;

    /// <summary>
    /// Ids in the map data of client-run maps. Monsters count from 1, so their ids stay below the
    /// trigger's up to 99 monsters.
    /// </summary>
    private const int ActivationTrigger = 100, FirstMachine = 200;

    /// <summary>All layers but 5 to 16, which the interface's own cameras draw.</summary>
    private const int WithoutInterface = ~0x1FFE0;

    /// <param name="view">Null for a map that no table names yet.</param>
    /// <returns>The picture that the map panels show, and its width in pixels.</returns>
    public static (string Picture, int Width) AddTo(FileSet files, MapSource map, View? view)
    {
        var terrain = new Terrain(map);
        // Keep this full list besides the filtered one below: AddLights needs the things without a
        // shape for their effects.
        var placed = terrain.ScatterObjects();
        // Fireflies have no shape, only light.
        var things = placed.FindAll(thing => thing.Kind.Shape.Corners.Count > 0);
        var hour = map.Hour;
        var scene = new XElement("Scene",
            new XElement("Surroundings", new XAttribute("name", "Air"), new XAttribute("fogStart", Text(map.Fog.From)),
                new XAttribute("fogEnd", Text(map.Fog.To)),
                new XAttribute("fogColor", hour.Haze), new XAttribute("ambient", hour.Ambient)),
            new XElement("Light", new XAttribute("name", "Sun"), new XAttribute("rot", $"{Text(hour.SunAngles.x)} {Text(hour.SunAngles.y)} 0"),
                new XAttribute("color", hour.Sun), new XAttribute("intensity", Text(hour.SunStrength))),
            new XElement("MeshRenderer", new XAttribute("name", "Sky"), new XAttribute("pos", Place(MapSource.Middle, 0)),
                new XAttribute("sharedMaterials", "Materials/sky"), new XElement("c.MeshFilter", new XAttribute("sharedMesh", hour.Sky.Model))),
            // Drawn last, as much of it lies behind houses and trees.
            new XElement("MeshRenderer", new XAttribute("name", "Ground"), new XAttribute("layer", "TerrainMesh"), new XAttribute("sortingOrder", 1),
                new XAttribute("sharedMaterials", "Materials/lit"),
                new XElement("c.MeshFilter", new XAttribute("sharedMesh", $"Maps/{map.Name}/ground")), new XElement("c.MeshCollider")));
        var ground = terrain.Surface();
        if (map.HasLightmap)
        {
            var light = new Lightmap(map, terrain, hour);
            // Must be set before the mesh is written below, as it supplies the ground's lightmap
            // coordinates.
            ground.InLightmap = light.UvOf;
            files.Add($"resources/LightMaps/{map.Name}/0/{map.Name}_color_0.png", light.Paint(things.Where(thing => !IsPlant(thing))));
            files.Add($"LightMaps/{map.Name}/0/lightmapAssets.bin", Lightmap.Places("Ground"));
        }
        files.Add($"resources/Maps/{map.Name}/ground.glb", ModelFile.Write(("lit", ground)));

        foreach (var pond in map.Ponds)
        {
            scene.Add(new XElement("MeshRenderer", new XAttribute("name", "Pond"),
                new XAttribute("pos", Place(pond.Center, terrain.WaterLevel(pond))),
                new XAttribute("scale", Text(pond.Radius)), new XAttribute("sharedMaterials", "Materials/water"),
                    new XElement("c.MeshFilter", new XAttribute("sharedMesh", "Scenery/pond")),
                new XElement("c.WaterHelper")));
        }
        // What fades or is seen from afar has an object of its own. One for each of the others would be too expensive.
        var bySize = things.ToLookup(thing => IsPlant(thing) || !IsLandmark(thing) && view?.Behind(thing) == null);
        // True means small: plants, and whatever is neither a landmark nor has an area behind it
        // where the view would hide the player. Without a view, only IsPlant and IsLandmark
        // decide. A lookup gives an empty sequence for a missing key, so a map may lack either
        // group.
        var (small, large) = (bySize[true], bySize[false]);
        AddPatches(files, scene, map, small, terrain);
        var yaw = view?.Yaw ?? 0;
        AddLights(files, scene, map, placed, small, terrain, yaw);
        var hiders = new List<XElement>();
        foreach (var thing in large)
        {
            var shape = Visible($"Scenery/{thing.Name}", thing.Kind.Shape.HasShine ? "Materials/lit;Materials/glow" : "Materials/lit");
            scene.Add(shape);
            // The count includes the element just added and grows with each one, so two houses get
            // different names, such as "house 12" and "house 15". The hider finds its object by
            // this name.
            var name = $"{thing.Name} {scene.Elements().Count()}";
            // The box behind the object follows the camera's yaw, not the object's own turn. The
            // number of hiders so far makes the ids consecutive.
            if (view?.Behind(thing) is var (middle, size)) hiders.Add(Hider(name, middle, size, view.Yaw, hiders.Count));
            shape.Add(new XAttribute("name", name), new XAttribute("pos", Place(thing.At, terrain.HeightAt(thing.At.x, thing.At.y))),
                new XAttribute("rot", $"0 {Text(thing.Turn)} 0"), new XAttribute("scale", Text(thing.Size)));
            if (map.Hour.LampLight == 0 || thing.Kind.Shape.Lamps.Count == 0) continue;
            var halos = $"Maps/{map.Name}/halos_{scene.Elements().Count()}";
            // The halo becomes a child of the turned object, so the object's turn is taken off
            // first. With the camera at 30 and the object at 90 degrees, the mesh is built at -60
            // and ends up at 30.
            files.Add($"resources/{halos}.glb", ModelFile.Write(("halo", Halos(thing.Kind.Shape, yaw - thing.Turn))));
            shape.Add(Visible(halos, "Materials/halo"));
        }
        files.Add($"resources/Scenes/{map.Name}.scene.xml", XmlText.Bytes(scene));
        // Comes after the loops above, as the login's scene is a copy of the finished city.
        if (map.Name == "City") files.Add($"resources/Scenes/{LoginScene}.scene.xml", XmlText.Bytes(LoginView(files, scene, map)));

        var (walkable, corner) = terrain.PathGrid(things);
        // Runs before the grid and waypoints are added, and throws on the first problem it finds.
        CheckReachable(map, walkable, corner);
        // Cells are half a metre wide, so 400 rows make an extent of 200 m. The 0.5 passed to
        // PathGridFile and the factor 2 in Cell rest on the same size.
        var (picture, extent) = ($"Textures/png/Maps/{map.Name}", walkable.GetLength(0) / 2);
        files.Add($"resources/{picture}.png", Paintings.Map(new(corner, corner), extent, MapSource.Middle, map.Size, terrain.ColorAt,
            [
                .. map.Ponds.Select(pond => new Paintings.Mark(pond.Center, pond.Radius * 2, pond.Radius * 2, 0, Palette.Water, IsRound: true)),
                .. things.Where(thing => thing.Kind.Width > 0).Select(MarkOf),
            ]));
        files.Add($"PathGrid/{map.Name}.bin", PathGridFile.Write(map.Name, walkable, 0.5f, corner, corner));
        files.Add($"MapInfo/{map.Name}_wayPoint.bytes", WaypointFile.Write(Waypoints(map)));
        files.Add($"MapInfo/{map.Name}.xml", MapInfo(map, terrain, hiders));
        files.Add($"SceneInfo/{map.Name}_Info.bytes", SceneBlocksFile.Write([]));
        files.Add($"SceneInfo/{map.Name}_lightInfo.bytes",
            LightFile.Write([.. map.Lights.Select(light =>
                new LightFile.Lamp(terrain.On(light.At), Palette.Lights[light.Color], light.Strength))]));
        return (picture, extent * Paintings.MapPixelsPerMetre);
    }

    /// <summary>Merges small things with their neighbours.</summary>
    private static void AddPatches(FileSet files, XElement scene, MapSource map, IEnumerable<MapSource.Placed> things, Terrain terrain)
    {
        // Floor keeps the cells equally wide on both sides of 0: x = -10 falls into cell -1 and x
        // = 10 into cell 0, while a plain cast would put both into 0. Sorting by cell fixes the
        // order of the scene's elements.
        foreach (var patch in things.GroupBy(thing => ((int)MathF.Floor(thing.At.x / PatchSize), (int)MathF.Floor(thing.At.y / PatchSize)))
            .OrderBy(patch => patch.Key))
        {
            var name = $"Maps/{map.Name}/patch_{patch.Key.Item1}_{patch.Key.Item2}";
            // Leaves out the shining parts, which AddLights puts into the "lamps" mesh with its
            // own material. The corners already have scene positions, so the patch needs none.
            files.Add($"resources/{name}.glb", ModelFile.Write(("lit", Merge(patch, terrain).Part(shines: false))));
            scene.Add(new XElement("Use", new XAttribute("src", name)));
        }
    }

    /// <summary>Adds the lamps of all small things as one mesh, their halos as another, and what moves, such as flames.</summary>
    private static void AddLights(FileSet files, XElement scene, MapSource map, IEnumerable<MapSource.Placed> things,
        IEnumerable<MapSource.Placed> small, Terrain terrain, float yaw)
    {
        // Only small things are merged here. Large ones carry their glow and halos in their own
        // objects, so passing them too would draw their lamps twice.
        var lit = Merge(small.Where(thing => thing.Kind.Shape.HasShine), terrain);
        var (lamps, halos) = (lit.Part(shines: true), map.Hour.LampLight > 0 ? Halos(lit, yaw) : new());
        foreach (var (name, material, shape) in (ReadOnlySpan<(string, string, Shape)>)[("lamps", "glow", lamps), ("halos", "halo", halos)])
        {
            // Without lamps, or halos by day, there is neither a file nor a reference to one.
            if (shape.Corners.Count == 0) continue;
            files.Add($"resources/Maps/{map.Name}/{name}.glb", ModelFile.Write((material, shape)));
            scene.Add(new XElement("Use", new XAttribute("src", $"Maps/{map.Name}/{name}")));
        }
        // Goes through all placed things, large ones and those without a shape included. The
        // effect's height is measured on the unscaled model, so it grows with the thing.
        foreach (var thing in things)
        {
            if (thing.Kind.Effect is var (template, height))
                scene.Add(new XElement("Use", new XAttribute("src", template),
                    new XAttribute("pos", Place(thing.At, terrain.On(thing.At).y + height * thing.Size))));
        }
    }

    /// <summary>
    /// Moves, turns and scales each shape to its place on the ground, so the result is in scene
    /// coordinates and belongs at the origin.
    /// </summary>
    private static Shape Merge(IEnumerable<MapSource.Placed> things, Terrain terrain)
    {
        var shape = new Shape();
        foreach (var thing in things) shape.Add(thing.Kind.Shape, terrain.On(thing.At), thing.Turn, thing.Size);
        return shape;
    }

    /// <summary>The game culls distant objects, except those on the ground's layer. Buildings and their lights must stay visible.</summary>
    private static XElement Visible(string mesh, string materials) =>
        new("MeshRenderer", new XAttribute("layer", "TerrainMesh"), new XAttribute("sharedMaterials", materials),
            new XElement("c.MeshFilter", new XAttribute("sharedMesh", mesh)));

    /// <param name="yaw">The side to which the map's camera looks. Nobody would see them from their edges.</param>
    private static Shape Halos(Shape lit, float yaw)
    {
        var halos = new Shape { IsClear = true };
        // The lamps' positions are in the shape's own coordinates, so the yaw must be too: the
        // camera's for a merged shape, the difference to the object's turn for a single one.
        foreach (var lamp in lit.Lamps) halos.Add(Lights.Halo, lamp, yaw);
        return halos;
    }

    /// <summary>The city as the login's background, with its own camera. The game removes cameras named "Main Camera".</summary>
    private static XElement LoginView(FileSet files, XElement city, MapSource map)
    {
        // A deep copy, so the new material and the camera don't get into the city's own scene.
        var view = new XElement(city);
        if (map.HasLightmap)
        {
            // The game sets a lightmap together with a map's weather, which the login hasn't. Its ground has the same picture as a texture.
            const string Ground = "Maps/City/ground_of_login";
            // The colour of 2 makes up for the lightmap's halved brightness: light of 0.8 is
            // stored as 0.4 and shown as 0.8 again. The texture is the file that AddTo writes for
            // the lightmap.
            files.Add($"resources/{Ground}.mat.xml", XmlText.Bytes(new XElement("Material", new XAttribute("shader", "Carvane/NoLit/UnlitTexture"),
                new XAttribute("_MainTex", "LightMaps/City/0/City_color_0"), new XAttribute("_Color", "2 2 2 1"))));
            // Single throws unless exactly one element directly below the scene is called
            // "Ground", so renaming it in AddTo breaks the login.
            view.Elements().Single(element => element.Attribute("name")?.Value == "Ground").SetAttributeValue("sharedMaterials", Ground);
        }
        view.Add(new XElement("Camera", new XAttribute("name", "View"),
            new XAttribute("pos", Place(MapSource.Middle + new Vector2(-4.5f, -23.5f), 4.2f)), new XAttribute("rot", "6 12 0"),
            new XAttribute("fieldOfView", 46), new XAttribute("far", 400), new XAttribute("cullingMask", WithoutInterface)));
        return view;
    }

    /// <summary>
    /// Describes how a thing looks on the map picture: its scaled footprint, its turn and a colour
    /// by its name. Names not listed here count as timber, so new scenery of another material needs
    /// an entry.
    /// </summary>
    private static Paintings.Mark MarkOf(MapSource.Placed thing)
    {
        var (width, depth) = (thing.Kind.Width * thing.Size, thing.Kind.Depth * thing.Size);
        var color = thing.Name switch
        {
            "house" or "tower" or "hall" or "stall_blue" => Palette.Tiles,
            "house_red" or "longhouse" => Palette.RedTiles,
            "stall" => Palette.Cloth,
            "tree_blossom" => Palette.Blossom,
            "tree_gold" => Palette.Autumn,
            "pine" => Palette.Pine,
            "tree" => Palette.Leaf,
            "rock" or "boulder" or "wall" or "well" or "plinth" => Palette.Stone,
            _ when thing.Name.StartsWith("pillar") => Palette.Stone,
            _ => Palette.Timber,
        };
        // Scenery has the width of the trunk; the map shows the crown.
        var isTree = Scenery.IsTree(thing.Name);
        if (isTree) width = depth = 3 * thing.Size;
        return new(thing.At, width, depth, thing.Turn, color, isTree || thing.Name is "well" or "rock" or "boulder"
            || thing.Name.StartsWith("pillar"));
    }

    /// <summary>
    /// Plants cast no shadow in the lightmap and are merged into patches even where they would hide
    /// the player.
    /// </summary>
    private static bool IsPlant(MapSource.Placed thing) => thing.Name is "grass" or "straw" or "flowers" or "bush";

    /// <summary>
    /// Compares the width of the kind, before scaling, so a thing's size doesn't change its group.
    /// A width of exactly 4 isn't enough.
    /// </summary>
    private static bool IsLandmark(MapSource.Placed thing) =>
        thing.Kind.Width > 4 || Scenery.IsTree(thing.Name)
        || thing.Name is "gate" or "arch" or "bridge" or "well" or "stall" or "stall_blue";

    /// <summary>Checks that players can reach all targets. The game links waypoints only by free straight lines.</summary>
    private static void CheckReachable(MapSource map, bool[,] walkable, float corner)
    {
        // Ten samples per metre are five per cell along an axis, so a line steps over little more
        // than the corner of a blocked cell.
        const int LooksPerMetre = 10;
        var reached = new bool[walkable.GetLength(0), walkable.GetLength(1)];
        // Floods the grid from the start with a stack of its own, as recursion could get too deep
        // on a large map.
        var open = new Stack<(int Row, int Column)>([Cell(map.Start)]);
        while (open.TryPop(out var cell))
        {
            // Neighbours are pushed unchecked, so cells beyond the edge are dropped here.
            if (cell.Row < 0 || cell.Column < 0 || cell.Row >= walkable.GetLength(0) || cell.Column >= walkable.GetLength(1))
                continue;
            if (!walkable[cell.Row, cell.Column] || reached[cell.Row, cell.Column]) continue;
            reached[cell.Row, cell.Column] = true;
            // Without diagonal steps, the flood can't slip between two blocked cells that touch at
            // a corner.
            foreach (var (row, column) in (ReadOnlySpan<(int, int)>)[(1, 0), (-1, 0), (0, 1), (0, -1)])
                open.Push((cell.Row + row, cell.Column + column));
        }
        // Gathers what players must get to, with a name for the error message. Both ends of a pad
        // count, as players have to walk on from where they land.
        List<(string What, Vector2 At)> goals = map.Points.Select(point => (point.Name, point.At))
            .Concat(map.Npcs.Concat(map.Givers).Concat(map.Monsters).Concat(map.Places).Concat(map.Machines)
                .Select(being => (being.Data.ToString(), being.At)))
            .Concat(map.Collections.Select(find => (find.Data.ToString(), find.At)))
            .Concat(map.Pads.SelectMany(pad => ((string, Vector2)[])[($"pad {pad.Id}", pad.At), ($"the end of pad {pad.Id}", pad.To)]))
            .Concat(map.Gates.Select(gate => ($"gate {gate.Data}", gate.At))).ToList();
        foreach (var (what, at) in goals)
        {
            // With a corner at -50, a place at 3.3 is in cell (int)(53.3 * 2) = 106. Rows follow
            // the map's y, columns its x.
            var (row, column) = Cell(at);
            if (row < 0 || column < 0 || row >= reached.GetLength(0) || column >= reached.GetLength(1) || !reached[row, column])
                throw new SourceException(map.File, 0,
                    $"there is no path from the start to {what} at {at.x - MapSource.Middle.x} {at.y - MapSource.Middle.y}.");
        }
        // Must follow the loop above: IsFree reads the grid without checking bounds, and that loop
        // has shown that these points lie inside.
        foreach (var point in map.Points)
        {
            if (map.Points.Find(other => point.Links.Contains(other.Name) && !IsFree(point.At, other.At)) is { } behind)
                throw new SourceException(map.File, 0, $"an obstacle lies between {point.Name} and {behind.Name}.");
        }
        // Automatic walking would enter the jump pad again and again.
        foreach (var pad in map.Pads)
        {
            // Leaves out the pad itself and whatever shares its place, as a way that starts or
            // ends there has to touch it.
            var others = goals.FindAll(goal => goal.At != pad.At);
            foreach (var from in others)
            {
                // Places must differ, because IsNear divides by the squared length of the way. If
                // nothing matches, Find returns a default tuple, whose What is null.
                var to = others.Find(to => to.At != from.At && IsNear(pad.At, from.At, to.At) && IsFree(from.At, to.At));
                if (to.What != null) throw new SourceException(map.File, pad.Line, $"pad {pad.Id} lies on the way from {from.What} to {to.What}.");
            }
        }

        static bool IsNear(Vector2 pad, Vector2 from, Vector2 to)
        {
            const float Reach = 2;
            var way = to - from;
            // Measures the distance to the nearest point of the way; the clamp keeps that point
            // between the ends. From (0, 0) to (10, 0) with a pad at (4, 1.5), the share is 40 /
            // 100 = 0.4, the nearest point (4, 0) and the distance 1.5, which is too near.
            return Vector2.Distance(pad, from + way * Math.Clamp(Vector2.Dot(pad - from, way) / way.LengthSquared, 0, 1)) < Reach;
        }

        bool IsFree(Vector2 from, Vector2 to)
        {
            // The added 1 avoids a division by zero for very short ways. A way of 3 m gets 31
            // samples, from its start to just before its end.
            var steps = (int)(Vector2.Distance(from, to) * LooksPerMetre) + 1;
            return Enumerable.Range(0, steps).Select(step => Cell(from + (to - from) * step / steps)).All(cell => walkable[cell.Row, cell.Column]);
        }

        (int Row, int Column) Cell(Vector2 at) => ((int)((at.y - corner) * 2), (int)((at.x - corner) * 2));
    }

    /// <summary>
    /// Turns links by name into links by index, entered at both ends. The indices are positions in
    /// map.Points, so the order must stay the same.
    /// </summary>
    private static List<WaypointFile.Point> Waypoints(MapSource map)
    {
        var points = map.Points.Select(point => new WaypointFile.Point(point.Name, point.At.x, point.At.y, [])).ToList();
        for (var i = 0; i < points.Count; i++)
        {
            foreach (var link in map.Points[i].Links)
            {
                // A link must name an existing point, as FindIndex gives -1 otherwise and the
                // indexing below throws.
                var other = points.FindIndex(point => point.Name == link);
                if (!points[i].Links.Contains(other)) points[i].Links.Add(other);
                // The checks avoid doubles when two points name each other. The order counts too:
                // a start point faces its first link, which can come from an earlier point that
                // links to it.
                if (!points[other].Links.Contains(i)) points[other].Links.Add(i);
            }
        }
        return points;
    }

    /// <summary>
    /// The objects that the map's own data contains. Where the client runs the fight, these are its monsters and the trigger in the middle that
    /// activates them.
    /// </summary>
    private static byte[] MapInfo(MapSource map, Terrain terrain, List<XElement> hiders)
    {
        // Stands at the origin without a turn, so its children can use scene positions.
        var root = Thing("MapInfo", default, 0);
        root.Add(TaskGoals(map, terrain));
        foreach (var (number, at, _) in map.Places)
        {
            var place = Thing($"Place{number}", terrain.On(at), 0);
            place.Add(Element("PlacePoint", number));
            root.Add(place);
        }
        root.Add(map.Showers.SelectMany(Shower));
        root.Add(map.Pads.Select(pad => JumpPad(pad, terrain)));
        root.Add(hiders);
        // Other maps end here, without monsters, machines or trigger.
        if (!map.IsClientRun) return XmlText.Bytes(root);
        for (var i = 0; i < map.Monsters.Count; i++)
        {
            var monster = map.Monsters[i];
            var thing = Thing($"Monster{i + 1}", terrain.On(monster.At), monster.Turn);
            // The first number is the element's id on this map, which the trigger below refers to;
            // m_dataId is the monster's number from the source.
            thing.Add(Element("MonsterStub", i + 1, Value("m_dataId", "Atom", "System.Int32", monster.Data)));
            root.Add(thing);
        }
        root.Add(map.Machines.Select((machine, i) =>
        {
            var thing = Thing($"Machine{i + 1}", terrain.On(machine.At), machine.Turn);
            thing.Add(Element("MachineTrap", FirstMachine + i, Value("m_dataId", "Atom", "System.Int32", machine.Data)));
            return thing;
        }));
        var wake = Thing("Wake", terrain.On(MapSource.Middle), 0);
        // The trigger sends the ids 1 to the number of monsters as arguments, so they must match
        // the ids given in the loop above. Machines aren't among them.
        wake.Add(new XElement("component", new XAttribute("type", "SphereCollider"), new XAttribute("value", "True,0,1,0,6")),
            Element("Trigger", ActivationTrigger,
                Value("m_volumeType", "Enum", "MapElement.TriggerVolume+VolumeType", "Sphere"),
                Value("m_inMessageId", "String", "System.String", "ActiveMapObject"),
                new XElement("m_inArgs", new XAttribute("type", "List"),
                    new XAttribute("valueType", "System.Collections.Generic.List`1[System.String]"), new XAttribute("count", map.Monsters.Count),
                    map.Monsters.Select((_, i) => Value("item", "String", "System.String", i + 1))),
                Value("m_totalTriggerCount", "Atom", "System.Int32", 1)));
        root.Add(wake);
        return XmlText.Bytes(root);
    }

    /// <summary>Fades out an object while the player is behind it.</summary>
    private static XElement Hider(string name, Vector2 middle, Vector2 size, float turn, int number)
    {
        // Ids start above those of the rain, which begin at 9000 and 9500.
        const int FirstHider = 10000, Height = 40;
        var place = Thing($"Behind {name}", new(middle.x, 0, middle.y), turn);
        place.Add(
            new XElement("component", new XAttribute("type", "BoxCollider"),
                new XAttribute("value", $"True,0,0,0,{Text(size.x)},{Height},{Text(size.y)}")),
            Element("SceneObjectHider", FirstHider + number, new XElement("m_objectList", new XAttribute("type", "List"),
                new XAttribute("valueType", "System.Collections.Generic.List`1[System.String]"), new XAttribute("count", 1),
                Value("item", "String", "System.String", name))));
        return place;
    }

    private static XElement JumpPad(MapSource.Pad pad, Terrain terrain)
    {
        // The pad stands on the ground, and the target gets the ground's height at its own place.
        // A map position's y is the scene's z.
        var thing = Thing($"Pad{pad.Id}", terrain.On(pad.At), 0);
        thing.Add(new XElement("component", new XAttribute("type", "SphereCollider"), new XAttribute("value", "True,0,1,0,1.2")),
            Element("JumpTrigger", pad.Id, Value("m_volumeType", "Enum", "MapElement.TriggerVolume+VolumeType", "Sphere"),
                Value("m_vfxPath", "String", "System.String", "Prefabs/VFX/Common/pad"),
                new XElement("m_targetPosition", new XAttribute("type", "NonAton"), new XAttribute("valueType", "Vector3"),
                    Value("x", "Atom", "System.Single", Text(pad.To.x)),
                        Value("y", "Atom", "System.Single", Text(terrain.HeightAt(pad.To.x, pad.To.y))),
                    Value("z", "Atom", "System.Single", Text(pad.To.y)))));
        return thing;
    }

    /// <summary>Rain for one square. The drops animate their object, so the splashes need a separate one.</summary>
    private static IEnumerable<XElement> Shower(Vector2 at, int number)
    {
        // Drops and splashes of a square have ids 500 apart, so up to 500 squares fit without a
        // clash.
        const int FirstDrops = 9000, FirstSplashes = 9500;
        return [Box("Rain", FirstDrops, "m_rainMesh", "falling_rain"), Box("RainDrop", FirstSplashes, "m_rainDropMesh", "splashes")];

        XElement Box(string kind, int firstId, string field, string mesh)
        {
            // Squares share the same meshes; a quarter turn more for each makes neighbours look
            // different.
            var thing = Thing($"{kind}{number + 1}", new(at.x, 0, at.y), number * 90);
            thing.Add(Element(kind + "Box", firstId + number, Value(field, "String", "System.String", "Effects/" + mesh),
                Value("m_boxSize", "Atom", "System.Single", Text(Lights.RainWidth)),
                    Value("m_boxHeight", "Atom", "System.Single", Text(Lights.RainHeight))));
            return thing;
        }
    }

    /// <summary>The targets of tasks: NPCs have the id of their row, gate triggers that of the map behind them.</summary>
    private static IEnumerable<XElement> TaskGoals(MapSource map, Terrain terrain)
    {
        var people = Thing("[NpcStub]", default, 0);
        foreach (var (row, at, turn) in map.Givers) people.Add(Goal("NpcStub", row, at, turn, Value("m_dataId", "Atom", "System.Int32", row)));
        // Statues have a name and a place but no component. The rank gets two digits, so 3 gives
        // "StatueTable03".
        foreach (var (rank, at, turn) in map.Statues)
            people.Add(Thing($"StatueTable{rank:00}", terrain.On(at) + Vector3.Up * PlinthHeight, turn));
        return [people, .. map.Gates.Select(gate => Goal("Trigger", gate.Target, gate.At, 0))];

        XElement Goal(string kind, int id, Vector2 at, float turn, params ReadOnlySpan<XElement> fields)
        {
            var thing = Thing($"{kind}{id}", terrain.On(at), turn);
            thing.Add(Element(kind, id, fields));
            return thing;
        }
    }

    /// <summary>
    /// Puts the id and the active flag before the element's own fields. "True" is text because
    /// XAttribute would write a bool in lower case. The span becomes an array, as it can't be
    /// passed as an object, and XElement adds the array's items one by one.
    /// </summary>
    private static XElement Element(string kind, int id, params ReadOnlySpan<XElement> fields) =>
        new("component", new XAttribute("type", "Component"), new XAttribute("valueType", $"MapElement.{kind}"),
        Value("m_id", "Atom", "System.Int32", id), Value("m_isActive", "Atom", "System.Boolean", "True"), fields.ToArray());

    /// <summary>
    /// Writes the position and then the rotation as a quaternion. A place of (1, 0, 2) turned by 90
    /// degrees gives "1,0,2,0,0.707,0,0.707".
    /// </summary>
    private static XElement Thing(string name, Vector3 place, float turn)
    {
        var q = Quaternion.Euler(0, turn, 0);
        return new("Object", new XAttribute("type", "Object"), new XAttribute("name", name),
            new XElement("component", new XAttribute("type", "Transform"),
            new XAttribute("value", string.Join(",", new[] { place.x, place.y, place.z, q.x, q.y, q.z, q.w }.Select(Text)))));
    }

    /// <summary>
    /// Fractions should come through Text, as a raw float wouldn't be rounded here.
    /// </summary>
    private static XElement Value(string field, string type, string name, object value)
        => new(field, new XAttribute("type", type), new XAttribute("valueType", name), new XAttribute("value", value));

    /// <summary>
    /// Puts the height between the map's two coordinates: (12.3456, 7) at height 0 gives "12.346 0
    /// 7".
    /// </summary>
    private static string Place(Vector2 at, float height) => $"{Text(at.x)} {Text(height)} {Text(at.y)}";
    /// <summary>
    /// The invariant culture keeps the decimal point on every system; a decimal comma would break
    /// the lists that are separated by commas.
    /// </summary>
    private static string Text(float number) => MathF.Round(number, 3).ToString(CultureInfo.InvariantCulture);
}
