/*
 * Checks how an atlas of letters grows, is cleared and reports letters that can't be found. Most
 * tests make an atlas of their own with a limit to its size and request letters until something
 * happens to it. The version tells its users that glyphs they hold are out of date, so the tests
 * watch it and ask for a glyph again after it has changed.
 */
using Mirad.Devices;
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public class GlyphAtlasTests : GameTest
{
    public GlyphAtlasTests() => HeadlessDevice.Use();

    [Fact]
    public void Glyphs_are_kept_when_the_atlas_grows()
    {
        var atlas = new GlyphAtlas(2048);
        var small = atlas.Picture.Width;
        Assert.True(atlas.TryGet("Simhei", 40, FontStyle.Normal, '永', out var before));
        // Has to be measured before the atlas grows, because the coordinates of this glyph are
        // fractions of the small picture.
        var ink = Ink(atlas, before);
        var version = atlas.Version;
        for (var letter = 0x4e00; atlas.Picture.Width == small; letter++)
            atlas.TryGet("Simhei", 40, FontStyle.Normal, letter, out _);
        Assert.NotEqual(version, atlas.Version);
        Assert.True(atlas.TryGet("Simhei", 40, FontStyle.Normal, '永', out var after));
        Assert.Equal(ink, Ink(atlas, after));
        // Two empty glyphs would be equal as well. The limit is a tenth of a fully covered square,
        // 40 * 40 * 255 / 10 = 40800.
        Assert.True(ink > 40 * 40 * 255 / 10, "A letter of 40 pixels leaves more ink than that.");
    }

    [Fact]
    public void A_full_atlas_is_cleared_and_its_version_changes()
    {
        var atlas = new GlyphAtlas(512);
        Step();
        var version = atlas.Version;
        for (var letter = 0x4e00; atlas.Version == version; letter++)
            atlas.TryGet("Simhei", 40, FontStyle.Normal, letter, out _);
        // The atlas was at its limit, so the new version comes from clearing it and not from
        // growth.
        Assert.Equal(512, atlas.Picture.Width);
        Assert.True(atlas.TryGet("Simhei", 40, FontStyle.Normal, '永', out var glyph));
        Assert.True(Ink(atlas, glyph) > 0);
    }

    [Fact]
    public void A_glyph_larger_than_the_atlas_does_not_evict_the_others()
    {
        var atlas = new GlyphAtlas(512);
        Step();
        var version = atlas.Version;
        Assert.True(atlas.TryGet("Simhei", 900, FontStyle.Normal, 'W', out _));
        // The letter is still reported as found, but making room for 900 pixels in 512 would be in
        // vain.
        Assert.Equal(version, atlas.Version);
    }

    [Theory]
    [InlineData('A', true)]
    [InlineData('界', true)]
    [InlineData(' ', true)]
    [InlineData(0x10fffd, false)]   // no font has it
    [InlineData(0xd83d, false)]     // half of a surrogate pair
    public void Only_existing_glyphs_are_found(int letter, bool found) =>
        Assert.Equal(found, GlyphAtlas.Shared.TryGet("Simhei", 24, FontStyle.Normal, letter, out _));

    [Fact]
    public void The_first_letter_that_no_font_has_is_logged()
    {
        List<string> warnings = [];
        Log.Listener listen = (text, _, _) => warnings.Add(text);
        Log.Message += listen;
        var atlas = new GlyphAtlas(512);
        foreach (var letter in "a\ud83dสวัสดี") atlas.TryGet("Simhei", 24, FontStyle.Normal, letter, out _);
        Log.Message -= listen;
        // The lone surrogate before the Thai letters is skipped without a warning, and the missing
        // letters after the first add none.
        Assert.Contains("ส (U+0E2A)", Assert.Single(warnings));
    }

    /// <summary>
    /// Sums the alpha of the glyph's pixels. The coordinates are rounded, since a product such as
    /// 0.25 * 512 may come out slightly below a whole number for other fractions, and a plain cast
    /// would then lose a column.
    /// </summary>
    private static int Ink(GlyphAtlas atlas, in Glyph glyph)
    {
        var picture = atlas.Picture;
        int left = (int)MathF.Round(glyph.UvLeft * picture.Width), right = (int)MathF.Round(glyph.UvRight * picture.Width);
        int bottom = (int)MathF.Round(glyph.UvBottom * picture.Height), top = (int)MathF.Round(glyph.UvTop * picture.Height);
        var ink = 0;
        for (var y = bottom; y < top; y++)
            for (var x = left; x < right; x++) ink += picture.GetPixel(x, y).a;
        return ink;
    }
}
