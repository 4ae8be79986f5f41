/*
 * Draws small scenes with the real device and checks the colours of the screenshot, so it covers
 * shaders, sorting, culling, cameras and effects together. A test passes a function that builds
 * its scene to Photo.Of, which runs it inside a new game, steps the frames, reads the picture and
 * fails if the number of logged errors isn't the expected one. The helpers at the end make the
 * camera, blocks, textured cards and canvas sheets. Points are fractions of the picture with y up,
 * and they follow from the field of view that the camera helper sets, so changing it moves what
 * all the perspective tests look at.
 */
using System.Text.RegularExpressions;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using SDL;
using Xunit;

namespace Mirad.Tests;

public class PictureTests
{
    /// <summary>
    /// The background of the cameras. Its three parts differ from each other and from the colours
    /// of the objects, so a spot where nothing was drawn can be told apart.
    /// </summary>
    private static readonly Color Paper = new(0.2f, 0.3f, 0.4f);

    [Fact]
    public void Objects_are_drawn_in_place_and_near_ones_hide_far_ones()
    {
        var photo = Photo.Of(() =>
        {
            MakeCamera();
            Block(Color.Red, new(2, 0, 10));
            Block(Color.Green, new(0, 2, 10));
            Block(Color.Blue, new(-2, 0, 10));
            // Farther away and larger, so that only the part behind the blue one is hidden.
            Block(Color.Yellow, new(-4, 0, 20), 4);
            Block(default(Color), new(-2, -2, 12));
        });
        // A place at distance 10 is divided by the 10.66 m that the view is wide there: 0.5 + 2 /
        // 10.66 = 0.69. Upwards it is 0.5 + 2 / 6 = 0.83.
        photo.Shows(Color.Red, 0.69f, 0.5f);
        photo.Shows(Color.Green, 0.5f, 0.83f);
        photo.Shows(Color.Blue, 0.31f, 0.5f);
        // The blue block ends at about 0.61 and the yellow one behind it at 0.69, so at 0.64
        // yellow has to show.
        photo.Shows(Color.Yellow, 0.31f, 0.64f);
        // The colour has an alpha of 0 and yet covers the background, as this shader doesn't
        // blend. Only red, green and blue are compared.
        photo.Shows(default, 0.34f, 0.23f);
        photo.Shows(Paper, 0.5f, 0.17f);
    }

    /// <summary>The fingers a to c, the mouse and a pen touch the screen (+) and leave it (-).</summary>
    [Theory]
    [InlineData("a+ a- b+ b- c+ c-", "0+ 0- 0+ 0- 0+ 0-")]
    [InlineData("pen+ pen- mouse+ mouse- a+ a-", "0+ 0- 0+ 0- 0+ 0-")]
    [InlineData("a+ mouse+ a- b+ mouse- c+ b- c-", "0+ 1+ 0- 0+ 1- 1+ 0- 1-")]
    [InlineData("mouse+ a+ mouse- pen+ a- pen-", "0+ 1+ 0- 0+ 1- 0-")]
    public void Whatever_touches_the_screen_has_the_lowest_free_number(string touches, string numbers)
    {
        List<InputEvent> events = [];
        Photo.Of(() =>
        {
            // The last character tells down from up, and the rest is the name.
            foreach (var touch in touches.Split(' ')) Push(touch[..^1], touch[^1] == '+');
            // The events have to be taken in here, because the device is gone when Photo.Of
            // returns.
            Hardware.Current.Window.TakeEvents(events);
        });
        var seen = events.Where(happened => happened.Kind is InputEventKind.FingerDown or InputEventKind.FingerUp);
        // In the third case a has 0 and the mouse 1. When a leaves, 0 is free again and goes to b,
        // although the mouse still holds 1.
        Assert.Equal(numbers, string.Join(' ', seen.Select(happened => happened.Finger + (happened.Kind == InputEventKind.FingerDown ? "+" : "-"))));

        // A pen comes as the mouse and as a finger. So does the mouse on some systems.
        static void Push(string what, bool down)
        {
            // One touch of the pen or the mouse sends two events, but the expected numbers count
            // it once.
            if (what is "pen" or "mouse") PushButton(down);
            // The first letter serves as the finger's id, so the names need different ones.
            PushFinger(what[0], what switch { "pen" => SDL3.SDL_PEN_TOUCHID, "mouse" => SDL3.SDL_MOUSE_TOUCHID, _ => (SDL_TouchID)1 }, down);
        }

        static unsafe void PushButton(bool down)
        {
            // The event is a union, so it is cleared before the one member in use is set. SDL
            // copies it into its queue, which is why a local variable will do.
            SDL_Event press = default;
            var type = down ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP;
            press.button = new SDL_MouseButtonEvent { type = type, button = 1, down = down };
            SDL3.SDL_PushEvent(&press);
        }

        static unsafe void PushFinger(int id, SDL_TouchID device, bool down)
        {
            SDL_Event touch = default;
            var type = down ? SDL_EventType.SDL_EVENT_FINGER_DOWN : SDL_EventType.SDL_EVENT_FINGER_UP;
            touch.tfinger = new SDL_TouchFingerEvent { type = type, touchID = device, fingerID = (SDL_FingerID)id, x = 0.5f, y = 0.5f };
            SDL3.SDL_PushEvent(&touch);
        }
    }

