using Common;
using Mirad;
using ZuzOzidi;

namespace HUD.NHUD;

/// <summary>An emoji that a player shows for a few seconds.</summary>
public sealed class HUDUnitEmoji(HUDObject owner) : HUDUnit(owner, eHUDUnitType.Emoji, eHUDElementType.Emoji)
{
    // Canvas units per metre of the effect.
    private const float Scale = 360;

    private VFXBase? emojiVFX;
    private float emojiLifeTime;
    private float curTime;
    private Action? onOverAction;

    public override bool SetVFX(VFXBase? effect, float seconds, eHUDElementType element, Action? ended)
    {
        if (!base.SetVFX(effect, seconds, element, ended) || unitSelf == null || effect!.transform.OrNull() is not { } root)
            return false;
        // Not called for the first emoji, because the second one replaces it.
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

    /// <summary>An effect can't be hidden through its tint, so it is moved off the screen together with its host.</summary>
    public override void SetLocation(Vector3 location)
    {
        if (emojiVFX != null && unitSelf != null) unitSelf.LocalPosition = location + unitOffset;
    }

    public override void Park() => SetLocation(HUDDefine.HUD_Impossible_Position);

    // An interrupted emoji also has to report its end, or the character could never show another one.
    protected override void OnRepay()
    {
        HUDResManager.RemoveVfx(emojiVFX);
        var ended = onOverAction;
        (emojiVFX, onOverAction) = (null, null);
        ended?.Invoke();
    }
}
