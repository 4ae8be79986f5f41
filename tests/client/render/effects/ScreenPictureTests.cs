/*
 * Draws whole frames and judges the effects by the light at chosen points of the photo. Of puts up
 * a camera and a block, lets the test add its effect, and takes the photo after some frames.
 * Effects that the manager has a type for are switched on through On, while Alone runs a component
 * by itself through a Composer on the camera. Since the block's edges are known, a point just
 * inside or outside them tells how far an effect reaches.
 */
using Mirad.Engine;
using Mirad.Maths;
using VisualEffect;
using VisualEffect.PostProcessing;
using Xunit;

namespace Mirad.Tests;

/// <summary>What the effects on the whole picture do to a white block before black, drawn by the real device.</summary>
public sealed class ScreenPictureTests : IDisposable
{
    // The block reaches from 0.4 to 0.6 of the picture's width, and further up and down than one sees.
    private const float Middle = 0.5f, Inside = 0.59f, Outside = 0.61f, Corner = 0.02f;

    /// <summary>
    /// The tests leave managers and objects in shared state, which must not reach the next test.
    /// </summary>
    public void Dispose() => ClientState.Reset();

    private static Photo Of(Action<Camera> effect, int frames = 2) => Photo.Of(() =>
    {
        var camera = new GameObject("camera").Add<Camera>();
        (camera.FieldOfView, camera.ClearFlags, camera.Background) = (33.4f, ClearFlags.Color, Color.Black);
        // At a distance of 10 a view of 33.4 degrees is about 6 high and 10.65 wide, and 2.13 is a
        // fifth of that width.
        Block(10, new(2.13f, 20, 0.01f));
        effect(camera);
    }, frames);

    private static GameObject Block(float away, Vector3 size, float aside = 0)
    {
        var block = new GameObject("block");
        (block.Transform.Position, block.Transform.LocalScale) = (new(aside, 0, away), size);
        block.Add<MeshFilter>().SharedMesh = StockMeshes.Cube;
        // Each block has a material of its own, so a test can colour one and leave the others
        // white.
        block.Add<MeshRenderer>().SharedMaterial = new Material(Shader.Find("Carvane/NoLit/UnlitTexture")!);
        return block;
    }

    private static T On<T>(Camera camera, CVisualEffectType type) where T : PostProcessingComponentBase
    {
        // Init comes first, since it ties the manager to the camera of this photo.
        VisualEffectManager.Instance.Init(camera);
        return Assert.IsType<T>(VisualEffectManager.Instance.EnableVisualEffect(type, true));
    }

    /// <summary>For effects that no type of the manager stands for.</summary>
    private static void Alone<TModel>(Camera camera, PostProcessingComponentRenderTexture<TModel> effect,
        Action<TModel> set) where TModel : PostProcessingModel, new()
    {
        // The settings are made and the model is enabled before Init hands it to the component.
        // The composer then prepares and copies the picture itself, without the manager.
        var model = camera.GameObject.Add<TModel>();
        set(model);
        model.enabled = true;
        effect.Init(new(), model);
        camera.GameObject.Add<Composer>().Draw = (source, target) =>
        {
            var compose = new Material(Shader.Find("Carvane/PostProcessing/Compose")!);
            effect.Prepare(source, compose, camera);
            Painter.Copy(source, target, compose);
            // Release has to follow the copy, which still reads the pictures that Prepare gave to
            // the material.
            effect.Release();
        };
    }

    private sealed class Composer : Behaviour
    {
        /// <summary>
        /// Has to be set before the camera renders, since there is no default.
        /// </summary>
        public Action<RenderTexture, RenderTexture?> Draw { get; set; } = null!;

        protected override void OnAfterRender(RenderTexture source, RenderTexture? target) => Draw(source, target);
    }

    /// <summary>
    /// Green is enough to tell the blocks apart from their background: white gives 1, while black
    /// and red give 0.
    /// </summary>
    private static float Light(Photo photo, float x, float y = 0.5f) => photo.At(x, y).g;

    [Fact]
    public void The_block_has_sharp_edges_without_an_effect()
    {
        var photo = Of(static _ => { });
        // This is the ground that the other tests stand on: without an effect there is full light
        // at 0.59 and none at 0.61.
        Assert.Equal((1, 1, 0, 0), (Light(photo, Middle), Light(photo, Inside), Light(photo, Outside), Light(photo, Corner)));
    }

