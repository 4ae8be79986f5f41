/*
 * Builds maps from element markup and checks what the elements do while a player stands on them,
 * walks over them or arrives inside them. A case writes its tables, resources and map first,
 * because Enter loads from them, then moves the player and runs frames before it looks at the
 * result. Triggers are mostly judged by the request that the message EnterXOXArea produces.
 * Requests hands over what was sent and forgets it, so a second count covers only the time since
 * the first.
 */
using MapElement;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;
using static Mirad.Tests.MapText;

namespace Mirad.Tests;

public sealed class ElementTests : SceneTest
{
    [Fact]
    public void A_map_is_built_with_the_fields_and_places_of_its_file()
    {
        // The markup is loose on purpose: the enum value is in lower case, the vector names a type
        // from elsewhere and gives only its y. The map must still load, with OBB and an offset of
        // (0, -3.5, 0), the missing parts being zero.
        Map("town", Element("DynamicMoveBlocker", "Gate", 5, 6, Number("m_id", 12) + Number("nobody", 1) + """
            <m_type type="Enum" valueType="ZuzOzidi.EBlockType" value="obb"/>
            <m_targetOffset type="NonAton" valueType="Elsewhere.Vector3, Elsewhere">
              <y type="Atom" valueType="System.Single" value="-3.5"/>
            </m_targetOffset>
            """));
        Enter(Town, 2, 2);
        var gate = Assert.IsType<DynamicMoveBlocker>(Scene.FindSceneObject(12));
        Assert.Equal(("Gate", new Vector3(5, 0, 6), new Vector3(0, -3.5f, 0), ZuzOzidi.EBlockType.OBB),
            (gate.Name, gate.Transform.Position, gate.m_targetOffset, gate.m_type));
    }

    [Fact]
    public void The_player_sets_off_a_trigger_that_closes_the_way_behind_it()
    {
        Ways("field", ("StartPoint1", 2, 2), ("WayPoint1", 12, 2));
        // The trigger passes "2" to ActiveMapObject, which is the m_id of the gate. The gate is 2
        // wide around x 3, so the player, who starts at x 2, has to pass it before reaching the
        // trigger at x 6.
        Map("field", Element("Trigger", "Step", 6, 2, Number("m_id", 1) + Number("m_totalTriggerCount", 1)
                + """<m_inMessageId type="String" valueType="System.String" value="ActiveMapObject"/>""" + Texts("m_inArgs", "2"))
            + Element("DynamicBlocker", "Gate", 3, 2, Number("m_id", 2) + """
                <m_type type="Enum" valueType="ZuzOzidi.EBlockType" value="AABB"/>
                <m_size type="NonAton" valueType="Mirad.Maths.Vector2">
                  <x type="Atom" valueType="System.Single" value="2"/><y type="Atom" valueType="System.Single" value="20"/>
                </m_size>
                """));
        var player = Enter(Field, 2, 2);
        player.Speed = 300;
        Assert.False(Scene.navigator!.IsBlocked(3, 2, true));
        player.MoveTo(new Vector3(12, 0, 2), 0);
        // After 8 frames the player is still short of the trigger and the way is free. After 18 it
        // has touched the trigger and the ground at x 3 is blocked.
        Play(8);
        Assert.False(Scene.navigator.IsBlocked(3, 2, true));
        Play(10);
        Assert.True(Scene.navigator.IsBlocked(3, 2, true));
    }