    [Theory]
    [InlineData(CameraEvent.BeforeImageEffects, true)]
    [InlineData(CameraEvent.AfterEverything, true)]
    [InlineData(CameraEvent.AfterEverything, false)]
    public void A_camera_runs_a_command_buffer_until_it_is_removed(CameraEvent moment, bool stays)
    {
        var photo = Photo.Of(() =>
        {
            var (camera, commands, red) = (MakeCamera(), new CommandBuffer("red"), new Texture2D(1, 1));
            red.SetPixel(0, 0, Color.Red);
            red.Changed();
            commands.Copy(red);
            camera.AddCommandBuffer(moment, commands);
            if (!stays) camera.RemoveCommandBuffer(moment, commands);
        });
        // The buffer covers the whole picture with one red pixel, so the middle is red if it ran
        // and the background otherwise.
        photo.Shows(stays ? Color.Red : Paper, 0.5f, 0.5f);
    }

    [Theory]
    [InlineData(RenderFormat.Default)]
    [InlineData(RenderFormat.Rgb565)]
    public void A_render_texture_keeps_its_colours(RenderFormat format)
    {
        var grey = new Color(104 / 255f, 104 / 255f, 104 / 255f);
        var photo = Photo.Of(() =>
        {
            // The camera with the lower depth draws first, so its texture is complete when the
            // other one copies it to the screen.
            var (camera, inner, commands) = (MakeCamera(depth: 2), MakeCamera(depth: 1), new CommandBuffer("inner"));
            (inner.Target, inner.Background) = (new RenderTexture(64, 64, 16, format), grey);
            commands.Copy(inner.Target);
            camera.AddCommandBuffer(CameraEvent.AfterEverything, commands);
        });
        // Five bits can't hold this grey: the nearest step, 13/31 = 0.419, is 0.011 away from
        // 104/255 = 0.408. With the narrow tolerance the texture passes only if it keeps finer
        // steps than its format asks for.
        photo.Shows(grey, 0.5f, 0.5f, 0.003f);
    }

    [Fact]
    public void Textures_are_upright_and_back_faces_are_culled()
    {
        var photo = Photo.Of(() =>
        {
            MakeCamera();
            // Without point filtering the four pixels would run into each other at the places that
            // are checked.
            var picture = new Texture2D(2, 2) { Filter = TextureFilter.Point };
            picture.SetPixel(0, 0, Color.Red);
            picture.SetPixel(1, 0, Color.Green);
            picture.SetPixel(0, 1, Color.Blue);
            picture.SetPixel(1, 1, Color.White);
            picture.Changed();
            Card(picture, new(-1.5f, 0, 10), 0);
            Card(picture, new(1.5f, 0, 10), 180);
        });
        // Row 0 of the picture is its lower one. The card is 2 m wide around x = -1.5 and so
        // covers 0.27 to 0.45 across and 0.33 to 0.67 upwards, which puts one of these points into
        // each quarter.
        photo.Shows(Color.Red, 0.32f, 0.42f);
        photo.Shows(Color.Green, 0.41f, 0.42f);
        photo.Shows(Color.Blue, 0.32f, 0.58f);
        photo.Shows(Color.White, 0.41f, 0.58f);
        // The second card has its back to the camera, so the background shows in its place.
        photo.Shows(Paper, 0.64f, 0.5f);
    }