    [Fact]
    public void Rain_is_seen_in_front_of_water()
    {
        var photo = Of(static _ =>
        {
            // The rain is a narrow strip in front of the wide water. In the middle both are seen,
            // and 0.05 to the side there is only the water, so the difference in light comes from
            // the rain.
            Block(9, new(2, 20, 0.01f)).Get<MeshRenderer>()!.SharedMaterial = new(Shader.Find("Carvane/Environment/Water")!);
            Block(8, new(0.2f, 20, 0.01f)).Get<MeshRenderer>()!.SharedMaterial = new(Shader.Find("Carvane/Environment/Rain")!);
        });
        Assert.True(Light(photo, Middle) > Light(photo, Middle + 0.05f) + 0.1f, $"{Light(photo, Middle)} {Light(photo, Middle + 0.05f)}");
    }

    [Theory]
    [InlineData(BlurModel.BlurType.FakeGaussBlur5x5)]
    [InlineData(BlurModel.BlurType.Blur)]
    [InlineData(BlurModel.BlurType.GaussBlur5x5)]
    public void A_blur_softens_the_edges(BlurModel.BlurType type)
    {
        var photo = Of(camera => On<BlurComponent>(camera, CVisualEffectType.Blur).Set(2, 2, type));
        // Light has leaked out over the edge and is missing inside it, while the middle and the
        // corner are too far from an edge to change much.
        Assert.InRange(Light(photo, Outside), 0.1f, 0.5f);
        Assert.InRange(Light(photo, Inside), 0.5f, 0.9f);
        Assert.True(Light(photo, Middle) > 0.95f && Light(photo, Corner) < 0.05f);
    }

    [Fact]
    public void Bloom_shines_beyond_what_is_bright()
    {
        var photo = Of(static camera => Alone(camera, new BloomComponent(),
            static model => model.settings = new() { bloomIntensity = 2, pixelOffset = 2 }));
        // The block stays at full light and the glow reaches over its edge, but not as far as the
        // corner.
        Assert.True(Light(photo, Middle) > 0.99f && Light(photo, Outside) > 0.1f && Light(photo, Corner) < 0.01f, $"{Light(photo, Outside)}");
    }

    [Fact]
    public void Frost_grows_in_from_the_corners()
    {
        var photo = Of(static camera => Alone(camera, new FrostComponent(), static _ => { }));
        Assert.True(Light(photo, Corner, Corner) > 0.4f && Light(photo, Outside) < 0.01f, $"{Light(photo, Corner, Corner)}");
    }

    [Theory]
    [InlineData(PixelateModel.EPixelateType.Normal, 1)]
    [InlineData(PixelateModel.EPixelateType.Led, 0)] // dark between the lamps
    public void Pixelated_cells_have_the_colour_of_their_middle(PixelateModel.EPixelateType type, float atTheirCorner)
    {
        // The second of four columns ends in the middle of the block, and begins well outside of it.
        var photo = Of(camera => Alone(camera, new PixelateComponent(),
            model => model.settings = new() { type = type, horizontalScale = 5, verticalScale = 3 }));
        // The point at 0.408 lies just within the block's left edge at 0.4, so it is white unless
        // the cell leaves its corner dark. At 0.7 the picture is black either way.
        Assert.Equal((1, atTheirCorner, 0), (Light(photo, Middle), Light(photo, 0.408f, 0.35f), Light(photo, 0.7f)));
    }

