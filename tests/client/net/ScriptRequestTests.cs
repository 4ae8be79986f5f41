using System.Collections;
using System.Reflection;
using Common;
using Network;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>Requests as scripts make them, by the sender's names. Each is told as its id and its values in the order of the wire.</summary>
public sealed class ScriptRequestTests : SceneTest
{
    private const int Trial = 2001002;

    // The code of the local player.
    private static readonly ulong Me = VeRazov.CharacterUtils.GenerateCode(7, ObjectType.Player);

    // Wherever a field is narrower than its argument, the argument here is too large for it.
    private static readonly (string Call, string Request)[] Anywhere =
    [
        ("SendRequestFlyMoveTo(1.5, -2)", $"3402 {Me} 1.5 -2"),
        ("SendGetObjectPos(1 << 40)", "17945 1099511627776"),
        ("SendRequestMoveTrigger(nil)", $"29258 {Me} []"),
        ("SendSyncCruiseWayPoint(65537, 2.5)", "50751 1 2.5"),
        ("SendRequestCharacter(nil, nil)", "17302 [] []"),
        ("SendMountChangeStatus(true)", "54323 1"),
        ("SendRequestCollectStop(5, true)", "42014 5 True"),
        ("SendSkillStart(5, 6, true, 0.5, -1)", "38650 5 6 True 0.5 -1"),
        ("SendSkillHit(5, 7, 2, nil)", "28707 702 5 []"),
        ("SendRequestPlayerSkillBuff(5, 6, 7, nil, true)", "46958 5 6 7 1 []"),
        ("SendRequestMachineHP(5, 6)", "46653 5 6"),
        ("SendRequestGetBuffObject(5)", "58594 5"),
        ("SendRequestChangePKMode(258)", "33008 2"),
        ("SendRequestChangeAssistHero(257, 6)", "52879 1 6"),
        ("SendRequestChangeBattleHeroTeam(5)", "56223 5"),
        ("SendRequestOverImmediacy()", "21640"),
        ("SendSkipFinishWait()", $"{U2GS_SkipFinishWait.ID}"),
        ("SendExitSeaFight()", $"{U2GS_AFExitMap.ID}"),
        ("SendGetFightInfo()", "10476 0"),
        ("CroFightRingInOutArea(259, 2)", "60871 3 2"),
        ("SendRequestEnterMap(5, 6)", "41112 5 0 6"),
        ("SendRequestRevive(1)", "43263 1"),
        ("SendRequestRevive(2)", "41112 0 0 0"), // Its point of revival lies in the city.
        ("SendRequireReborn()", "45000 1"),
        ("SendRequestChangeLine(5, 6)", "43898 5"),
        ("SendRequestEnterWildMap(5)", "27251 5 0"),
        ("SendRequestEnterWilAuto(5)", "56163 5"),
        ("SendRequestGetAllLineInfo(5)", "52324 5"),
        ("SendRequestWildAllMap()", ""),
        ("SendGetMainCopyMapInfo()", "24590"),
        ("SendGetMapInfo()", "33239"),
        ("SendRequestEnterYanmoMap()", "33544"),
        ("SendRequestEnterManorWar(5)", "33545 5"),
        ("SendManorExitSafeArea()", "31877"),
        // Maps below 200 are named after their kind; 5 is no map.
        ("SendRequestEnterDemonMap(110)", "28284 0 110"),
        ("SendRequestEnterDemonMap(111)", "28284 2 111"),
        ("SendRequestEnterDemonMap(112)", "28284 4 112"),
        ("SendRequestEnterDemonMap(5)", ""),
        ("EnterDemonArea(111, 6)", "56609 0 111 6"),
        ("EnterDemonArea(113, 6)", "56609 6 113 6"),
        ("EnterDemonArea(5, 6)", ""),
        ("ExitDemonArea(114, 6)", "11588 8 114 6"),
        ("ExitDemonArea(117, 6)", "11588 9 117 6"),
        ("ExitDemonArea(5, 6)", ""),
        ("SendRequireEnterHolyWarRelicsMap(5, 6)", "61786 5 6"),
        ("SendThreeHeavenEnterMap(258)", "24186 2"),
        ("SendThreeHeavenRescueEvent(5, 257, 6)", "17485 5 1 6"),
        ("SendEnterXoArea(2)", "42088 2"),
        ("SendExitXoArea(2)", "3341 2"),
        ("SendU2GS_QuitRoom()", "36864"),
        ("SendRequestTaskProgressUpdate(5)", "29073 5 1"),
        ("SendRequestTaskComplete(5)", "20104 5 False"),
        ("SendUseItem(5)", "31257 5"),
        ("SendRequestWorldBossRank(65546)", "41225 10"),
        ("SendRequestBuyRevive()", "52749 1"),
        ("SendRequestBuyBuff()", "52749 2"),
        ("SendGuildCampState(5, 6, 263, 1, 2)", "55119 [5 6 7 2 1]"),
        ("SendDanmaku(5, 258, '灯')", "30683 5 2 灯"),
        ("SendPresent(5, 6, 65543)", "59152 5 6 7"),
    ];

