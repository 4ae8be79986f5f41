using VeRazov;

namespace Mirad;

// Players who attack the local player; on crowded maps they are shown before others.
public sealed partial class BattleManager
{
    private const float AttackerSeconds = 10;
    // Seconds before attackers are requested from the server, and between two requests for other nearby players.
    private const float DefaultSwitchThreatenTime = 1, DefaultSwitchThreatenCheckTime = 3;
    private const int Crowd = 18;

    private readonly List<ulong> m_localEnemy = [], m_threatenCharacter = [];
    private readonly Dictionary<ulong, DateTime> m_attackMe = [];
    private float m_switchThreatenIntervalTime = DefaultSwitchThreatenTime, m_switchThreatenIntervalCheckTime = DefaultSwitchThreatenCheckTime;

    /// <summary>Players who have killed the local player.</summary>
    public List<ulong> LocalEnemy => m_localEnemy;
    public Dictionary<ulong, DateTime> AttackMe => m_attackMe;
    /// <summary>Attackers that are not shown.</summary>
    public List<ulong> threatenCharacters => m_threatenCharacter;

    public void AddLocalEnemy(ulong code)
    {
        if (!m_localEnemy.Contains(code)) m_localEnemy.Add(code);
    }

    public void AddThreatenCharacter(ulong code)
    {
        if (!m_threatenCharacter.Contains(code)) m_threatenCharacter.Add(code);
    }

    public void AddAttackMe(ulong code)
    {
        if (!IsMutilMap) return;
        bool isNew = !m_attackMe.ContainsKey(code);
        m_attackMe[code] = WallClock.Now;
        if (isNew) ShowAnew(code);
    }

    private void ForgetAttackers()
    {
        if (m_attackMe.Count == 0) return;
        foreach (var (code, last) in m_attackMe)
        {
            if (WallClock.SecondsSince(last) <= AttackerSeconds) continue;
            m_attackMe.Remove(code);
            ShowAnew(code);
        }
    }

    private static void ShowAnew(ulong code)
    {
        if (Scene.FindEntity(code) is Character attacker) Scene.ResetCharacterLOD(attacker);
    }

    private void UpdateSwitchThreatenCharacter(float dt)
    {
        if (!IsMutilMap) return;
        if (m_threatenCharacter.Count > 0 && (m_switchThreatenIntervalTime -= dt) <= 0)
        {
            NetSender.Instance.SendRequestCharacter([.. m_threatenCharacter], Scene.GetFreeCharacter(m_threatenCharacter.Count, Crowd));
            m_threatenCharacter.Clear();
            m_switchThreatenIntervalTime = DefaultSwitchThreatenTime;
        }
        if ((m_switchThreatenIntervalCheckTime -= dt) > 0 || Scene.remotePlayers.Count >= Crowd) return;
        NetSender.Instance.SendRequestCharacter(null, null);
        m_switchThreatenIntervalCheckTime = DefaultSwitchThreatenCheckTime;
    }
}
