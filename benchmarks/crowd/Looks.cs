/*
 * Draws one scene that uses many shaders and saves it as a picture, then a second picture with the
 * first one under each full-screen effect. Run opens a hidden device, lets Make build the scene,
 * steps the game and reads the screen. Make lines up figures with different materials through
 * Stand and adds Pond, Sparks and Panel. Layers divide the work between three cameras: the main
 * one leaves out the panel and its model, which have a camera each.
 */
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;

namespace Mirad.Benchmarks;

/// <summary>Renders a character with every material of the game, an effect, and a panel with a character in front of it: a test picture for
/// shaders.</summary>
internal static class Looks
{
    private const int PanelLayer = 5;
    private const int ModelLayer = 6;

    public static void Run(string? picture)
    {
        using var device = RealDevice.TryOpen("looks", 1280, 720, out var problem, hidden: true);
        if (device == null)
        {
            Console.WriteLine(problem);
            return;
        }
        // Set before the game and the scene are created, as Visit does too.
        Hardware.Current = device;
        using var game = new Game(new GameOptions { DataFolder = Path.Combine(Path.GetTempPath(), "mirad-looks") });
        Make();
        // 40 steps are 1.33 seconds, just longer than the longest life of a spark, 1.3, so the
        // picture shows the flame fully grown.
        for (var i = 0; i < 40; i++) game.Step(1f / 30);
        // The screen must be read before PrintScreenEffects paints over it. The second read below
        // then picks up the thumbnails.
        var seen = Painter.Read(null);
        // Relative to the working directory. WriteAllBytes creates the file but not the folder,
        // which must exist.
        picture ??= "artifacts/looks.png";
        File.WriteAllBytes(picture, seen.EncodePng());
        PrintScreenEffects(seen);
        // "looks.png" becomes "looks.screen.png", next to the first picture.
        File.WriteAllBytes(Path.ChangeExtension(picture, "screen.png"), Painter.Read(null).EncodePng());
    }

    /// <summary>Thumbnails of the picture, one per full-screen effect.</summary>
    private static void PrintScreenEffects(Texture2D seen)
    {
        (string Keyword, Action<Material> Set)[] effects =
        [
            ("", _ => { }),
            ("USE_GRAYSCALE", m => m.Set("_GrayTime", 0.8f)),
            ("USE_RADIA_BLUR", m => { m.Set("_Center", new Vector4(0.4f, 0.5f, 0, 0)); m.Set("_Strength", Vector4.One); }),
            ("USE_FADE", m => m.Set("_FadeColor", new Color(0, 0, 0, 0.5f))),
            ("USE_CONTRAST_SATURATION_BRIGHT", m => { m.Set("_Saturation", 1.4f); m.Set("_Contrast", 1.15f); m.Set("_Brightness", 1.05f); }),
            ("USE_WIGGLE", m => { m.Set("_WiggleSize", 20f); m.Set("_WiggleRange", 0.5f); m.Set("_WiggleCenter", new Vector4(0.5f, 0.5f, 0, 0)); }),
            ("USE_FROST", m => m.Set("_FrostIntensity", 1f)),
            ("USE_PIXELATE", m => { m.Set("_HorizontalScale", 150f); m.Set("_VerticalScale", 84f); }),
            ("USE_LED", m => { m.Set("_HorizontalScale", 100f); m.Set("_VerticalScale", 56f); }),
        ];
        for (var i = 0; i < effects.Length; i++)
        {
            // A new material for each effect, so that no keyword or value carries over from the
            // one before.
            var material = new Material(Shader.Find("Carvane/PostProcessing/Compose")!) { MainTexture = seen };
            if (effects[i].Keyword != "") material.EnableKeyword(effects[i].Keyword);
            effects[i].Set(material);
            // Nine effects fill a grid of three by three. The division i / 3 is whole: effect 4
            // gets x = 1/3 and y = 2/3 - 1/3 = 1/3. A tenth would land at y = -1/3, outside the
            // screen.
            Painter.Quad(null, material, new Rect(i % 3 / 3f, 2 / 3f - i / 3 / 3f, 1 / 3f, 1 / 3f));
        }
    }

