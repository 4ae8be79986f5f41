/*
 * Sends the outcome of a fight as a serialised settlement whose bytes are scrambled with one of
 * several keys, together with the number of that key. The settlement methods all end in
 * SendSettleAccountsInfo. SendSettleAccountsEx sends a separate, plain report, and nothing here
 * enforces its order, so the caller must call it first.
 */
using System.Globalization;
using Common;
using Network.Messages;
using VeRazov;

namespace Mirad;

/// <summary>The result of a fight that the client simulated. The server checks it, and expects it scrambled.</summary>
public sealed partial class NetSender
{
    private const int ScrambleKeys = 8;

    /// <summary>Sends the attributes that the server checks, just before the settlement.</summary>
    public void SendSettleAccountsEx()
    {
        var report = new U2GS_RequestSettleAccounts2 { m_battlePropList = [] };
        // Only the first row of Param2 is used. Without that row or a local player, the report
        // still goes out with an empty list.
        if (globalSetupTextData.Get("AttributeCheck")?.Param2 is [{ } indices, ..] && Scene.localPlayer is { } player)
        {
            foreach (var index in indices)
                report.m_battlePropList.Add(new BattleProp
                {
                    m_index = (ushort)index,
                    m_value = player.GetBattleProp((CharacterBattleAttribute)index, false)
                });
        }
        // Takes the first entry as the highest, so it relies on the order of the damage list. An
        // empty list leaves m_maxDamage at its default.
        if (BattleManager.Instance.GetDamageList() is [var most, ..]) report.m_maxDamage = most.MaxHurt;
        Send(report);
    }

    public void SendRequestSettleAccounts(SettleAccountInfo info) => SendSettleAccounts(info);

    public void SendSettleAccounts(SettleAccountInfo info) => SendSettleAccountsInfo(new U2GS_RequestSettleAccounts
    {
        m_settleType = info.settleType,
        m_info_list = info.starInfo,
        m_bagOrRewards = info.bagOrRewards,
        m_isRewardCenter = info.rewardCenter,
        m_check_list = info.checkData,
        m_dungeon_id = info.m_dungeonID,
        m_id = info.m_instanceID,
    });

    public void SendSettleAccountsInfo(U2GS_RequestSettleAccounts settlement)
    {
        var stream = new ByteStream();
        settlement.Serialize(new FastBinaryWriter(stream));
        var index = Dice.Range(0, ScrambleKeys);
        var body = stream.ToArray();
        Scramble(body, BattleManager.Instance.GetSettlleKey(index));
        // Key numbers start at 1 in the message, so index 0 is sent as 1.
        Send(new U2GS_RequestSettleAccounts_info { m_keyindex = (byte)(index + 1), m_info = body });
    }

    /// <param name="key">A byte in binary notation.</param>
    public static void Scramble(Span<byte> bytes, string key)
    {
        // With key "00001111" the mask is 15, and byte 0x41 is inverted to 0xBE and becomes 0xB1.
        // Applying the same key again restores 0x41.
        var mask = byte.Parse(key, NumberStyles.BinaryNumber, CultureInfo.InvariantCulture);
        foreach (ref var b in bytes) b = (byte)(~b ^ mask);
    }
}
