/*
 * Remembers who attacks the local player and asks the server for characters to show. AddAttackMe
 * notes the time of an attack and ForgetAttackers drops old entries; both have the character's LOD
 * set anew when its status changes. AddThreatenCharacter collects codes, which
 * UpdateSwitchThreatenCharacter sends in one request and then clears. The state lies in _map, and
 * the public properties only pass it on.
 */
using VeRazov;

namespace Mirad;

// Players who attack the local player; on crowded maps they are shown before others.
public sealed partial class BattleManager
{
    private const float AttackerSeconds = 10;
    // Seconds before attackers are requested from the server, and between two requests for other nearby players.
    private const float DefaultSwitchThreatenTime = 1, DefaultSwitchThreatenCheckTime = 3;
    /// <summary>
    /// With this many remote players in the scene, no further ones are requested, except attackers.
    /// </summary>
    private const int Crowd = 18;

    private sealed partial class OfMap
    {
        public readonly List<ulong> LocalEnemy = [], Threatens = [];
        public readonly Dictionary<ulong, DateTime> AttackMe = [];
        public float AskThreatensIn = DefaultSwitchThreatenTime, AskOthersIn = DefaultSwitchThreatenCheckTime;
    }

    /// <summary>Players who have killed the local player.</summary>
    public List<ulong> LocalEnemy => _map.LocalEnemy;
    /// <summary>
    /// The code of each attacker with the time of the latest attack.
    /// </summary>
    public Dictionary<ulong, DateTime> AttackMe => _map.AttackMe;
    /// <summary>Attackers that are not shown.</summary>
    public List<ulong> threatenCharacters => _map.Threatens;

    public void AddLocalEnemy(ulong code)
    {
        if (!_map.LocalEnemy.Contains(code)) _map.LocalEnemy.Add(code);
    }

    public void AddThreatenCharacter(ulong code)
    {
        if (!_map.Threatens.Contains(code)) _map.Threatens.Add(code);
    }

    public void AddAttackMe(ulong code)
    {
        if (!IsMutilMap) return;
        var isNew = !_map.AttackMe.ContainsKey(code);
        // Renewed by each attack, so the ten seconds count from the last one, while the LOD is
        // reset only for a new attacker.
        _map.AttackMe[code] = WallClock.Now;
        if (isNew) ShowAnew(code);
    }

    private void ForgetAttackers()
    {
        if (_map.AttackMe.Count == 0) return;
        foreach (var (code, last) in _map.AttackMe)
        {
            if (WallClock.SecondsSince(last) <= AttackerSeconds) continue;
            // Dictionary allows Remove during the loop in modern .NET, but adding an entry would
            // break it.
            _map.AttackMe.Remove(code);
            // Comes after the removal, so that the LOD is set while the character no longer counts
            // as an attacker.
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
        // The countdown runs only while codes are waiting, so attackers added within that second
        // share one request.
        if (_map.Threatens.Count > 0 && (_map.AskThreatensIn -= dt) <= 0)
        {
            // The codes are copied into a new collection, because the list is cleared right
            // afterwards.
            NetSender.Instance.SendRequestCharacter([.. _map.Threatens], Scene.GetFreeCharacter(_map.Threatens.Count, Crowd));
            _map.Threatens.Clear();
            _map.AskThreatensIn = DefaultSwitchThreatenTime;
        }
        // The time is subtracted first, so it also runs on a crowded map, and the request goes out
        // as soon as there is room.
        if ((_map.AskOthersIn -= dt) > 0 || Scene.remotePlayers.Count >= Crowd) return;
        NetSender.Instance.SendRequestCharacter(null, null);
        _map.AskOthersIn = DefaultSwitchThreatenCheckTime;
    }
}
