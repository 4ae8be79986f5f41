namespace Mirad;

/// <summary>The three stars of a dungeon, each a text with a picture as its first child. The first is for winning, the others have
/// conditions.</summary>
internal sealed class StarList
{
    public const int StarCount = 3;

    private static readonly Color LitText = new Color32(90, 202, 46, 255);

    private readonly Text[] m_starText;
    private readonly bool[] m_starState = new bool[StarCount];
    private readonly Color _unlitText;
    private readonly Action<int, bool> _paint;

    /// <param name="paint">Shows the pictures of a star as won or lost.</param>
    public StarList(Transform grid, bool firstIsLit, Color unlitText, Action<int, bool> paint)
    {
        m_starText = [.. Enumerable.Range(0, StarCount).Select(star => grid.Child(star).Get<Text>()!)];
        (_unlitText, _paint) = (unlitText, paint);
        m_starState[0] = firstIsLit;
        m_starText[0].Value = LuaCallCS.String0("Havo_Int_text0");
        ReadConditions();
        RefreshUI();
    }

    public static Image Picture(Transform grid, int star) => grid.Child(star).Child(0).Get<Image>()!;

    public void UpdateData()
    {
        if (ReadConditions()) RefreshUI();
    }

    /// <summary>Updates the state of the stars. True if one has changed.</summary>
    private bool ReadConditions()
    {
        var changed = false;
        for (var star = 1; star < StarCount; star++)
        {
            var lit = BattleManager.Instance.IsStarFinish(star - 1);
            changed |= lit != m_starState[star];
            m_starState[star] = lit;
            m_starText[star].Value = BattleManager.Instance.GetStarText(star - 1);
        }
        return changed;
    }

    private void RefreshUI()
    {
        for (var star = 0; star < StarCount; star++)
        {
            m_starText[star].Color = m_starState[star] ? LitText : _unlitText;
            _paint(star, m_starState[star]);
        }
    }
}