    private static void Make()
    {
        Landscape.Make();
        // The mask below is every layer except 5 and 6, so this camera does not draw the panel or
        // its figure a second time.
        var camera = new GameObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        (camera.FieldOfView, camera.CullingMask) = (32, ~(1 << PanelLayer | 1 << ModelLayer));
        camera.Background = RenderSettings.FogColor;
        camera.Transform.Position = new Vector3(0, 2.6f, -9);
        camera.Transform.LookAt(new Vector3(0, 1.1f, 0));

        var mesh = FigureShape.Make(new Color(0.36f, 0.55f, 0.8f), new Color(0.3f, 0.2f, 0.18f));
        (string Keyword, Action<Material> Set)[] looks =
        [
            ("", _ => { }),
            ("USE_ALPHA", m => { m.Color = new Color(1, 1, 1, 0.45f); m.RenderQueue = 3010; }),
            ("USE_DISSOLVE", m => m.Set("_DissolvePercent", 0.72f)),
            ("USE_DISSOLVE", m => m.Set("_DissolvePercent", 0.42f)),
            ("USE_RIMLIGHT", m =>
            {
                m.Set("_RimLightColor", new Color(1, 0.75f, 0.35f));
                m.Set("_RimLightPower", 2f);
                m.Set("_RimLightIntensity", 1.3f);
            }),
            ("USE_MIX_COLOR", m =>
            {
                m.Set("_MixColor", new Color(0.9f, 0.3f, 0.25f));
                m.Set("_RimLightColor", new Color(1, 0.5f, 0.4f));
                m.Set("_RimLightIntensity", 0.5f);
            }),
            ("USE_GRAY_COLOR", _ => { }),
        ];
        for (var i = 0; i < looks.Length; i++)
        {
            // The queue is set before the look's own action runs, so that USE_ALPHA can replace
            // 1800 with 3010.
            var material = new Material(Shader.Find("Carvane/Character/Character-MapCap")!) { RenderQueue = 1800 };
            if (looks[i].Keyword != "") material.EnableKeyword(looks[i].Keyword);
            looks[i].Set(material);
            // Seven looks stand 1.15 apart, with the middle one, i = 3, at x = -0.6. The row
            // reaches from -4.05 to 2.85; another look needs a new middle.
            Stand(mesh, material, new Vector3((i - 3) * 1.15f - 0.6f, 0, 0), 160);
        }
        var ghost = new Material(Shader.Find("Carvane/Effect/TransparentRimLight")!) { Color = new Color(1, 1, 1, 0.8f) };
        ghost.Set("_RimLightColor", new Color(0.4f, 0.75f, 1));
        Stand(mesh, ghost, new Vector3(0.9f, 0, -2.6f), 200);
        // The place lies on the flat paving, where the ground has height 0. The 0.03 keeps the
        // water above it, as two surfaces at one height would flicker.
        Pond(new Vector3(4.5f, 0.03f, 5));
        Sparks(new Vector3(-2.4f, 0.15f, -2.2f));
        Panel(mesh);
    }

    private static Walker Stand(Mesh mesh, Material material, Vector3 place, float turn)
    {
        var figure = Walker.Make("figure", mesh, material, place, 1, 0);
        // Walker and clip player are switched off, so that they do not change the place, turn and
        // pose from frame to frame and the picture can be compared.
        figure.Enabled = false;
        figure.Get<ClipPlayer>()!.Enabled = false;
        figure.Transform.Position = place;
        figure.Transform.EulerAngles = new Vector3(0, turn, 0);
        return figure;
    }

    private static void Pond(Vector3 place)
    {
        var pond = new GameObject("pond");
        pond.Transform.Position = place;
        pond.Transform.LocalScale = new Vector3(0.9f, 1, 0.6f);
        pond.Add<MeshFilter>().SharedMesh = StockMeshes.Plane;
        pond.Add<MeshRenderer>().SharedMaterial = new Material(Shader.Find("Carvane/Environment/Water")!);
    }