    [Fact]
    public void A_cutout_is_solid_around_its_holes()
    {
        var photo = Photo.Of(() =>
        {
            MakeCamera();
            var leaf = new Texture2D(2, 1) { Filter = TextureFilter.Point };
            leaf.SetPixel(0, 0, Color.Black with { a = 0.35f });
            leaf.SetPixel(1, 0, Color.Black with { a = 0.45f });
            leaf.Changed();
            var material = new Material(Shader.Find("Carvane/Environment/TerrainObject-Cutout")!)
            {
                MainTexture = leaf, Color = Color.White with { a = 0.5f },
            };
            // The cutoff lies between the two alphas: the left half is a hole and the right half
            // solid. Multiplied by the material's alpha, the right one would be 0.45 * 0.5 = 0.225
            // and vanish too, which must not happen.
            material.Set("_Cutoff", 0.4f);
            Block(material, new(0, 0, 10), 2);
            Block(Color.Red, new(0, 0, 20), 4);
        });
        photo.Shows(Color.Red, 0.45f, 0.5f);
        photo.Shows(Color.Black, 0.55f, 0.5f);
    }

    [Theory]
    [InlineData(true, "High")]
    [InlineData(false, "High", "Low")]
    [InlineData(true, "Low", "High")]
    public void Distant_textures_use_mipmaps_unless_the_quality_is_low(bool areGrey, params string[] levels)
    {
        var photo = Photo.Of(() =>
        {
            MakeCamera();
            var stripes = new Texture2D(256, 256);
            for (var y = 0; y < 256; y++)
                for (var x = 0; x < 256; x++) stripes.SetPixel(x, y, (x & 2) == 0 ? Color.White : Color.Black);
            stripes.Changed();
            // The card is about 60 pixels wide, so more than four texels, a whole period of the
            // stripes, fall on a pixel. Mipmaps average them to grey, whereas single samples still
            // hit white.
            Card(stripes, new(0, 0, 10), 0);
            new GameObject("Chooser").Add<Chooser>().Levels = levels;
        }, levels.Length);
        // The background has a green of 0.3, so only white stripes can pass the limit of 0.75.
        Assert.Equal(areGrey, photo.Share(color => color.g > 0.75f) == 0);
    }

    /// <summary>
    /// Selects one quality level per frame, so the last one is in force in the screenshot. The game
    /// may not run more frames than there are levels, or the index leaves the array.
    /// </summary>
    private sealed class Chooser : Behaviour
    {
        private int _frame;

        public string[] Levels = [];

        protected override void OnFrame() => QualityLevel.Select(Levels[_frame++]);
    }

    [Fact]
    public void Cameras_draw_their_layers_by_depth_into_their_viewport()
    {
        var photo = Photo.Of(() =>
        {
            // Made first but drawn second, so that the order must come from the depth and not from
            // creation.
            var later = MakeCamera(depth: 5, mask: 1 << 3);
            later.ClearFlags = ClearFlags.Nothing;
            MakeCamera(depth: 1, mask: 1 << 2);
            var corner = MakeCamera(depth: 9, mask: 0);
            (corner.Viewport, corner.Background) = (new Rect(0.75f, 0.75f, 0.25f, 0.25f), Color.Magenta);
            // Without a clear, the second camera uses the first one's depth buffer.
            Block(Color.Green, new(0, 0, 12), 3).Layer = 2;
            Block(Color.Red, new(0, 0, 8)).Layer = 3;
            Block(Color.Blue, new(0.8f, 0, 16), 2).Layer = 3;
            Block(Color.White, new(0, 0, 3)).Layer = 4;
        });
        photo.Shows(Color.Red, 0.5f, 0.5f);
        // At 0.61 the red block has ended, and the blue one, though drawn later, lies behind the
        // green one and fails against the depth that the first camera left. The white block would
        // cover the middle, but no camera has its layer.
        photo.Shows(Color.Green, 0.61f, 0.5f);
        photo.Shows(Paper, 0.1f, 0.5f);
        photo.Shows(Color.Magenta, 0.9f, 0.9f);
        photo.Shows(Paper, 0.7f, 0.9f);
    }

