/*
 * Splits a kill number into its digit labels and plays a clip with each change. Subclasses decide
 * when to call SetNumText and HideNumber.
 */
namespace Mirad;

/// <summary>A number of kills in up to three large digits, animated with each change.</summary>
public abstract class KillCounter(string captionKey) : ActivityPanel
{
    private const int MaxKills = 999;

    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child("Panel/Combo_Num")] private readonly Transform _digits = null!;

    protected override void InitBattleUI()
    {
        Captions("Panel/", ("Combo_Tip/Text", captionKey));
        LetFingersThrough();
        HideNumber();
    }

    protected void SetNumText(long kills)
    {
        var number = Math.Min(kills, MaxKills);
        // For 42, the hundreds give 0 and stay hidden as 42 is below 100, then 4 and 2 follow. For
        // 105 the middle 0 is shown.
        for (int digit = 0, worth = 100; worth > 0; digit++, worth /= 10)
        {
            var label = _digits.Child(digit).Get<Text>()!;
            label.Value = $"{number / worth % 10}";
            label.Show(number >= worth);
        }
        m_animation.Show(true);
        PlayAnimation(m_animation, "ComboNum", false, force: true);
    }

    protected void HideNumber() => m_animation.Show(false);
}
