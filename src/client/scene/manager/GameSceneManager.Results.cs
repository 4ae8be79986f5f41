/*
 * Ends a game on the client and hands out its rewards. CopyMapIsWin records the outcome and
 * normally starts the settle flow, while GameOver, OpenTheChest and SceneGamePlayEnd each handle
 * one effect of the end. Coins and items are turned into the same kind of drop by AddDropObject,
 * then fall from a character or appear as text. ShowCommonReward instead passes them to a script
 * as Lua tables.
 */
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// The result of a game and its rewards, from scripts and the server.
public partial class GameSceneManager
{
    /// <summary>
    /// Added to a coin's type to get its item id, so type 3 becomes item 1003.
    /// </summary>
    private const int FirstCoin = 1000;

    /// <summary>The server has decided. A fight whose end is being shown, since the client saw it first, doesn't end anew.</summary>
    public void CopyMapIsWin(int iswin, int settleType)
    {
        // Other map types, and the variants from TheOmenGuide to YanMoGuide, are left alone here.
        if (m_currentMapAI is not (EMapAI.DragonTower or EMapAI.NormalMain) || MapVariant is >= EMapAI1.TheOmenGuide and <= EMapAI1.YanMoGuide)
            return;
        if (_map.IsSettling) return;
        GameEndType = iswin == 1 ? EGameEndType.Win : EGameEndType.TimeOut;
        BattleManager.Instance.FBEndType = (ECopySuccessType)settleType;
        // The outcome is already stored at this point, but a won Compared map doesn't start the
        // settle flow from here.
        if (iswin == 1 && MapVariant == EMapAI1.Compared) return;
        // After a defeat the monsters leave, and no arrow may lead on.
        if (iswin != 1) CloseSceneTip();
        StartSettleFlow();
    }

    public void GameOver(int isWin)
    {
        if (IsNormalMap) PlayGameEndCameraAnimationCurve(false, null);
        if (GameEndType == EGameEndType.Death) SFXManager.Instance.Play2DSound("Sounds/UI/ui_jiesuan_shibai");
        if (IsNormalMap) BattleManager.Instance.GameOverSpeak(isWin == 1);
    }

    public void OpenTheChest(int iswin)
    {
        if (iswin != 1) return;
        foreach (var chest in FindAll<Chest>()) chest.OnTrigger();
    }

    public void LevelUp(string vfxPath)
    {
        // Nothing is played, not even the sound, unless both the player's transform and the effect
        // exist.
        if (localPlayer?.transform is not { } player || VFXManager.Instance.Load(vfxPath) is not { transform: { } place } effect)
            return;
        place.SetParent(player, false);
        place.LocalPosition = Vector3.Zero;
        effect.Play();
        SFXManager.Instance.Play2DSound("Sounds/common/LevelUp");
    }

    public void SceneGamePlayEnd()
    {
        // Missing map settings also end the method, since null differs from the type number.
        if (m_mapSettingData?.Type != (int)ESceneMapType.GamePlay) return;
        SFXManager.Instance.StopMusic();
        EnableSceneTip(false);
    }

    /// <summary>Items of a dropper fall from its body; the others are only shown as a message.</summary>
    public void CopyMapAwardList(List<itemInfo>? items, List<CoinInfo>? coins, ulong code)
    {
        var dropped = new List<DropObject>();
        AddDropObject(coins, items, dropped);
        // Looked up once for the whole list; if the dropper is gone, its items are shown as text
        // too.
        var owner = FindCharacter(code);
        foreach (var drop in dropped)
        {
            if (owner != null) owner.AddDrop(drop);
            else DropManager.Instance.ShowItemText(drop.objectID, (uint)drop.number, -1);
        }
    }

    public static void AddDropObject(List<CoinInfo>? coins, List<itemInfo>? items, List<DropObject> dropList)
    {
        foreach (var coin in coins ?? [])
            dropList.Add(new((uint)(FirstCoin + coin.m_type), (int)coin.m_amount, DropType.IT_Item));
        foreach (var item in items ?? []) dropList.Add(new(item.m_itemID, (int)item.m_count, DropType.IT_Item));
    }

    /// <summary>Lets the scripts show what the player has received.</summary>
    public void ShowCommonReward(List<CoinInfo>? coins, List<itemInfo>? items)
    {
        // Without the script function no tables are built. The tables are released when the method
        // ends, after the call.
        using var show = ScriptTables.Find("CommonNotice", "Common_animNoticeNew");
        if (show == null) return;
        using var coinRows = Rows(coins, static (row, coin) => (row["m_type"], row["m_amount"]) = (coin.m_type, coin.m_amount));
        using var itemRows = Rows(items, static (row, item) => (row["m_itemID"], row["m_count"]) = (item.m_itemID, item.m_count));
        show.Tell(coinRows, itemRows);
    }

    /// <summary>
    /// An absent or empty list gives null instead of an empty table. Otherwise the caller owns the
    /// returned table and must dispose of it.
    /// </summary>
    private static LuaTable? Rows<T>(List<T>? list, Action<LuaTable, T> fill)
    {
        if (list is not { Count: > 0 }) return null;
        var rows = Lua.InLua!.NewTable();
        foreach (var (index, entry) in list.Index())
        {
            using var row = Lua.InLua.NewTable();
            fill(row, entry);
            // Lua arrays start at 1, so entries 0 and 1 become rows 1 and 2. The outer table keeps
            // the row alive after its handle is disposed of.
            rows[index + 1] = row;
        }
        return rows;
    }
}