    [Fact]
    public void A_camera_clears_its_whole_picture_and_draws_the_needed_part()
    {
        var photo = Photo.Of(() =>
        {
            var camera = MakeCamera();
            (camera.Viewport, camera.NeededPart) = (new Rect(0.5f, 0, 0.5f, 1), new Rect(0, 0, 0.5f, 1));
            Block(Color.Red, new(0, 0, 10), 8);
        });
        // The needed part is a fraction of the viewport: the left half of 0.5 to 1 is 0.5 to 0.75.
        // So 0.7 is drawn, while 0.8 is only cleared.
        photo.Shows(Color.Red, 0.7f, 0.5f);
        photo.Shows(Paper, 0.8f, 0.5f);
    }

    [Theory]
    [InlineData(1f, 1f)]
    [InlineData(0.5f, 0.5f)]
    [InlineData(0f, 0f)]
    public void A_figure_dissolves(float percent, float share)
    {
        var photo = Photo.Of(() =>
        {
            MakeCamera();
            var material = new Material(Shader.Find("Carvane/Character/Character-MapCap")!) { Color = Color.White };
            material.EnableKeyword("USE_DISSOLVE");
            material.Set("_DissolvePercent", percent);
            Block(material, new(0, 0, 8), 6);
        });
        // The front of the block fills the view, so the changed pixels are the part of the figure
        // that is left. A percent of 1 is therefore the whole figure and 0 none of it. The pattern
        // isn't even, hence the wide tolerance.
        Assert.Equal(share, photo.Share(color => MathF.Abs(color.b - Paper.b) + MathF.Abs(color.r - Paper.r) > 0.05f), 0.3f);
    }

    [Fact]
    public void Flowing_light_shows_if_its_strength_is_set()
    {
        var photo = Photo.Of(() =>
        {
            MakeCamera();
            foreach (var strength in (int[])[0, 1])
            {
                var material = new Material(Shader.Find("Carvane/Character/Character-MapCapMask")!) { Color = Color.Black };
                // The second number is the strength. Both blocks are black, so green can only come
                // from the flowing light.
                material.Set("_FlowParam", new Vector4(0, strength, 0, 0));
                Block(material, new(strength == 0 ? -1.5f : 1.5f, 0, 10), 2);
            }
        });
        Assert.Equal(0, photo.At(0.36f, 0.5f).g, 0.01f);
        Assert.True(photo.At(0.64f, 0.5f).g > 0.05f, $"{photo.At(0.64f, 0.5f)}");
    }

    [Theory]
    [InlineData(5, 1)]
    [InlineData(20, 0.75f)]
    [InlineData(50, 0)]
    public void Fog_is_linear_from_start_to_end(float away, float left)
    {
        var photo = Photo.Of(() =>
        {
            MakeCamera();
            (RenderSettings.Fog, RenderSettings.FogColor, RenderSettings.FogStart, RenderSettings.FogEnd) = (true, Color.Black, 10, 50);
            // The front face lies half a block before the centre, at 1.05 * away - 0.05 * away =
            // away. The size grows with the distance, so the block looks equally large in all
            // cases.
            Block(Color.White, new(0, 0, away * 1.05f), 0.1f * away);
        });
        // White fades to black by (50 - away) / 40, limited to 1: at 20 that leaves 30 / 40 =
        // 0.75.
        Assert.Equal(left, photo.At(0.5f, 0.5f).g, 0.03f);
    }

