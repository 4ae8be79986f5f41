/*
 * Works out what a monster leaves behind and throws it with Drop. Under the NormalMain map AI,
 * MonsterDrop first collects a boss's items and gold, or random gold for other monsters, and then
 * the extras of the guide boss. Under another map AI it goes straight to Drop. The CanDrop flag
 * lets this happen once, and a death cinematic holds the flag back until it ends.
 */
using Mirad;

namespace VeRazov;

// What monsters drop. Where the client runs the map it works out the gold itself; a boss's items come from the server.
public partial class Monster
{
    private const int FixedGold = 1, GoldByLevel = 2, GuideDrops = 50;

    /// <summary>Throws everything on the ground, once.</summary>
    protected void MonsterDrop()
    {
        if (BattleManager.Instance.CurState == BattleState.Failed || !_monsterLife.CanDrop) return;
        if (Scene.currentMapAI == EMapAI.NormalMain)
        {
            // Leaves with CanDrop still set, so a later call can try again.
            if (BattleManager.Instance.GetBaseData() is not { } dungeon || MonsterBaseData == null
                || ExpDistributionData.Get(Scene.localPlayer?.Level ?? 0) is not { } level) return;
            if (IsMonsterBoss())
            {
                DropBossItem();
                DropBossGold(dungeon, level);
            }
            else DropMidwayGold();
            GuideBossDrop();
        }
        Drop();
        _monsterLife.CanDrop = false;
    }

    private void DropBossItem()
    {
        var battle = BattleManager.Instance;
        foreach (var item in battle.BossDrop ?? [])
            AddDrop(new DropObject(item.m_itemID, (int)item.m_count, DropType.IT_Item));
        foreach (var equipment in battle.EquipDrop ?? [])
            AddDrop(new DropObject((uint)equipment.m_cfg_id, DropType.IT_Equip, equipment.m_character));
        // The lists belong to the BattleManager; emptying them keeps another boss from dropping
        // the same items.
        battle.BossDrop?.Clear();
        battle.EquipDrop?.Clear();
        if (Scene.IsPvPGuide) battle.ForcePushItem = true;
    }

    private void DropBossGold(DungeonBaseNewData dungeon, ExpDistributionData exp)
    {
        // [1, 500] gives 500, and [2, 3] with a StandardMoney of 100 gives 300. The amount only
        // decides whether gold falls; CoinFlaseDrop sets the number of pieces.
        var gold = dungeon.MoneyPara switch
        {
            [FixedGold, var value] => value,
            [GoldByLevel, var value] => (long)value * exp.StandardMoney,
            _ => 0,
        };
        if (gold >= 1) AddGold(dungeon.CoinFlaseDrop == 0 ? 1 : dungeon.CoinFlaseDrop);
    }

    private void DropMidwayGold()
    {
        var row = Common.Root.SupportFeatureHighPerformance ? "DungeonsMonsterGold_Por" : "DungeonsMonsterGold_Low";
        // Only the first row counts, and it needs at least two numbers; otherwise no gold falls.
        if (globalSetupTextData.Get(row)?.Param2 is [[var least, var end, ..], ..]) AddGold(Dice.Range(least, end));
    }

    private void AddGold(int times)
    {
        for (var i = 0; i < times; i++) AddDrop(new DropObject(DropItem.GoldID, 1, DropType.IT_Item));
    }

    /// <summary>The boss of the guide map drops a new player's first equipment.</summary>
    private void GuideBossDrop()
    {
        if (!Scene.IsGuideScene || globalSetupTextData.Get("YD_bossdropItem")?.Param2 is not [[var boss, ..], ..] rows || boss != dataId)
            return;
        // A row holds the boss, the player's dataId and then the items, hence Skip(2). IDs without
        // ItemData are passed over.
        foreach (var item in rows.Find(row => row is [_, var player, ..] && player == Scene.localPlayer?.dataId)?.Skip(2) ?? [])
            if (ItemData.Get(item) != null) AddDrop(new DropObject((uint)item, 1, DropType.IT_Item));
        // Fills up to 50 drops: with 8 collected it adds 42 pieces of gold, and with 50 or more it
        // adds none.
        AddGold(GuideDrops - DropObjects.Count);
    }
}
