/*
 * Follows what the battle manager remembers about attackers, boss areas and server messages, and
 * what it asks of the server in return. StruckBy feeds in a hit on the local player as the server
 * would report it, and Fight lets time pass so that memories expire and requests go out. The last
 * test leaves that pattern and loads a map step by step, to deliver messages before the map is
 * entered.
 */
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>On a crowded map, whoever strikes the player has to be shown.</summary>
public sealed class AttackerTests : FightTest
{
    public AttackerTests() : base(clientRun: false)
    {
        Rules("Success", "0", EMapAI.WildMap);
        Table("globalSetupText", $"Index,Param2\nMapAI_ScenesShow_gvg,{(int)EMapAI.WildMap}");
    }

    private static void StruckBy(ulong attacker) => Receive(new GS2U_SKillHitRet
    {
        m_attackerid = attacker, m_skillid = Slash,
        m_damageList = [new() { m_objectId = Scene.localPlayer!.code, m_value = 1, m_type = (byte)DamageType.Hit }],
    });

    [Fact]
    public void An_attacker_is_remembered_for_ten_seconds_after_its_last_blow()
    {
        Fighter();
        var rival = Stranger(8, 4, 2);
        StruckBy(rival.code);
        Fight(6);
        StruckBy(rival.code);
        // The second blow restarts the time: 15.5 seconds after the first blow the rival is still
        // known, and 11.2 seconds after the second it is gone.
        Fight(9.5);
        Assert.Equal([rival.code], BattleManager.Instance.AttackMe.Keys);
        Fight(1.7);
        Assert.Empty(BattleManager.Instance.AttackMe);
    }

    [Theory]
    [InlineData(17, 0, 1)]
    [InlineData(18, 2, 0)]
    public void Unseen_attackers_are_asked_for_and_in_a_crowd_others_make_room(int others, int dropped, int refreshes)
    {
        Fighter();
        for (var i = 0; i < others; i++) Stranger(10 + i, 4, 2);
        // Reading the requests here clears those sent while the strangers appeared, so that the
        // count below starts from nothing.
        Requests<U2GS_AppearUpdate>();
        ulong[] unseen = [CharacterUtils.GenerateCode(98, ObjectType.Player), CharacterUtils.GenerateCode(99, ObjectType.Player)];
        // The first attacker strikes twice but may be asked for only once, in the order of the
        // first blows.
        foreach (var attacker in (ulong[])[.. unseen, unseen[0]]) StruckBy(attacker);
        Fight(3.1);

        var requests = Requests<U2GS_AppearUpdate>();
        var request = Assert.Single(requests, request => request.m_addList != null);
        Assert.Equal(unseen, request.m_addList!);
        // With 17 others nobody is dropped, and one more request without an add list follows. With
        // 18 others, two make room for the two attackers and no further request is sent.
        Assert.Equal((dropped, refreshes), (request.m_delList?.Count ?? 0, requests.Count - 1));
        Assert.Empty(BattleManager.Instance.threatenCharacters);
    }

    [Theory]
    [InlineData(3, 3, 0, 0)]
    [InlineData(3, 2, 1, 0)]
    [InlineData(0, 2, 0, 1)]
    public void After_a_reconnect_the_server_learns_which_area_the_player_is_in(int client, int server, int entries, int exits)
    {
        Fighter();
        Scene.currentMapAI = EMapAI.Expedition;
        (BattleManager.Instance.CurBossAreaIDClient, BattleManager.Instance.CurBossAreaIDServer) = (client, server);
        BattleManager.Instance.CheakAreaWhenReConnet();
        var entered = Requests<U2GS_enterDemonArea>().Count;
        // The second call must not report the exit again: exits are counted over both calls,
        // entries only after the first.
        BattleManager.Instance.CheakAreaWhenReConnet();
        Assert.Equal((entries, exits), (entered, Requests<U2GS_exitDemonArea>().Count));
    }

    [Fact]
    public void What_the_server_says_behind_the_loading_screen_is_kept_and_ends_with_the_map()
    {
        Devices.HeadlessDevice.Use();
        LoadPlayer();
        Scene.LoadScene(Field, true, 2, 2);
        Play(60);
        var battle = BattleManager.Instance;
        Receive(new GS2U_WildMapInfo { m_guildID = 5, m_guildName = "Lanterns" });
        Receive(new GS2U_MonsterDrop { m_itemList = [new() { m_itemID = 1002, m_count = 1 }] });
        battle.CountDown = 90;
        // The messages above arrived before this result, so entering the map must not wipe them.
        // Entering the field again at the end must.
        Scene.EnterMapResult(2, 2, 1);
        Play(10);
        Assert.Equal((true, "Lanterns"), (battle.m_wildStateInit, battle.m_guildName));
        Assert.InRange(battle.CountDown, 88, 90);

        Enter(Field, 2, 2);
        Assert.Equal((false, null), (battle.m_wildStateInit, battle.BossDrop));
    }
}