    [Fact]
    public void A_renderers_properties_override_the_materials()
    {
        var photo = Photo.Of(() =>
        {
            MakeCamera();
            var shared = Paint(Color.Red);
            Block(shared, new(-1.5f, 0, 10));
            // Both blocks use one material, so the left one turns green as well if the properties
            // are written into it.
            var own = Block(shared, new(1.5f, 0, 10)).Get<MeshRenderer>()!;
            var values = new PropertyBlock();
            values.Set("_Color", Color.Green);
            own.SetProperties(values);
            // The renderer copies the block, so a later change has no effect.
            values.Set("_Color", Color.Blue);
        });
        photo.Shows(Color.Red, 0.36f, 0.5f);
        photo.Shows(Color.Green, 0.64f, 0.5f);
    }

    [Fact]
    public void Canvases_and_effects_share_the_sorting_order_and_are_clipped()
    {
        var photo = Photo.Of(() =>
        {
            var camera = MakeCamera();
            (camera.Orthographic, camera.OrthographicSize) = (true, 1);
            // The view is 2 m high, so a height y is seen at (y + 1) / 2: this sheet covers 0 to
            // 0.75.
            Sheet(Color.Red, order: 98, from: -1, to: 0.5f);
            Sheet(Color.Blue, order: 100, from: -0.5f, to: 0);
            var effect = new Material(Shader.Find("Carvane/VFX/VFX-Base")!) { Color = Color.Green };
            effect.Set("_SrcBlend", 1f);
            effect.Set("_DstBlend", 0f);
            Block(effect, new(0, 0, 5), 0.9f).Get<MeshRenderer>()!.SortingOrder = 99;
            Sheet(Color.White, order: 200, from: -1, to: 1, clip: new Rect(-1.5f, 0.6f, 3, 0.2f));
        });
        photo.Shows(Color.Red, 0.5f, 0.1f);
        // Here all three overlap and the highest order, 100, wins. At 0.6 the blue sheet has ended
        // and the effect, 99, covers the red sheet, 98.
        photo.Shows(Color.Blue, 0.5f, 0.4f);
        photo.Shows(Color.Green, 0.5f, 0.6f);
        photo.Shows(Paper, 0.5f, 0.95f);
        // The clip from 0.6 to 0.8 leaves 0.8 to 0.9 of the white sheet, so 0.95 shows the
        // background.
        photo.Shows(Color.White, 0.5f, 0.85f);
    }

    [Fact]
    public void An_image_effect_changes_the_rendered_image()
    {
        var photo = Photo.Of(() =>
        {
            var camera = MakeCamera();
            Block(Color.Red, new(0, 0, 10));
            camera.GameObject.Add<Greyer>();
        });
        photo.Shows(new(0.3f, 0.3f, 0.3f), 0.5f, 0.5f);
        // Red, green and blue weigh about 0.3, 0.59 and 0.11: 0.2 * 0.3 + 0.3 * 0.59 + 0.4 * 0.11
        // = 0.28.
        photo.Shows(new(0.28f, 0.28f, 0.28f), 0.1f, 0.1f);
    }

    [Fact]
    public void An_image_effect_that_the_driver_rejects_leaves_the_image_as_it_is()
    {
        var photo = Photo.Of(() =>
        {
            MakeCamera().GameObject.Add<Greyer>().AlsoWith = "COPY"; // a second main function
            Block(Color.Red, new(0, 0, 10));
        }, errors: 1);
        // The one error is expected, and the picture must be neither grey nor empty.
        photo.Shows(Color.Red, 0.5f, 0.5f);
    }