    /// <summary>
    /// In the middle the neighbours are alike: smoothing and sharpening keep the white, the edge
    /// filter finds nothing, and the raised look gives an even grey. Near the edge some neighbours
    /// are black, which pulls the smooth value down to 0.75 and brings the edge filter to 1.
    /// </summary>
    [Theory]
    [InlineData(BoxFilterModel.EBoxFilterType.Smooth, 1, 0.75f)]
    [InlineData(BoxFilterModel.EBoxFilterType.Sharpen, 1, 1)]
    [InlineData(BoxFilterModel.EBoxFilterType.Edge, 0, 1)]
    [InlineData(BoxFilterModel.EBoxFilterType.Raised, 0.5f, 0.9f)]
    public void A_filter_works_each_pixel_out_of_its_neighbours(BoxFilterModel.EBoxFilterType type, float flat, float edge)
    {
        var photo = Of(camera => Alone(camera, new BoxFilterComponent(), model => model.settings = new() { boxFilterType = type, pixelFactor = 8 }));
        Assert.Equal(flat, Light(photo, Middle), 0.02f);
        Assert.Equal(edge, Light(photo, Inside), 0.2f);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_wall_hides_who_is_drawn_over_the_picture_by_another_camera(bool hasEffect)
    {
        var photo = Of(camera =>
        {
            // The second camera draws later and clears nothing, so the depth of the wall has to be
            // still there to hide the hero. The masks share the layers out: layer 9 goes to this
            // camera alone.
            var people = new GameObject("people").Add<Camera>();
            (people.FieldOfView, people.ClearFlags, people.Depth, people.CullingMask) = (camera.FieldOfView, ClearFlags.Nothing, 1, 1 << 9);
            camera.CullingMask = ~(1 << 9);
            // Twice as far away as the wall but nearly four times as wide, so the hero shows on
            // both sides of it, from about 0.31 to 0.69.
            var hero = Block(20, new(8, 20, 0.01f));
            hero.Layer = 9;
            hero.Get<MeshRenderer>()!.SharedMaterial!.Color = Color.Red;
            // A fade from 0 to 0 changes no colour, but it sends the picture through the effects,
            // and the wall's depth must outlast that.
            if (hasEffect) On<FadeComponent>(camera, CVisualEffectType.Fade).SetFade(0, 0, Color.Black, 1, 1);
        });
        photo.Shows(Color.White, Middle, 0.5f);
        photo.Shows(Color.Red, Outside + 0.02f, 0.5f);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_photo_shows_scenery_and_people(bool peopleApart) => Photo.Of(() =>
    {
        CameraManager.Create();
        var cameras = CameraManager.Instance;
        cameras.LoadCamera();
        cameras.EnableMainCamera(true);
        cameras.EnableAssistCamera(Holder.Weather, peopleApart);
        // The red hero stands in front of a white block four times as wide. The middle pixel
        // therefore shows the hero, and 20 pixels to the right there is only the block, whichever
        // camera draws the people.
        var hero = Block(9, new(1, 20, 0.01f));
        hero.Layer = LayerUtils.RemotePlayer;
        hero.Get<MeshRenderer>()!.SharedMaterial!.Color = Color.Red;
        Block(10, new(4, 20, 0.01f));
        var photo = PhotoHandler.TakeTexture(new GameObject("panel").Transform, cameras.mainCamera!)!;
        Assert.Equal((Color.Red, Color.White), ((Color)photo.GetPixel(Photo.Width / 2, Photo.Height / 2),
            (Color)photo.GetPixel(Photo.Width / 2 + 20, Photo.Height / 2)));
    });

    [Fact]
    public void The_shadow_map_shows_who_stands_in_the_light_but_no_water() => Photo.Of(() =>
    {
        const string Depth = "Carvane/NoLit/Diffuse";
        Common.Root.Initialize();
        MaterialManager.Create();
        ShadowManager.Create();
        var shadows = ShadowManager.Instance;
        // The shader is made known before the map and its camera are created, and only then
        // switched to the kind of objects that are drawn into the map.
        shadows.AddDepthShader(Depth);
        shadows.CreateShadowMapAndCamera();
        Assert.True(shadows.SwitchShader(Depth, ShadowDepthConfig.OpaqueObjectTag));
        shadows.SetLightDirection(new GameObject("sun"));
        shadows.EnableRenderShadowMap(true, -1);
        Block(10, new(2, 2, 2), 3).Get<MeshRenderer>()!.SharedMaterial!.Color = Color.Black;
        // This block is black as well, so it would leave a black spot to the right of the middle
        // if water were drawn into the map.
        Block(10, new(2, 2, 2), 5).Get<MeshRenderer>()!.SharedMaterial =
            new(Shader.Find("Carvane/Environment/Water")!) { Color = Color.Black };
        // The map is centred on 3, the place of the first block across the view.
        shadows.RenderShadowMap(new(3, 0, 0));
        var map = Painter.Read(shadows.shadownMap);
        Assert.Equal((Color.Black, Color.White), ((Color)map.GetPixel(Photo.Width / 2, Photo.Height / 2),
            (Color)map.GetPixel(Photo.Width / 2 + 30, Photo.Height / 2)));
    });

    [Fact]
    public void A_table_of_colours_gives_each_colour_another()
    {
        var photo = Of(static camera =>
        {
            var inverse = new Texture2D(256, 16);
            for (var x = 0; x < 256; x++)
                for (var y = 0; y < 16; y++)
                    inverse.SetPixel(x, y, new Color(1 - x % 16 / 15f, 1 - y / 15f, 1 - x / 16 / 15f));
            inverse.Changed();
            On<LUTColorCorrectionComponent>(camera, CVisualEffectType.ColorCorrection).SetLUT(inverse, 0);
        });
        Assert.Equal((0, 1), (Light(photo, Middle), Light(photo, Corner)));
    }

    [Fact]
    public void Hot_air_moves_only_what_is_behind_it()
    {
        var photo = Of(static camera =>
        {
            // Noise of one strength pushes everything the same way.
            var noise = new Texture2D(1, 1);
            noise.SetPixel(0, 0, Color.White);
            Directory.CreateDirectory(AppPaths.PackagedAssets + "/resources/Textures/png");
            File.WriteAllBytes(AppPaths.PackagedAssets + "/resources/Textures/png/noise_1.png", noise.EncodePng());
            PackagedResources.Refresh();
            // The hot air covers about 0.55 to 0.66 of the width and the middle part of the
            // height. The main camera leaves its layer out, and the effect gets the same layer as
            // its mask.
            Block(9, new(1, 2.5f, 0.01f), 1).Layer = 9;
            camera.CullingMask = ~(1 << 9);
            On<DistortionComponent>(camera, CVisualEffectType.SimgleDistortion).Set(1, 0, 1 << 9);
        });
        // Both points lie inside the block. Behind the air the picture is pushed far enough for
        // the black beside the block to show at 0.59; at a height of 0.95 there is no air and the
        // white stays.
        Assert.Equal((0, 1), (Light(photo, Inside), Light(photo, Inside, 0.95f)));
    }

    /// <summary>
    /// The block stands at 10, so a focus of 10 keeps it sharp and one of 40 does not. The second
    /// case moves the near plane, which must not shift the focus.
    /// </summary>
    [Theory]
    [InlineData(0.1f, 10, true)]
    [InlineData(0.3f, 10, true)]
    [InlineData(0.1f, 40, false)]
    public void Only_what_lies_at_the_focus_is_sharp(float near, float focus, bool sharp)
    {
        var photo = Of(camera =>
        {
            (camera.Near, camera.Far) = (near, 100);
            // A fully clear picture on a cutout shader, on a block at 5 that covers the view. It
            // can't be seen, and it must not count as the nearest thing when sharpness is worked
            // out.
            var hole = new Texture2D(1, 1);
            hole.SetPixel(0, 0, Color.Clear);
            hole.Changed();
            Block(5, new(20, 20, 0.01f)).Get<MeshRenderer>()!.SharedMaterial =
                new(Shader.Find("Carvane/Environment/TerrainObject-Cutout")!) { MainTexture = hole };
            On<DepthOfFieldComponent>(camera, CVisualEffectType.DepthOfField).Set(2, 2, focus, 1, 1);
        });
        Assert.Equal(sharp, Light(photo, Inside) > 0.97f);
    }

    [Fact]
    public void A_moving_camera_smears_what_is_near_more_than_what_is_far()
    {
        var photo = Of(static camera =>
        {
            // Wider than the near block, and only in the upper half of the picture.
            Block(99, new(42.6f, 20, 0.01f)).Transform.Position = new(0, 17, 99);
            // The far block stands at 99 and has to lie within the camera's range.
            camera.Far = 200;
            On<MotionBlurComponent>(camera, CVisualEffectType.MotionBlur).blurStrength = 4;
            camera.GameObject.Add<Glide>();
        }, frames: 3);
        // At a height of 0.4 there is only the near block, and at 0.8 the far one shows its edges
        // too. A step of 0.1 moves the near block about ten times as far across the picture as the
        // far one.
        int near = Smeared(0.4f), far = Smeared(0.8f);
        Assert.True(near > 2 * far, $"{near} of 80 spots near, {far} far");

        // Counts, at 80 places from 0.10 to 0.89, the spots that are neither black nor white; a
        // sharp edge leaves hardly any.
        int Smeared(float y) => Enumerable.Range(10, 80).Count(x => Light(photo, x / 100f, y) is > 0.1f and < 0.9f);
    }

    private sealed class Glide : Behaviour
    {
        /// <summary>
        /// Moves the camera a little each frame, so that two frames in a row differ and there is a
        /// movement to blur.
        /// </summary>
        protected override void OnFrame() => Transform.Position += Vector3.Right * 0.1f;
    }

    [Fact]
    public void A_vignette_darkens_all_but_its_middle()
    {
        var photo = Of(static camera =>
        {
            // Grey instead of black, because a black corner could not get any darker.
            camera.Background = Color.Grey;
            var vignette = Vignette.Get(camera)!;
            (vignette.m_vignetteMaterial, vignette.m_darkness, vignette.Enabled) = (new(Shader.Find("Carvane/PostProcessing/Vignette")!), 1, true);
        });
        Assert.True(Light(photo, Corner, Corner) < 0.1f && Light(photo, Middle) > 0.95f, $"{Light(photo, Corner, Corner)}");
    }

    [Fact]
    public void Under_water_the_whole_picture_swims()
    {
        var photo = Of(static camera =>
        {
            var push = new Texture2D(1, 1);
            // The single pixel gives the same push everywhere, so the picture moves as a whole.
            push.SetPixel(0, 0, new Color(1, 0.5f, 0));
            var water = SimpleDistortion.Get(camera)!;
            (water.m_distortionMaterial, water.m_normalTexture, water.Enabled) = (new(Shader.Find("Carvane/PostProcessing/SimpleDistortion")!), push,
                true);
        });
        // The block has moved to the left: its right edge has passed 0.59, which is now black, and
        // its left edge has gone beyond 0.385, which was black before.
        Assert.Equal((0, 1), (Light(photo, Inside), Light(photo, 0.385f)));
    }
}
