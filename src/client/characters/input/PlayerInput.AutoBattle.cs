/*
 * Switches the player between manual, half and fully automatic fighting after checking level, VIP
 * and map. InitAutoBattle has to read the limits first, because until then they are 0 and hold
 * nobody back. SetAIControl then applies the resulting level to the player and, on request, stores
 * it under the character's code.
 */
using System.Globalization;
using Mirad;

namespace VeRazov;

/// <summary>Turns the automatic battle on or off, if level and map allow it.</summary>
public sealed partial class PlayerInput
{
    private int m_HalfAutoAttackLevel, m_AutoAttackLevel, m_AutoAttackVIP;

    private void InitAutoBattle()
    {
        m_HalfAutoAttackLevel = Setup("HafeAutoAttack");
        m_AutoAttackLevel = Setup("AutoAttack");
        m_AutoAttackVIP = Setup("AutoAttackVIP");

        static int Setup(string name) => globalSetupData.Get(name)?.Param ?? 0;
    }

    /// <param name="level">One of <see cref="EAutoBattle"/>; 0 turns it off.</param>
    /// <param name="save">Save the choice for this character, and show a message.</param>
    public void SetAIControl(int level, bool save)
    {
        InitControlPad();
        if (m_controlPad == null || m_owner is not { } player) return;
        if (level == 0) level = (int)EAutoBattle.Close;
        switch ((EAutoBattle)level)
        {
            // Reaching one limit is enough: with limits of level 40 and VIP 3, a level 30 player
            // passes with VIP 3 but not with VIP 2. After a refusal Close is applied and, with
            // save, stored.
            case EAutoBattle.Auto when player.Level < m_AutoAttackLevel && (int)player.Vip < m_AutoAttackVIP:
                Tell("HafeAutoAttackTxt", m_AutoAttackLevel, m_AutoAttackVIP);
                level = (int)EAutoBattle.Close;
                break;
            // Missing map data or a missing list refuses too.
            case EAutoBattle.Auto when GameSceneManager.Instance.mapAISetData?.Auto1?.Contains((sbyte)EAutoBattle.Auto) != true:
                Tell("Battlefield_Auto_Desc");
                level = (int)EAutoBattle.Close;
                break;
            // Returns instead of falling back to Close, so the current mode stays as it is.
            case EAutoBattle.Semi when player.Level < m_HalfAutoAttackLevel:
                Tell("HafeAutoAttackTxt", m_HalfAutoAttackLevel, m_AutoAttackVIP);
                return;
        }
        BattleUIManager.Instance.PlayAutoFightingVFX(level);
        player.SetAIControl(level > (int)EAutoBattle.Close);
        player.SetAILevel(level);
        if (!save) return;
        // Levels 1 to 3 give the keys BattleAutoDesc0 to BattleAutoDesc2.
        Tell($"BattleAutoDesc{level - 1}");
        StoredSettings.SetInt(player.code.ToString(CultureInfo.InvariantCulture) + "AIControl", level);
        StoredSettings.Save();
    }

    private static void Tell(string key, params object[] values) =>
        LuaConfigManager.Instance.ShowPopupText(LuaCallCS.Fill(TextManager.Instance.GetStringByName(key), values));
}
