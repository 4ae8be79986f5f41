/*
 * Draws one image on a canvas with the device and checks the colour of chosen points in the
 * resulting photo. Of builds the camera, canvas and image, lets the test change the image last,
 * and hands the scene to Photo to run three frames. All sprites are cut from one small shared
 * atlas. Dispose resets the client's state after each test.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

/// <summary>Images with their own shape, drawn by the real device: a red square of half the picture's height in its centre.</summary>
public sealed class WidgetPictureTests : IDisposable
{
    /// <summary>
    /// Points are fractions of the photo, and 9/16 turns a share of its height into a share of its
    /// width. The square ends 0.25 heights from the centre, so 0.22 (x = 0.624) is just inside and
    /// 0.3 (x = 0.669) just outside.
    /// </summary>
    private const float Middle = 0.5f, NearTheEdge = 0.5f + 0.22f / 16 * 9, Outside = 0.5f + 0.3f / 16 * 9;

    public void Dispose() => ClientState.Reset();

    private static Photo Of<T>(Action<T> set) where T : Image, new() => Photo.Of(() =>
    {
        var camera = new GameObject("camera").Add<Camera>();
        (camera.Orthographic, camera.ClearFlags, camera.Background) = (true, ClearFlags.Color, Color.Black);
        var canvas = new GameObject("canvas").Add<Canvas>();
        var image = new GameObject("image").Add<T>();
        image.Transform.SetParent(canvas.Transform, false);
        image.RectTransform.SizeDelta = Vector2.One * Screen.Height / 2;
        image.Sprite = Part(0);
        set(image);
    }, frames: 3);

    // One texture holds all parts: the left half is red, the right half is a mask that is open below.
    private static readonly Texture2D s_atlas = Atlas();

    private static Texture2D Atlas()
    {
        // Point filtering keeps the red half from bleeding into the mask and gives the mask a hard
        // edge.
        var atlas = new Texture2D(4, 2) { Filter = TextureFilter.Point };
        for (var x = 0; x < 4; x++)
            for (var y = 0; y < 2; y++) atlas.SetPixel(x, y, x < 2 ? Color.Red : Color.White.WithAlpha(y == 0 ? 1 : 0));
        return atlas;
    }

    private static Sprite Part(float from) => new(s_atlas, new Rect(from, 0, 2, 2), Vector2.One / 2);

    [Fact]
    public void A_masked_image_shows_only_where_its_mask_is_open()
    {
        // Both points lie within the square, so the black at 0.7 can only come from the closed
        // upper half of the mask.
        var photo = Of<ExMaskImage>(static image => image.maskSprite = Part(2));
        photo.Shows(Color.Red, NearTheEdge, 0.3f);
        photo.Shows(Color.Black, NearTheEdge, 0.7f);
    }

    [Fact]
    public void A_round_image_has_no_corners()
    {
        var photo = Of<ExRoundnessImage>(static _ => { });
        photo.Shows(Color.Red, NearTheEdge, Middle);
        // This point is 0.22 heights beside and 0.23 below the centre: inside the square, but
        // about 0.32 from the centre and so beyond the circle's radius of 0.25.
        photo.Shows(Color.Black, NearTheEdge, 0.27f);
    }

    [Fact]
    public void A_panel_that_was_destroyed_is_not_seen_any_more() =>
        Of<Image>(static image => image.Canvas!.GameObject.Add<Shortlived>()).Shows(Color.Black, Middle, Middle);

    private sealed class Shortlived : Behaviour
    {
        private int _frames;

        protected override void OnFrame()
        {
            // The canvas lives through one frame before it goes, within the three frames of the
            // photo.
            if (++_frames == 2) Destroy(GameObject);
        }
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    public void A_title_effect_extends_beyond_its_picture(int effect, float redOutside)
    {
        var photo = Of<Image>(image =>
        {
            // Without a material for this effect the image keeps its own, and the point outside
            // must stay black.
            if (MaterialManager.Instance.GetUISpriteEffect(image, effect) is not { } swelling) return;
            image.Material = swelling;
            swelling.Set("_VertexEffectParams", new Vector4(Photo.Width / 2, Photo.Height / 2, 50, 1));
        });
        photo.Shows(Color.Red, Middle, Middle);
        photo.Shows(new(redOutside, 0, 0), Outside, Middle);
    }
}