    [Fact]
    public void A_barrier_keeps_the_ground_that_it_shares_with_one_that_comes_down()
    {
        Map("field", string.Concat(new[] { 5, 6 }.Select(x => Element("DynamicBlocker", "Gate", x, 5, Number("m_id", x) + """
            <m_type type="Enum" valueType="ZuzOzidi.EBlockType" value="AABB"/>
            <m_size type="NonAton" valueType="Mirad.Maths.Vector2">
              <x type="Atom" valueType="System.Single" value="2"/><y type="Atom" valueType="System.Single" value="2"/>
            </m_size>
            """))));
        Enter(Field, 2, 2);
        // Open puts a barrier up and Close takes it down, the reverse of what the words suggest
        // for a gate. Both go up, then the one at x 5 comes down.
        foreach (var id in (uint[])[5, 6]) ((DynamicBlocker)Scene.FindSceneObject(id)!).Open();
        ((DynamicBlocker)Scene.FindSceneObject(5)!).Close();
        // The barriers cover x 4 to 6 and x 5 to 7. With the first one down, 4.25 is free, 6.25
        // belongs to the second alone, and 5.25 was shared. Clearing the whole area of the first
        // would wrongly free the shared strip.
        Assert.Equal([false, true, true], new[] { 4.25f, 5.25f, 6.25f }.Select(x => Scene.navigator!.IsBlocked(x, 5, true)));
    }

    /// <summary>
    /// Puts the player down at once instead of letting it walk, then runs frames so that the
    /// elements notice. The player must already be on a map. Three frames are enough to enter or
    /// leave a trigger, while a finished fade is given 60.
    /// </summary>
    private void StandAt(float x, float z, int frames = 3)
    {
        Scene.localPlayer!.SetPosition(new Vector3(x, 0, z), true);
        Play(frames);
    }

    [Theory, InlineData("TerrainObject"), InlineData("TerrainObject-Cutout"), InlineData("TerrainObject-Transparent")]
    public void Scenery_fades_and_comes_back_in_its_own_look(string shader)
    {
        Write("resources/leaves.mat.xml", $"""<Material shader="Carvane/Environment/{shader}" _Color="#FFA0A080" _ZCull="0"/>""");
        Write("resources/window.mat.xml", """<Material shader="Carvane/NoLit/UnlitTexture"/>""");
        Write("resources/Scenes/field.scene.xml",
            """<Scene><MeshRenderer name="Roof" mesh="Stock/Cube" sharedMaterials="leaves;window"/></Scene>""");
        PackagedResources.Refresh();
        Map("field", Element("SceneObjectHider", "Hall", 10, 10, Texts("m_objectList", "Roof"), "6,4,6"));
        Enter(Field, 2, 2);
        var roof = GameObject.Find("Roof")!.Get<MeshRenderer>()!;
        // Kept from before the fade, so that the end of the case can tell whether the roof got its
        // own materials back and not faded copies.
        var all = roof.SharedMaterials;
        var own = all[0]!;
        // Five frames catch the fade halfway. The range checked below would fail both if it had
        // not begun and if it had already ended.
        StandAt(10, 10, 5);
        var fading = roof.SharedMaterial!;
        // Whatever terrain shader the leaves came with, they fade with the transparent one, and
        // settings such as _ZCull 0 have to come along.
        Assert.Equal(("Carvane/Environment/TerrainObject-Transparent", 0), (fading.Shader.Name, fading.GetInt("_ZCull")));
        Assert.Equal(own.Color with { a = fading.Color.a }, fading.Color);
        Assert.InRange(fading.Color.a, 0.05f, own.Color.a - 0.05f);
        var window = roof.SharedMaterials[1]!;
        // Both materials fade by the same factor, applied to their own alpha. The leaves start at
        // 0x80, about 0.5, so when the window is at 0.6 they are at about 0.3.
        Assert.Equal((fading.Color.a, true), (own.Color.a * window.Color.a, window.State.Blends));
        StandAt(2, 2, 60);
        Assert.Equal(all, roof.SharedMaterials);
    }

