/*
 * Steps an image through the sprites of an atlas at a set rate. LoadAnim loads them, then
 * ResetFrame shows the first and enables the component, so that OnFrame runs. OnFrame disables it
 * again after a single round, or when the first sprite is gone. SetSprites releases the previous
 * sprites on each load and on destruction.
 */
using Common;

namespace Mirad;

/// <summary>An image that plays all sprites of an atlas. Disabled while it doesn't play.</summary>
public sealed class ImagePlayer : Image
{
    private const float DefaultSpeed = 24;

    /// <summary>Sprites per second.</summary>
    public float speed = DefaultSpeed;
    public bool once;

    /// <summary>True if it has no sprites, or they were destroyed.</summary>
    [NotData] public bool needReload = true;

    private Sprite?[] anims = [];
    private int curFrame;
    private float mCurTime, mLastPlayTime;

    public void LoadDefaultAnim() => LoadAnim("UI/Atlas/Sprites/animTexture/TudiReconnect", DefaultSpeed, false);

    /// <param name="path">The texture of the atlas.</param>
    public void LoadAnim(string path, float curSpeed, bool one)
    {
        (speed, once) = (curSpeed, one);
        if (SpriteLoader.DicSpriteInfos is not { } atlases) Log.Error("null");
        else if (!atlases.TryGetValue(path, out var sprites)) GameObject.SetActive(true);
        else
        {
            SetSprites([.. sprites.Select(info => KivoUtils.LoadSprite(info.spriteFullPath))]);
            ResetFrame();
        }
    }

    /// <summary>Plays from the first sprite.</summary>
    public void ResetFrame()
    {
        if (anims.Length > 0) (Sprite, curFrame, mCurTime, mLastPlayTime, Enabled) = (anims[0], 0, 0, 0, true);
    }

    protected override void OnCreated() => Enabled = anims.Length > 0;

    protected override void OnDestroyed() => SetSprites([]);

    protected override void OnFrame()
    {
        mCurTime += Clock.Delta;
        // Advances at most one sprite per frame, so a slow frame delays the animation instead of
        // skipping sprites.
        if (mCurTime - mLastPlayTime <= 1 / speed) return;
        mLastPlayTime = mCurTime;
        needReload = anims.Length == 0 || anims[0] == null || anims[0]!.Texture == null;
        if (!needReload) Sprite = anims[++curFrame % anims.Length];
        // curFrame keeps counting while the modulo wraps the picture. With once and 3 sprites,
        // curFrame 3 sets the first sprite again and ends the round.
        Enabled = !needReload && !(once && curFrame >= anims.Length);
    }

    private void SetSprites(Sprite?[] sprites)
    {
        foreach (var sprite in anims) KivoUtils.ReleaseSprite(sprite);
        (anims, needReload) = (sprites, sprites.Length == 0);
    }
}
