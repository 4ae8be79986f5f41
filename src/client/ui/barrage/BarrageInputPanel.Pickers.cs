/*
 * Offers ready-made phrases and text colours for the comment being written. The phrase list is
 * rebuilt at each opening, because it depends on the map and the player's role, and a chosen
 * phrase goes into m_inputField without being sent. The colours are filled in by FillColors, and a
 * choice is stored in m_curColorIndex, which the sending code in the class's other half reads for
 * the price and the message. InitPickers must run before either list is used, as it creates both.
 */
namespace Mirad;

// The lists of predefined phrases and colours.
public sealed partial class BarrageInputPanel
{
    private const string Phrases = "InputPanel/StringPanel", Colors = "InputPanel/ColorPanel";
    private const string m_colorPicPath = "Atlas64/64_bb_YanSe", m_normalPicPath = "Atlas64/64_btn_YanSe";
    private const int DefaultColor = 1;

    // The table's types of phrases and speakers.
    private const int AtWedding = 1, AtBanquet = 2, ByCouple = 1, ByGuest = 2;

    [Child(Bar + "StringButton")] private readonly Button m_stringButton = null!;
    [Child(Phrases)] private readonly ClipPlayer m_stringAnimation = null!;
    [Child(Phrases + "/Panel/CloseButton")] private readonly Button m_stringCloseButton = null!;
    [Child(Phrases + "/Panel/Mask/Group/Item")] private readonly Transform m_stringItem = null!;
    [Child(Bar + "ColorButton")] private readonly Button m_colorButton = null!;
    [Child(Colors)] private readonly ClipPlayer m_colorAnimation = null!;
    [Child(Colors + "/Panel/CloseButton")] private readonly Button m_colorCloseButton = null!;
    [Child(Colors + "/Panel/Mask/Group/Item")] private readonly Transform m_colorItem = null!;

    private RowList m_stringGroup = null!, m_colorGroup = null!;
    /// <summary>
    /// The ID of a row in DanmuColorData, not a position in the list.
    /// </summary>
    private int m_curColorIndex = DefaultColor;

    private void InitPickers()
    {
        // Both captions below Group/Item are written to the templates, before rows are added to
        // the lists.
        Captions(Phrases, ("/Panel/Mask/Group/Item/Text", "BranchAuto2809"));
        Captions(Colors, ("/Panel/Tips", "BranchAuto2854"), ("/Panel/Mask/Group/Item/Text", "Free"));
        (m_stringGroup, m_colorGroup) = (new RowList(m_stringItem), new RowList(m_colorItem));
        m_stringButton.Clicked.Add(OnClickStringButton);
        m_stringCloseButton.Clicked.Add(OnClickCloseStringPanel);
        m_colorButton.Clicked.Add(OnClickColorButton);
        m_colorCloseButton.Clicked.Add(OnClickCloseColorPanel);
        m_stringAnimation.Show(false);
        m_colorAnimation.Show(false);
    }

    private void OnClickColorButton() => OpenBox(m_colorAnimation);

    private void OnClickCloseColorPanel() => CloseBox(m_colorAnimation);

    private void OnClickCloseStringPanel() => CloseBox(m_stringAnimation);

    private void OnClickStringButton()
    {
        // The TripleHouse map selects banquet phrases, any other map wedding phrases. A guest
        // there gets the rows with type 2 and roleType 2.
        var (occasion, speaker) = (Scene.currentMapAI == EMapAI.TripleHouse ? AtBanquet : AtWedding, IsCouple ? ByCouple : ByGuest);
        m_stringGroup.Clear();
        foreach (var id in DanmuTextData.Keys() ?? [])
        {
            if (DanmuTextData.Get(id) is { } phrase && phrase.type == occasion && phrase.roleType == speaker)
                AddPhrase(Text(phrase.text));
        }
        m_stringGroup.FitAndRewind();
        OpenBox(m_stringAnimation);
    }

    private void AddPhrase(string phrase)
    {
        var row = m_stringGroup.Add();
        row.Write("Text", phrase);
        row.Get<Button>()!.Clicked.Add(() =>
        {
            // Replaces what the player has typed so far; the text can still be edited before it is
            // sent.
            m_inputField.Value = phrase;
            OnClickCloseStringPanel();
        });
    }

    /// <summary>Fills the list of colours, whose prices differ for the couple and its guests.</summary>
    public void FillColors()
    {
        m_colorGroup.Clear();
        foreach (var id in DanmuColorData.Keys() ?? [])
        {
            if (DanmuColorData.Get(id) is { } color) FillColor(m_colorGroup.Add(), color);
        }
        m_colorGroup.FitAndRewind();
    }

    private static void FillPriceText(Text label, List<int>? price)
    {
        // Null is how PriceOf reports a free colour. A price is a currency and an amount, and the
        // currency's number is added to UIItem.Currencies to find its item: [2, 30] shows 30 and
        // the name of item Currencies + 2. With any other shape the label keeps the template's
        // caption.
        if (price == null) label.Value = Text("DanMu_text10");
        else if (price is [var currency, var amount] && ItemData.Get(UIItem.Currencies + currency) is { } money)
            label.Value = amount + Text(money.Name);
    }

    private void FillColor(Transform row, DanmuColorData color)
    {
        FillPriceText(row.At<Text>("Text"), PriceOf(color));
        var sample = row.At<Image>("Image");
        // A colour without a usable red, green and blue value keeps the template's tint.
        sample.Color = BarrageLanes.ColorOf(color) ?? sample.Color;
        row.Get<Button>()!.Clicked.Add(() => PickColor(color.ID, sample.Color));
    }

    /// <summary>
    /// Choosing costs nothing; the price is looked up when a comment is sent. The button takes on
    /// the sample's tint, so the player sees the choice after the list has closed.
    /// </summary>
    private void PickColor(int id, Color shown)
    {
        m_curColorIndex = id;
        var picture = m_colorButton.Get<Image>()!;
        SpriteLoader.SetSprite(picture, id == DefaultColor ? m_normalPicPath : m_colorPicPath);
        picture.Color = shown;
        OnClickCloseColorPanel();
    }
}