    [Fact]
    public void A_shadow_map_darkens_occluded_surfaces()
    {
        var photo = Photo.Of(() =>
        {
            MakeCamera();
            var ground = new Material(Shader.Find("Carvane/NoLit/Diffuse")!);
            ground.EnableKeyword("USE_SHADOW");
            Block(ground, new(0, 0, 14), 8);
            // Is outside of the view and casts its shadow into it from the left.
            Block(Color.Red, new(-6, 0, 8));
            var sun = new GameObject("sun's view").Add<Camera>();
            sun.Transform.SetPositionAndRotation(new(-10, 0, 6), Quaternion.Look(new(1, 0, 1)));
            (sun.Enabled, sun.Orthographic, sun.OrthographicSize, sun.Far) = (false, true, 8, 60);
            (sun.ClearFlags, sun.Background, sun.Target) = (ClearFlags.Color, Color.White, new RenderTexture(256, 256));
            // Draws the map at once, so the blocks that cast shadows have to be in place by now.
            sun.RenderWith(Shader.Find("Carvane/NoLit/Depth")!, "RenderType");
            Shader.Globals.Set("_MyShadowMap", sun.Target);
            Shader.Globals.Set("_ShadowIntensity", 0.6f);
            // A point in the world goes through the view first and then through the projection,
            // hence this order. Photo.Of clears the global values afterwards, so later scenes
            // don't see them.
            Shader.Globals.Set("_MyWorld2ShadowProj", sun.Projection * sun.View);
        });
        // The light goes as far to the right as ahead: from 8 m ahead it meets the wall, 10 m ahead, 2 m further right.
        Color lit = photo.At(0.5f, 0.5f), shaded = photo.At(0.5f - 4 / 10.66f, 0.5f);
        Assert.True(shaded.g < lit.g * 0.6f, $"{shaded} in the shadow, {lit} beside it");
    }

    /// <summary>The screenshot fails if the driver rejects a program.</summary>
    [Fact]
    public void Every_shader_compiles_with_each_of_its_keywords_and_all_together() => Photo.Of(() =>
    {
        var camera = MakeCamera();
        HashSet<ShaderFamily> seen = [];
        foreach (var shader in ShaderCatalogue.All)
        {
            // Collects all the keywords of its family. It is already on a block while they are
            // added, which works because nothing is drawn until the scene is complete.
            var together = new Material(shader);
            Block(new Material(shader), new(0, 0, 9));
            Block(together, new(0, 0, 9));
            var isFirst = seen.Add(shader.Family);
            using var file = new StreamReader(typeof(HeadlessDevice).Assembly.GetManifestResourceStream(
                $"{shader.Family.ToString().ToLowerInvariant()}.glsl")!);
            // The keywords are read from the source of the family's shader, so a new one is tested
            // without a change here.
            foreach (var keyword in Regex.Matches(file.ReadToEnd(), "USE_[A-Z_]+").Select(m => m.Value).Distinct())
            {
                together.EnableKeyword(keyword);
                // Shaders of one family share their source, so its keywords are tried one by one
                // for the first of them only. The others still get them all together.
                if (!isFirst) continue;
                var material = new Material(shader);
                material.EnableKeyword(keyword);
                Block(material, new(0, 0, 9));
            }
        }
    });

    [Fact]
    public void A_mirrored_view_shows_front_faces()
    {
        var photo = Photo.Of(() =>
        {
            var camera = MakeCamera();
            Block(Color.Red, new(2, 0, 10));
            // Applied after the view, the scale mirrors left and right on the screen, so the block
            // at x = 2 appears at 0.31. Mirroring also turns the winding of the triangles round,
            // which the flipped faces make up for.
            camera.View = Matrix4x4.Scale(new(-1, 1, 1)) * camera.View;
            camera.FlipFaces = true;
        });
        photo.Shows(Color.Red, 0.31f, 0.5f);
        photo.Shows(Paper, 0.69f, 0.5f);
    }

