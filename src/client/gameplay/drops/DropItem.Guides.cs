using Mirad;

namespace VeRazov;

// What picking up an item means in the guides for new players.
public sealed partial class DropItem
{
    private const float SecondsToLeave = 5;

    // Items dropped by the first boss are equipped at once.
    private void PutOn(Character owner)
    {
        var look = Character_CreateData.Keys()?.Select(Character_CreateData.Get).FirstOrDefault(row => row?.Career == owner.dataId);
        if (look == null || Scene.localPlayer is not { } player) return;
        foreach (var pair in globalSetupTextData.Get("YD_bossdropSuit")?.Param2 ?? [])
        {
            if (pair is not [var item, var equipment, ..] || item != dataId) continue;
            player.EquipWithEquipmentAndLevel((uint)equipment, look.Strengthen);
            if (equipment == look.Show_Wing) player.EquipWithWing((uint)look.Show_Wing);
        }
    }

    // The PvP guide ends with its last drop.
    private void VanishInGuide()
    {
        if (Row != null) ScriptTables.Tell("PushItemManager", "ShowPushWithConfigID", dataId, m_fateLevel);
        Vanish();
        if (Scene.dropItems.Count > 0) return;
        BattleUIManager.Instance.PopCountDownTip(LuaCallCS.String0("BranchAuto1431"), SecondsToLeave,
            static () => NetSender.Instance.SendRequestEnterMap(0, 0));
    }
}