    [Theory, InlineData("SceneObjectHider", true), InlineData("SceneObjectTrigger", true), InlineData("SceneObjectTrigger", false)]
    public void A_roof_is_gone_while_the_player_is_under_it(string kind, bool isSavedAsTrigger)
    {
        Write("resources/stone.mat.xml", """<Material shader="Carvane/Environment/TerrainObject"/>""");
        Write("resources/Scenes/field.scene.xml",
            """
            <Scene><MeshRenderer name="Roof" layer="OnTerrainObjs" mesh="Stock/Cube" material="stone"><Node name="Lamp" layer="OnTerrainObjs"/>
            </MeshRenderer></Scene>
            """);
        PackagedResources.Refresh();
        // A house with a corner needs two boxes.
        var halls = string.Concat(((int[])[7, 12]).Select(x =>
            Element(kind, $"Hall{x}", x, 10, Texts("m_objectList", "Roof", "", "Missing"), "6,4,6")));
        // Rewrites the flag in the saved boxes; with false the hall still has to notice the
        // player. The lists of the halls also hold an empty name and one that no object has, and
        // neither may keep the roof from being hidden.
        Map("field", halls.Replace("True,", $"{isSavedAsTrigger},"));
        Enter(Field, 2, 2);
        var roof = GameObject.Find("Roof")!;
        StandAt(6, 10, 60);
        Assert.Equal(LayerUtils.Hide, roof.Layer);
        // The halls span x 4 to 10 and x 9 to 15, so 9.5 lies in both and 13 in the second alone.
        // Leaving the first hall must not bring the roof back while the second still holds the
        // player.
        foreach (var x in (float[])[9.5f, 13])
        {
            StandAt(x, 10);
            Assert.Equal(LayerUtils.Hide, roof.Layer);
        }
        StandAt(2, 2, 60);
        // The lamp hangs below the roof in the scene, and it too must be on its old layer
        // afterwards.
        Assert.Equal((LayerUtils.OnTerrainObjs, LayerUtils.OnTerrainObjs), (roof.Layer, roof.Transform.Child(0).GameObject.Layer));
        Assert.Equal("Carvane/Environment/TerrainObject", roof.Get<MeshRenderer>()!.SharedMaterial!.Shader.Name);
    }

    [Theory, InlineData("Trigger", 0, 2), InlineData("Trigger", 1, 1), InlineData("ContinuousTrigger", 4, 4)]
    public void A_trigger_acts_as_often_as_it_may(string kind, int limit, int times)
    {
        Map("field", Element(kind, "Step", 10, 10, Number("m_totalTriggerCount", limit) + Word("m_inMessageId", "EnterXOXArea")));
        Enter(Field, 2, 2);
        // A stay of 100 frames lets the continuous trigger run into its limit of 4. A plain
        // trigger sends once per entry, so the two entries give 2 messages with a limit of 0,
        // which means no limit, and 1 with a limit of 1.
        StandAt(10, 10, 100);
        StandAt(2, 2);
        StandAt(10, 10);
        Assert.Equal(times, Requests<Network.Messages.U2GS_XOEnterArea>().Count);
    }

    [Theory, InlineData(0.1f), InlineData(0.33f)]
    public void Nobody_runs_past_a_trigger(float frame)
    {
        Map("field", Element("Trigger", "Step", 10, 2, Word("m_inMessageId", "EnterXOXArea"), "0.6,4,6"));
        var player = Enter(Field, 2, 2);
        (player.Speed, FrameSeconds) = (700, frame);
        player.MoveTo(new Vector3(18, 0, 2), 0);
        // At 0.33 seconds a frame there are 9 frames for 16 units, so a step averages more than
        // 1.7 units while the trigger is 0.6 wide. Testing just the place where a step ends could
        // miss it.
        Play((int)(3 / frame));
        Assert.Equal((new Vector2(18, 2), 1), (player.position2d, Requests<Network.Messages.U2GS_XOEnterArea>().Count));
    }

    [Theory, InlineData(3, 1), InlineData(15, 1)]
    public void Whoever_arrives_inside_a_trigger_sets_it_off_once_wherever_it_stood_before(float before, int times)
    {
        // With 3 the player already stands at the coordinates that the trigger has on the next
        // map, so its position doesn't change on arrival. The entry must be noticed all the same,
        // and not twice.
        Enter(Town, before, before);
        Map("field", Sender(1, 3, 3, "EnterXOXArea"));
        Enter(Field, 3, 3);
        Assert.Equal(times, Requests<Network.Messages.U2GS_XOEnterArea>().Count);
    }

