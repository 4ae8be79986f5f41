using Common;
using Mirad;
using ZuzOzidi;

namespace HUD.NHUD;

/// <summary>A face that a player makes for a few seconds.</summary>
public sealed class HUDUnitEmoji() : HUDUnit(eHUDUnitType.Emoji, eHUDElementType.Emoji)
{
    // From the effect's metres to canvas units.
    private const float Scale = 360;

    private VFXBase? emojiVFX;
    private float emojiLifeTime;
    private float curTime;
    private Action? onOverAction;

    public override void SetVFX(VFXBase effect, float seconds, Action? ended)
    {
        OnRepay();
        if (seconds <= 0 || Place.OrNull() is not { } place || effect.transform.OrNull() is not { } root) return;
        (emojiVFX, emojiLifeTime, curTime, onOverAction) = (effect, seconds, 0, ended);
        root.SetParent(place, false);
        KivoUtils.Reset(root);
        effect.Play(true, true);
        Resize(1);
    }

    public override void UpdateHUDUnit(float deltaTime)
    {
        if (emojiVFX == null) return;
        curTime += Clock.Delta;
        if (curTime <= emojiLifeTime)
        {
            Resize(GameConfigManager.Instance.emojiCurve is { Keys.Count: > 0 } curve ? curve.Evaluate(curTime / emojiLifeTime) : 1);
            return;
        }
        var ended = onOverAction;
        OnRepay();
        ended?.Invoke();
    }

    public override void SetVisible(bool visible)
    {
        base.SetVisible(visible);
        if (!visible) OnRepay();
    }

    /// <summary>An effect can't be tinted away, so it goes off the screen with its host.</summary>
    public override void SetLocation(Vector3 location)
    {
        if (emojiVFX != null && Place.OrNull() is { } place) place.LocalPosition = location + UnitOffset;
    }

    protected override void OnRepay()
    {
        HUDResManager.RemoveVfx(emojiVFX);
        (emojiVFX, onOverAction) = (null, null);
    }

    private void Resize(float size)
    {
        emojiVFX?.SetScaleSize(size);
        if (emojiVFX?.transform is { } root) root.LocalScale = new Vector3(Scale * size, Scale * size, Scale * size);
    }
}