    private static void Sparks(Vector3 place)
    {
        var dot = new Texture2D(32, 32);
        for (var y = 0; y < 32; y++)
            for (var x = 0; x < 32; x++)
            {
                // Brightness falls from the centre of the texture to 0 at 16 pixels, and the clamp
                // keeps the corners at 0. Squaring it softens the rim: half way out, alpha is
                // 0.25.
                var glow = Math.Clamp(1 - Vector2.Distance(new Vector2(x + 0.5f, y + 0.5f), new Vector2(16, 16)) / 16, 0, 1);
                dot.SetPixel(x, y, new Color(1, 1, 1, glow * glow));
            }
        dot.Changed();
        var flame = new GameObject("flame");
        flame.Transform.Position = place;
        var sparks = flame.Add<ParticleSystem>();
        (sparks.Rate, sparks.Lifetime, sparks.StartSpeed, sparks.StartSize) = (130, new ValueRange(0.7f, 1.3f), 1.4f, new ValueRange(0.2f, 0.4f));
        (sparks.Radius, sparks.Angle, sparks.StartColor) = (0.16f, 14, new Color(1, 0.72f, 0.32f));
        // A spark starts at half its size, is largest after a quarter of its life and shrinks to
        // 0.15.
        sparks.SizeOverLife = new Curve(new CurveKey(0, 0.5f), new CurveKey(0.25f, 1), new CurveKey(1, 0.15f));
        // The renderer comes with the particle system; nothing here adds it separately.
        flame.Get<ParticleRenderer>()!.SharedMaterial = new Material(Shader.Find("Carvane/VFX/VFX-Base")!) { MainTexture = dot };
    }

    private static void Panel(Mesh mesh)
    {
        // Three cameras draw in order of depth. This one clears only the depth buffer, so the
        // scene stays visible behind the panel; the model camera follows at 51, clears nothing and
        // puts the figure on top.
        var flat = new GameObject("panel camera").Add<Camera>();
        (flat.CullingMask, flat.Depth, flat.ClearFlags, flat.Orthographic, flat.OrthographicSize) = (1 << PanelLayer, 50, ClearFlags.Depth, true, 1);
        var models = new GameObject("model camera").Add<Camera>();
        (models.CullingMask, models.Depth, models.ClearFlags, models.Orthographic, models.OrthographicSize) = (1 << ModelLayer, 51,
            ClearFlags.Nothing, true, 1);
        var canvas = new GameObject("panel", typeof(RectTransform), typeof(Canvas), typeof(CanvasScaler)) { Layer = PanelLayer };
        Box(canvas, new Vector2(420, -130), new Vector2(330, 380), new Color(0.13f, 0.16f, 0.24f, 0.82f));
        Box(canvas, new Vector2(420, 36), new Vector2(330, 48), new Color(0.85f, 0.7f, 0.45f, 0.95f));
        // An invisible box of the same size as the title bar, which serves only as the parent of
        // the text.
        var title = Box(canvas, new Vector2(420, 36), new Vector2(330, 48), Color.Clear).GameObject;
        var text = new GameObject("title", typeof(RectTransform)) { Layer = PanelLayer };
        text.Transform.SetParent(title.Transform, false);
        var line = text.Add<Text>();
        (line.Value, line.Size, line.Anchor, line.Color) = ("角色 Character", 26, TextAnchor.MiddleCenter, new Color(0.2f, 0.14f, 0.1f));
        ((RectTransform)text.Transform).SizeDelta = new Vector2(330, 48);

        var figure = Stand(mesh, new Material(Shader.Find("Carvane/Character/Character-MapCap")!), Vector3.Zero, 165);
        // Must come before the first frame is drawn, because Stand leaves the figure on a layer
        // that the main camera sees.
        SetLayer(figure.Transform);
        figure.Transform.LocalScale = Vector3.One * 0.55f;
        // An orthographic size of 1 is half the screen's height, so one unit is 360 pixels at 720.
        // Dividing 420 by 360 puts the figure over the centre of the box. At scale 0.55 it reaches
        // from -0.85 to about 0.03, just below the title.
        figure.Transform.Position = new Vector3(420 / 360f, -0.85f, 5);
    }

    private static Image Box(GameObject canvas, Vector2 at, Vector2 size, Color color)
    {
        var made = new GameObject("box", typeof(RectTransform)) { Layer = PanelLayer };
        made.Transform.SetParent(canvas.Transform, false);
        (((RectTransform)made.Transform).AnchoredPosition, ((RectTransform)made.Transform).SizeDelta) = (at, size);
        var image = made.Add<Image>();
        image.Color = color;
        return image;
    }

    /// <summary>
    /// The layer is set on each object by itself, so the children need it too. One left out would
    /// be drawn by the main camera instead.
    /// </summary>
    private static void SetLayer(Transform top)
    {
        top.GameObject.Layer = ModelLayer;
        foreach (var child in top) SetLayer(child);
    }
}