    [Theory, InlineData(0.1f, 35), InlineData(0.025f, 140)]
    public void A_continuous_trigger_acts_once_a_second_whatever_the_frame_rate_and_however_many_are_inside(float frame, int frames)
    {
        Map("field", Element("ContinuousTrigger", "Step", 10, 10, Word("m_inMessageId", "EnterXOXArea")));
        Enter(Field, 2, 2);
        // A second body inside the trigger, on the layer of other players. If the trigger kept
        // time for each body, the messages would come more often.
        var other = new GameObject("Other") { Layer = LayerUtils.RemotePlayer }.Add<CapsuleCollider>();
        other.Transform.Position = Scene.TriggerObjects[0].Transform.Position;
        Scene.localPlayer!.SetPosition(new Vector3(10, 0, 10), true);
        // Both cases last 3.5 seconds, 35 times 0.1 and 140 times 0.025. Three full seconds are
        // over well before the end, so rounding in the frame times can't add or lose a message.
        for (var i = 0; i < frames; i++)
        {
            StateMachine.Instance.Update(frame);
            Step(1, frame);
        }
        // At once, at the first step inside, and then after each second.
        Assert.Equal(2 + 3, Requests<Network.Messages.U2GS_XOEnterArea>().Count);
    }

    [Theory]
    [InlineData("<ParticleSystem looping=\"0\" duration=\"0.5\" burst=\"1\" lifetime=\"0.5\"/>", 0)]
    [InlineData("", 1)]     // nothing in it has an end
    [InlineData(null, 1)]   // it hasn't been downloaded yet
    public void The_trigger_of_a_boss_waits_for_the_end_of_the_announcement(string? effect, int atOnce)
    {
        HaveEffects("other");
        // With null no file is written, so the effect can't be found. An empty string still writes
        // one, a node without particles.
        if (effect != null) Write($"resources/Prefabs/VFX/{GameSceneManager.BattleBossTipVfxPath}.tree.xml", $"<Node>{effect}</Node>");
        PackagedResources.Refresh();
        SFXManager.Create();
        // The last column holds 4, the m_id of the trigger, and so ties the announcement of this
        // map to it.
        Table("Mapsetting", $"ID,MapRes,MapAi,PathGrid,MapInfo_Loc,BossTriggerTip\n{Field},field,1,field_PathGrid.bytes,field_MapInfo.xml,4");
        Map("field", Element("Trigger", "Lair", 10, 10,
            Number("m_id", 4) + Number("m_totalTriggerCount", 1) + Word("m_inMessageId", "EnterXOXArea")));
        Enter(Field, 2, 2);
        // The two rounds together must give one message, as the trigger may act once. With an
        // effect that ends, the first round counts 0 and the second 1; otherwise the message goes
        // out at once and the second round adds nothing.
        foreach (var messages in (int[])[atOnce, 1 - atOnce])
        {
            StandAt(10, 10);
            StandAt(2, 2);
            StandAt(10, 10);
            Assert.Equal(messages, Requests<Network.Messages.U2GS_XOEnterArea>().Count);
            // Moves the effects on by 20 times 0.1, or 2 seconds. The particles need at most 1:
            // they are emitted for 0.5 and live for 0.5.
            for (var frame = 0; frame < 20; frame++)
            {
                ZuzOzidi.VFXManager.Instance.Update(Common.GameTime.CurTime += 0.1f);
                Play(1);
            }
        }
    }