    /// <summary>
    /// One negative scale turns the winding of the triangles round, and two cancel out. Culling
    /// must allow for that, yet still hide the mirrored card when it is turned by 180 degrees and
    /// shows its real back.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 0, true)]
    [InlineData(-1, 1, 0, true)]
    [InlineData(-1, 1, 180, false)]
    [InlineData(-1, -1, 0, true)]
    public void A_mirrored_object_shows_its_front_faces(float x, float y, float turn, bool shows)
    {
        var photo = Photo.Of(() =>
        {
            MakeCamera();
            // The same mesh and material, so that the two could be instanced.
            var paint = Paint(Color.Red);
            foreach (var (place, scale) in (ReadOnlySpan<(float, Vector3)>)[(-2, Vector3.One), (2, new(x, y, 1))])
            {
                var card = Block(paint, new(place, 0, 10));
                card.Get<MeshFilter>()!.SharedMesh = StockMeshes.Quad;
                (card.Transform.LocalScale, card.Transform.EulerAngles) = (scale * 2, new(0, place > 0 ? turn : 0, 0));
            }
        });
        photo.Shows(Color.Red, 0.31f, 0.5f);
        photo.Shows(shows ? Color.Red : Paper, 0.69f, 0.5f);
    }

    /// <summary>At the origin, looking along +z. At a distance of 10 m it sees 3 m up and down, and 5.33 m to each side.</summary>
    private static Camera MakeCamera(float depth = 0, int mask = -1)
    {
        var camera = new GameObject("camera").Add<Camera>();
        // Half the angle has a tangent of 0.3, which gives the 3 m at a distance of 10 m.
        camera.FieldOfView = 33.4f;
        (camera.Depth, camera.CullingMask, camera.ClearFlags, camera.Background) = (depth, mask, ClearFlags.Color, Paper);
        return camera;
    }

    private static Material Paint(Color color) => new(Shader.Find("Carvane/NoLit/UnlitTexture")!) { Color = color };

    private static GameObject Block(Color color, Vector3 place, float size = 1.2f) => Block(Paint(color), place, size);

    /// <summary>
    /// The material is used as it is and not copied, so blocks made with the same one share it and
    /// later changes to it show on all of them.
    /// </summary>
    private static GameObject Block(Material material, Vector3 place, float size = 1.2f)
    {
        var block = new GameObject("block");
        block.Transform.Position = place;
        block.Transform.LocalScale = Vector3.One * size;
        block.Add<MeshFilter>().SharedMesh = StockMeshes.Cube;
        block.Add<MeshRenderer>().SharedMaterial = material;
        return block;
    }

    /// <summary>
    /// A quad has one side only, which is what the tests of culling need. The white paint leaves
    /// the colours of the picture unchanged.
    /// </summary>
    private static void Card(Texture picture, Vector3 place, float turn)
    {
        var material = Paint(Color.White);
        material.MainTexture = picture;
        var card = Block(material, place, 2);
        card.Get<MeshFilter>()!.SharedMesh = StockMeshes.Quad;
        card.Transform.EulerAngles = new Vector3(0, turn, 0);
    }

    private static void Sheet(Color32 color, int order, float from, float to, Rect? clip = null)
    {
        var picture = new CanvasPicture { SortingOrder = order, ToWorld = Matrix4x4.Translate(new(0, 0, 5)), Shown = true };
        // The corners go from the lower left upwards and then clockwise. The sheet is 2 m wide and
        // lies 5 m ahead of a camera at the origin.
        picture.AddQuads(
        [
            new(new(-1, from, 0), default, color), new(new(-1, to, 0), default, color),
            new(new(1, to, 0), default, color), new(new(1, from, 0), default, color),
        ], null, clip: clip);
    }

    private sealed class Greyer : Behaviour
    {
        public string? AlsoWith { get; set; }

        /// <summary>
        /// Replaces the picture by a grey copy of it. The extra keyword is read on each call, so it
        /// may be set after the component was added.
        /// </summary>
        protected override void OnAfterRender(RenderTexture source, RenderTexture? target)
        {
            var grey = new Material(Shader.Find("Carvane/PostProcessing/Compose")!);
            grey.EnableKeyword("USE_GRAYSCALE");
            if (AlsoWith != null) grey.EnableKeyword(AlsoWith);
            grey.Set("_GrayTime", 1f);
            Painter.Copy(source, target, grey);
        }
    }
}
