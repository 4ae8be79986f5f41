/*
 * Puts people of a map next to the player and checks what they say, which gestures they play,
 * where they look and where they walk. The constructor writes the Npc rows with a talk cooldown of
 * 0; a test then calls Arrive() for the player and Somebody() for a person, and moves time on with
 * Pass(seconds). Settings that a test changes after tables were read need ConfigManager.UnLoad()
 * before they count.
 */
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class NpcTests : MapScreenTest
{
    private const int Guard = 2004, Smith = 2002, Ward = 2005;

    public NpcTests()
    {
        Write("resources/Prefabs/Somebody.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n1,Somebody,Somebody");
        // The guard faces the player with a bow. The smith gathers while idle and has three facing
        // gestures with the times 1 and 2. The ward follows during the current task and goes back
        // on task 9.
        Table("Npc", $"""
            ID,range,type,modelid,multiple,commonTalk,animation,follow_task,back_task,speed,facing_animation,specialidle,animation_times
            {Guard},3,1,1,100,NpcGuardSays|,wave,,,,bow,,
            {Smith},3,1,1,100,NpcSmithSays|,wave,,,,show_1|gather|idle,gather,1 2
            {Ward},0,4,1,100,,,{TaskManager.Instance.GetCurrentTaskID()},9,500,,
            """);
        Settings("globalSetup", "NpcCommonTalkCD,0");
        PopDialogManager.Create();
    }

    private Npc Somebody(int row, float x, float z)
    {
        var record = new CharacterUtils.NpcInitInfo { m_id = CharacterUtils.GenerateCode(row, ObjectType.Npc), m_dataId = row, m_x = x, m_z = z };
        var npc = Scene.LoadNpc(record)!;
        // Gives the person time to appear before the test looks at it.
        Pass(0.8);
        return npc;
    }

    [Fact]
    public void People_greet_who_comes_near_but_not_all_at_once()
    {
        var player = Arrive();
        Somebody(Guard, 10, 15);
        Assert.Equal("", Bubbles);
        // The player now stands 2 units from the guard, inside the range of 3.
        player.SetPosition(new Vector3(10, 0, 13), true);
        Pass(0.3);
        Assert.Equal(Say("NpcGuardSays"), Bubbles);

        // The smith stands 1 unit from the player, well in range, so only the long cooldown begun
        // by the guard's greeting can keep him silent.
        Settings("globalSetup", "NpcCommonTalkCD,3600000");
        ConfigManager.UnLoad();
        Somebody(Smith, 11, 13);
        Assert.DoesNotContain(Say("NpcSmithSays"), Bubbles);
    }

    [Fact]
    public void Where_nobody_chats_people_are_seen_all_the_same()
    {
        Settings("globalSetupText", $"NpcCommonTalkNoCDMapAI,{MapId}");
        Arrive();
        var guard = Somebody(Guard, 10, 12);
        Assert.Equal(("", ModelLODLevel.Default), (Bubbles, guard.BodyLOD));
    }

    [Fact]
    public void A_person_stands_in_their_own_way()
    {
        // Gestures need real clips, so the sample's own prefabs take the place of the empty node
        // from the constructor.
        foreach (var (path, bytes) in BuiltSample.Files.Files.Where(file => file.Key.Contains("Prefabs/Npcs/"))) Write(path, bytes);
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n1,Npcs/Smith,Npcs/Smith");
        var player = Arrive();
        var smith = Somebody(Smith, 10, 15);
        Assert.True(smith.IsPlaying("gather"));
        player.SetPosition(new Vector3(10, 0, 13), true);
        Pass(4);
        Assert.True(smith.IsPlaying("gather"));

        smith.EnterDialogAction();
        // The leading null makes the first gesture count as a change. A pause between two gestures
        // is stored as null as well, which is why a gather played twice shows up as two entries
        // once the nulls are dropped.
        List<string?> gestures = [null];
        for (var i = 0; i < 60; i++)
        {
            Pass(0.1);
            var gesture = new[] { "show_1", "gather", "idle" }.FirstOrDefault(smith.IsPlaying);
            if (gestures[^1] != gesture) gestures.Add(gesture);
        }
        Assert.Equal(["show_1", "gather", "gather", "idle"], gestures.OfType<string>());
        smith.OutDialogAction();
        Pass(0.5);
        Assert.True(smith.IsPlaying("gather"));
    }

    [Fact]
    public void A_person_turns_to_the_player_for_a_talk_and_back_afterwards()
    {
        Arrive();
        var guard = Somebody(Guard, 14, 10);
        var before = guard.transform!.Forward;
        guard.EnterDialogAction();
        Pass(1);
        Assert.Equal(-1, guard.transform.Forward.x, 0.01f);
        guard.OutDialogAction();
        Pass(1);
        Assert.Equal(0, Vector3.Distance(before, guard.transform.Forward), 0.01f);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_ward_follows_the_player_and_goes_home_when_its_task_is_done(bool livesByStall)
    {
        // Walls in the ward's home at (4, 4) by less than 0.8 to each side, yet the ward must be
        // able to leave it and return to that very point.
        if (livesByStall) Walls((x, z) => MathF.Abs(x - 4) < 0.8f && MathF.Abs(z - 4) < 0.8f);
        Map("field", $"""
            <Object type="Object" name="Home"><component type="Transform" value="4,0,4,0,0,0,1"/>
              <component type="Component" valueType="MapElement.NpcStub">
                <m_id type="Atom" valueType="System.Int32" value="{Ward}"/><m_dataId type="Atom" valueType="System.Int32" value="{Ward}"/>
              </component>
            </Object>
            """);
        var player = Arrive();
        // Takes the ward that the map's stub has brought; only if there is none is one loaded by
        // hand.
        var ward = Scene.FindAll<Npc>().FirstOrDefault() ?? Somebody(Ward, 4, 4);
        Pass(3);
        Assert.InRange(ward.GetDistance2d(player.position), 0.4f, 1.6f);
        ward.OnTaskComplete(9);
        Pass(4);
        Assert.Equal(new Vector2(4, 4), ward.position2d);
    }
}