    [Theory]
    [InlineData(4, 0, false)]
    [InlineData(4, 0, true)]
    [InlineData(4, 1, false)]
    [InlineData(5, 1, false)]   // the map announces another boss
    public void Who_leaves_the_trigger_of_a_boss_before_its_message_is_sent_is_reported_in_order(int announced, float delay, bool comesBack)
    {
        HaveEffects("other");
        Write($"resources/Prefabs/VFX/{GameSceneManager.BattleBossTipVfxPath}.tree.xml",
            "<Node><ParticleSystem looping=\"0\" duration=\"0.5\" burst=\"1\" lifetime=\"0.5\"/></Node>");
        PackagedResources.Refresh();
        SFXManager.Create();
        // With 4 the map announces this trigger, which then waits for the effect. With 5 the wait
        // comes from m_inDelayTime alone.
        Table("Mapsetting",
            $"ID,MapRes,MapAi,PathGrid,MapInfo_Loc,BossTriggerTip\n{Field},field,1,field_PathGrid.bytes,field_MapInfo.xml,{announced}");
        Map("field", Element("SpecTrigger", "Lair", 10, 10, Number("m_id", 4) + Number("m_inDelayTime", delay) + Word("m_inMessageId", "EnterXOXArea")
            + Word("m_outMessageId", "EnterXOOArea")));
        Enter(Field, 2, 2);
        StandAt(10, 10);
        StandAt(2, 2);
        if (comesBack) StandAt(10, 10);
        // The player has already left, but the message for leaving must not overtake the one for
        // entering, so nothing has been sent yet.
        Assert.Empty(Requests<Network.Messages.U2GS_XOEnterArea>());
        for (var frame = 0; frame < 20; frame++)
        {
            ZuzOzidi.VFXManager.Instance.Update(Common.GameTime.CurTime += 0.1f);
            Play(1);
        }
        // Entering is reported as type 2 and leaving as type 1. Whoever comes back before the
        // first message is sent has not left, so 2 stands alone.
        Assert.Equal(comesBack ? [2] : [2, 1], Requests<Network.Messages.U2GS_XOEnterArea>().Select(request => (int)request.m_type));
    }

    [Fact]
    public void A_check_by_hand_tests_a_turned_box_as_it_lies()
    {
        // The new rotation is 45 degrees about the y axis, since 0.3826834 is the sine of 22.5
        // degrees. The strip, 1 wide and 12 long, then runs through (13, 13) as seen from its
        // centre at (10, 10).
        Map("field", Element("Trigger", "Strip", 10, 10, Word("m_inMessageId", "EnterXOXArea"), "1,4,12")
            .Replace("0,0,0,1\"", "0,0.3826834,0,0.9238795\""));
        var player = Enter(Field, 2, 2);
        // Without its collider the trigger has no contact to report, which leaves the finding of
        // the player to the manager's own check.
        Scene.TriggerObjects[0].Get<Collider>()!.Enabled = false;
        // (7, 13) is about 4.2 off the long axis and outside, though an upright box drawn around
        // the strip would contain it. (13, 13) is as far along the axis and inside. Staying there
        // is no second entry.
        foreach (var (x, entries) in ((int, int)[])[(7, 0), (13, 1), (13, 0)])
        {
            player.SetPosition(new Vector3(x, 0, 13), true);
            TriggerColliderManager.Instance.Update();
            Play(2);
            Assert.Equal(entries, Requests<Network.Messages.U2GS_XOEnterArea>().Count);
        }
    }

    [Fact]
    public void Something_to_gather_appears_once_when_the_player_is_within_thirty_metres()
    {
        Table("Collection", "ID,Model,Scale\n6,1,10000");
        Table("Model", "ID,Model\n1,PlaceHolder/PlaceHolder_Character");
        Map("field", Element("CollectionStub", "Herb", 33, 2, Number("m_id", 1) + Number("m_dataId", 6)));
        Enter(Field, 2, 2);
        Assert.Empty(Herbs());
        // From x 2 the herb at x 33 is 31 away and absent. At 4 it is 29 away and appears; at 5 it
        // is nearer still, and a second one must not be made.
        StandAt(4, 2);
        StandAt(5, 2);
        Assert.Equal([new Vector2(33, 2)], Herbs());

        static IEnumerable<Vector2> Herbs() =>
            Scene.entities!.GetAll().Where(entity => entity != Scene.localPlayer).Select(entity => entity.position2d);
    }

