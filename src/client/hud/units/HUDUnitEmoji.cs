using Common;
using Mirad;
using ZuzOzidi;

namespace HUD.NHUD;

/// <summary>A face that a player makes for a few seconds.</summary>
public sealed class HUDUnitEmoji(HUDObject owner) : HUDUnit(owner, eHUDUnitType.Emoji, eHUDElementType.Emoji)
{
    // From the effect's metres to canvas units.
    private const float Scale = 360;

    private VFXBase? emojiVFX;
    private float emojiLifeTime;
    private float curTime;
    private Action? onOverAction;

    public override bool SetVFX(VFXBase? effect, float seconds, eHUDElementType element, Action? ended)
    {
        if (!base.SetVFX(effect, seconds, element, ended) || unitSelf == null || effect!.transform.OrNull() is not { } root) return false;
        // The first face doesn't end: the second takes its place.
        onOverAction = null;
        OnRepay();
        (emojiVFX, emojiLifeTime, curTime, onOverAction) = (effect, seconds, 0, ended);
        root.SetParent(unitSelf, false);
        KivoUtils.Reset(root);
        effect.SetScaleSize(1);
        effect.Play(true, true);
        root.LocalScale = new Vector3(Scale, Scale, Scale);
        return true;
    }

    public override void UpdateHUDUnit(float deltaTime)
    {
        if (emojiVFX == null) return;
        curTime += Clock.Delta;
        if (curTime <= emojiLifeTime)
        {
            emojiVFX.SetScaleSize(GameConfigManager.Instance.emojiCurve is { Keys.Count: > 0 } curve ? curve.Evaluate(curTime / emojiLifeTime) : 1);
            return;
        }
        OnRepay();
    }

    public override void SetVisible(bool visible)
    {
        base.SetVisible(visible);
        if (!visible) OnRepay();
    }

    /// <summary>An effect can't be tinted away, so it goes off the screen with its host.</summary>
    public override void SetLocation(Vector3 location)
    {
        if (emojiVFX != null && unitSelf != null) unitSelf.LocalPosition = location + unitOffset;
    }

    public override void Park() => SetLocation(HUDDefine.HUD_Impossible_Position);

    // A face that is cut short has ended too, or its character could not make it again.
    protected override void OnRepay()
    {
        HUDResManager.RemoveVfx(emojiVFX);
        var ended = onOverAction;
        (emojiVFX, onOverAction) = (null, null);
        ended?.Invoke();
    }
}