    public ScriptRequestTests()
    {
        Table("Mapsetting", $"""
            ID,MapAi,OnClient,MapRes,PathGrid,WayPoint,MapInfo_Loc
            {Field},1,0,field,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            {Trial},1,1,field,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            110,110
            111,111
            112,112
            113,113
            114,114
            117,117
            """);
        Table("Revive", "ID,RevivePointType\n1,1\n2,4");
        Scripts("function ask(call) load('NetSender.Instance:' .. call)() end");
    }

    [Theory]
    [InlineData(Field)]
    [InlineData(Trial)]
    public void Requests_contain_their_arguments_on_client_and_server_maps(int map)
    {
        Enter(map, 5, 5);
        Assert.All(Anywhere, row => Assert.Equal(row.Request, Ask(row.Call)));
        Assert.Equal($"51103 {map}", Ask("SendRequestGetMapLine()"));
        Assert.Equal($"45557 {map} 2", Ask("SendRequestEnterLine(258)"));
        Assert.Equal($"27251 {map} 3", Ask("SendRequestChangeLine(3)"));
    }

    [Theory]
    [InlineData("SendRequestMachineTrap(5, -1)", "13893 5 -1")]
    [InlineData("SendRequestBossLieDown(5)", "63189 5")]
    [InlineData("SendRequestMonsterBornFinish(5)", "36069 5")]
    public void Fights_simulated_by_the_client_are_not_reported(string call, string request)
    {
        Enter(Field, 5, 5);
        Assert.Equal(request, Ask(call));
        Enter(Trial, 5, 5);
        Assert.Equal("", Ask(call));
    }

    [Theory]
    [InlineData(EMapAI.Arena3v3, "11636 1 13")]
    [InlineData(EMapAI.Arena1v1, "")]
    public void Only_the_ring_has_unfinished_battles(EMapAI kind, string request)
    {
        Scene.currentMapAI = kind;
        Assert.Equal(request, Ask("SendUnFinishBattle()"));
    }

    [Fact]
    public void A_cleared_map_request_is_not_repeated()
    {
        Ask("SendRequestEnterYanmoMap()");
        Assert.Equal("33544", Ask("ResetEnterMap()"));
        Ask("ClearEnterMapCache()");
        Assert.Equal("", Ask("ResetEnterMap()"));
    }

    private string Ask(string call)
    {
        SentSoFar();
        using var ask = (LuaFunction)LuaScriptManager.GetInstance().ShareState["ask"]!;
        ask.Call(call);
        return string.Join("; ", SentSoFar());
    }

    /// <summary>A request that the game never makes marks the end, so that nothing is missed which is still on its way.</summary>
    private List<string> SentSoFar()
    {
        Networker.Instance.SendMessage(new U2GS_GetGuildGuardInfo());
        var requests = new List<string>();
        while (Server.ReadRequest() is var (id, body) && id != U2GS_GetGuildGuardInfo.ID)
        {
            var type = typeof(BaseMessage).Assembly.GetType("Network.Messages." + MessageCatalog.Find(id)!.Name)!;
            var message = (BaseMessage)Activator.CreateInstance(type)!;
            Assert.Equal(body.Length, message.Deserialize(new FastBinaryReader(body)));
            requests.Add($"{id} {Values(message)}".TrimEnd());
        }
        return requests;
    }

    private static string Values(object? value) => value switch
    {
        SerializeAble => string.Join(' ', value.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance)
            .Select(f => Values(f.GetValue(value)))),
        IList list => $"[{string.Join(' ', list.Cast<object>().Select(Values))}]",
        null => "[]",
        _ => $"{value}",
    };
}
