/*
 * Turns the server's coin and item lists into one list of UIItem, fills item cells, and answers
 * questions about items and money by asking the script tables. Cells are filled by child name, and
 * a child that a cell lacks is skipped. Amounts come from the scripts as long and are clamped to
 * int before they are returned. Both price queries read the same script answer, and a panel keeps
 * one payment question at a time, which a new one replaces.
 */
using Network.Messages;

namespace Mirad;

// Reward cells, and queries to the scripts for the player's items and money.
public partial class BattleUIScene
{
    protected const string ItemIcons = "Textures/png/itemicon/";

    /// <summary>
    /// Counts up to MaxFullNumber are written out; above it they are shown in units of Myriad.
    /// </summary>
    private const int MaxFullNumber = 99999, Myriad = 10000;
    private const int PetPiece = 3, PetEgg = 4, MountPiece = 15, MountToken = 16;

    public static List<UIItem> GetUIItem(List<CoinInfo>? coinList, List<itemInfo>? itemList) =>
        [.. Coins(coinList), .. (itemList ?? []).Select(static item => new UIItem { m_id = (int)item.m_itemID, m_count = (int)item.m_count })];

    /// <summary>
    /// Unlike the other overload, this one also carries m_itemDBID over, so a cell can refer to one
    /// particular item and not only to its kind.
    /// </summary>
    public static List<UIItem> GetUIItem(List<CoinInfo>? coinList, List<demonItem>? itemList) =>
        [.. Coins(coinList),
            .. (itemList ?? []).Select(static item => new UIItem { m_id = (int)item.m_itemID, m_count = (int)item.m_num, m_dbID = item.m_itemDBID })];

    /// <summary>Adds a cell that shows an item.</summary>
    public static GameObject FillGridList(GameObject template, Transform parent, int itemCount, ItemData item, bool isLock = false)
    {
        var cell = AddCopy(template, parent);
        FillItem(cell, itemCount, item, isLock);
        return cell;
    }

    /// <summary>Cells differ in what they show, so what one lacks is left out.</summary>
    public static void FillItem(GameObject cell, int itemCount, ItemData item, bool isLock = false)
    {
        var scripts = LuaScriptManager.GetInstance();
        LuaCallCS.SetActive(cell, "LockImage", isLock);
        if (GetChildComponent<RawImage>(cell, "Image2") is { } icon)
            icon.Picture = TextureLoader.SyncloadTexture(ItemIcons + item.IconPath);
        scripts.CallPushWithVoid("GetIconSprite.ShowItemIconVfx", cell, item, cell.Transform.Find("vfx"));
        LuaCallCS.SetText(cell, "Count", CountText(itemCount));
        // One quality value picks both sprites, so Image1 and Image3 need a sprite for each
        // quality.
        var quality = LuaCallCS.GetItemPinzhi(item.ID);
        LuaCallCS.SetImageSprite(cell, "Image1", $"Atlas00/00_pinitem{quality}");
        LuaCallCS.SetImageSprite(cell, "Image3", $"Atlas00/00_Pinzhi{quality}");
        if (GetChildComponent<Text>(cell, "Name") is { } name) name.Value = LuaCallCS.String0(item.Name);
        ShowPiece(cell, item);
        scripts.CallPushWithVoid("Tips.reg", cell, cell, item.ID);
    }

    public static void LoadHeadIcon(RawImage image, int icon)
    {
        TextureLoader.SetTexture(image, ItemIcons + icon);
        // An image left without a picture is disabled rather than drawn empty.
        image.Enabled = image.Picture != null;
    }

    public static int GetItemCount(int itemID) => Whole(ScriptTables.Ask("ItemBagBaseClass", "GetItemCount", 0L, itemID));

    public static int GetCoinCount(int type) => Whole(ScriptTables.Ask("ItemBagBaseClass", "GetCurrencyValue", 0L, type));