    [Fact]
    public void A_gate_waits_and_then_slides_to_its_other_place()
    {
        HaveEffects("gate");
        Table("Dungeon_DynamicBlocker", "ID,VFX_Open\n1,gate");
        Map("field", Element("DynamicMoveBlocker", "Gate", 5, 6, Number("m_id", 12) + Number("m_dataId", 1) + Point("m_targetOffset", 0, 4, 0)
            + Number("m_delayActiveTime", 0.2f) + Number("m_activeMoveTime", 0.5f)
            + """<m_type type="Enum" valueType="ZuzOzidi.EBlockType" value="Circle"/>"""));
        Enter(Field, 2, 2);
        var gate = (DynamicBlocker)Scene.FindSceneObject(12)!;
        var isWayFree = new List<bool>();
        GameSig.Dymic.slot_OnBlockChange += (_, isFree) => isWayFree.Add(isFree);
        // Evaluated from left to right. The result tells whether the state changed: the gate
        // starts closed, so just the first Open gives true. The signal is nevertheless raised by
        // all three calls.
        Assert.Equal((false, true, false), (gate.Close(), gate.Open(), gate.Open()));
        Assert.Equal([true, false, false], isWayFree);
        // Two frames are still within the delay of 0.2, so the effect is at the old place. After
        // 60 the slide of 0.5 is over and the effect has gone along, up by the offset of 4.
        Play(2);
        Assert.Equal([new Vector3(5, 0, 6)], Effects("gate"));
        Play(60);
        Assert.Equal([new Vector3(5, 4, 6)], Effects("gate"));
    }

    [Theory]
    [InlineData("UITrigger", "m_vfxResourcePath", "Prefabs/VFX/beacon", 1)]
    [InlineData("UITrigger", "m_vfxResourcePath", "Prefabs/VFX/", 0)]
    [InlineData("JumpTrigger", "m_vfxPath", "Prefabs/VFX/beacon", 1)]
    [InlineData("JumpTrigger", "m_vfxPath", "beacon", 1)]
    public void An_effect_marks_the_place(string kind, string field, string path, int effects)
    {
        HaveEffects("beacon");
        // A path that ends with its folder names no effect, so nothing may appear. The jump
        // trigger takes a bare name as well as a full path.
        Map("field", Element(kind, "Place", 10, 10, Word(field, path)));
        Enter(Field, 2, 2);
        Play(5);
        Assert.Equal(Enumerable.Repeat(new Vector3(10, 0, 10), effects), Effects("beacon"));
    }

    [Fact]
    public void The_sounds_of_a_place_play_while_the_player_is_there()
    {
        Write("resources/Sounds/Places/brook.wav", BattleSpeechTests.Silence(seconds: 1));
        PackagedResources.Refresh();
        SFXManager.Create();
        // The sound belongs to a child object, so the closing tag is replaced by the child
        // followed by the closing tag of the element.
        Map("field", Element("SoundTrigger", "Brook", 10, 10, "").Replace("</Object>", $"""
            <Object type="Object" name="Sound"><component type="Component" valueType="MapElement.SoundTrigger+SoundInfo">
              {Word("soundName", "Sounds/Places/brook")}{Number("intervalTime", 5f)}
            </component></Object></Object>
            """));
        Enter(Field, 2, 2);
        Assert.False(SFXManager.Instance.IsPlaySoundByPrefix("brook"));
        StandAt(10, 10);
        Assert.True(SFXManager.Instance.IsPlaySoundByPrefix("brook"));
        // Several frames have passed inside, but the sound may be started again only after its
        // interval of 5, so a single source is playing.
        Assert.Single(SFXSystem.Instance.Sources, static source => source.IsPlaying);
    }
}