    public static bool CheckCurrencyEnough(int currencyType, int costNum) =>
        AskPurse(currencyType, costNum) is [{ } enough, ..] && Convert.ToBoolean(enough);

    /// <summary>The part of a price that would be paid with unbound money.</summary>
    public static int GetCostNum(int currencyType, int costNum) =>
        AskPurse(currencyType, costNum) is [not null, var unbound, ..] ? Whole(Convert.ToInt64(unbound)) : 0;

    public static void OpenRechargePanel() => LuaScriptManager.GetInstance().CallPushWithVoid("VipMainManager.OpenRecharge");

    /// <summary>
    /// Stays set after CancelPayment, so TakeBack can be called more than once on the same
    /// question.
    /// </summary>
    private Question? _payment;

    /// <summary>Asks for confirmation before unbound money is spent, then runs the action. Replaces this panel's last question.</summary>
    protected Question? ConfirmPayment(int unbound, Action agreed)
    {
        // The field holds just one question, so the old one is taken back before its reference is
        // overwritten.
        CancelPayment();
        return _payment = SinglePanelManger.Instance.ShowConsumeNotBindNoticePanel(unbound, agreed);
    }

    /// <summary>Closes the question when there is nothing left to pay for.</summary>
    protected void CancelPayment() => _payment?.TakeBack();

    /// <summary>
    /// The answer is read by position: first whether the money is enough, then the unbound part. If
    /// there is no answer or its first value is null, the callers return false and 0.
    /// </summary>
    private static object?[]? AskPurse(int currency, int cost) => ScriptTables.AskAll("PlayerInfo", "CheckCurrencyEnough", currency, cost, false);

    /// <summary>
    /// Clamps instead of casting directly: 3000000000 becomes 2147483647, where a plain cast would
    /// wrap to a negative number.
    /// </summary>
    private static int Whole(long amount) => (int)Math.Clamp(amount, int.MinValue, int.MaxValue);

    /// <summary>
    /// Currency types are shifted by UIItem.Currencies, so that one m_id field can hold both
    /// currencies and items. A null list gives no entries.
    /// </summary>
    private static IEnumerable<UIItem> Coins(List<CoinInfo>? coins) =>
        (coins ?? []).Select(static coin => new UIItem { m_id = UIItem.Currencies + (int)coin.m_type, m_count = (int)coin.m_amount });

    /// <summary>
    /// Whole division drops the rest: 99999 shows as x99999, but 123456 as x12 followed by the unit
    /// text.
    /// </summary>
    private static string CountText(int count) => count switch
    {
        0 => "",
        > MaxFullNumber => $"x{count / Myriad}{Text("AutoExport799")}",
        _ => $"x{count}",
    };

    /// <summary>Shows the rarity of the pet or mount that an item gives.</summary>
    private static void ShowPiece(GameObject cell, ItemData item)
    {
        if (item.ItemType is not (PetPiece or PetEgg or MountPiece or MountToken) || GetChildComponent<Image>(cell, "Piece") is not { } piece)
            return;
        piece.GameObject.SetActive(true);
        // The table and the key depend on the item type: a PetPiece names its pet in UseParam3, a
        // PetEgg in UseParam1, and a MountPiece is looked up by its own item id. Without a table
        // row the rarity is null and the sprite stays as it was.
        int? rarity = item.ItemType switch
        {
            PetPiece => PetBaseData.Get((int)item.UseParam3)?.RareType,
            PetEgg => PetBaseData.Get((int)item.UseParam1)?.RareType,
            MountPiece => MountBaseNewData.Get(item.ID)?.RareType,
            _ => MountBaseNewData.Get((int)item.UseParam1)?.RareType,
        };
        // Sprite names count from 1, so rarity 0 takes TY_level01.
        if (rarity != null) SpriteLoader.SetSprite(piece, $"UI/Atlas/UniversalTextures/TY_level0{rarity + 1}");
    }
}
