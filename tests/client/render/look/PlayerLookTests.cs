/*
 * Checks what a player looks like as its body, wings, mount, weapon, costume and shape change,
 * also while it is dead, hidden, far away or still loading. The constructor writes small prefabs
 * and tables, builds a field of land and water, and brings in a local player with a body and two
 * clips. A test then sets a property or calls an equip method, lets frames pass with Play, and
 * looks at transforms, clips, effects or materials. The frames matter, since much of the look is
 * built only in later ones. Tests that need other data rewrite whole tables, some of them followed
 * by ConfigManager.UnLoad.
 */
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network.Messages;
using VeRazov;
using Xunit;
using Root = Common.Root;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>A player with a body that can stand and walk, wings, a horse and another shape.</summary>
public sealed class PlayerLookTests : SceneTest
{
    /// <summary>
    /// Swordsman is the career and data id of the player, and the key of its rows in other tables.
    /// The other three are ids of rows in the Model table.
    /// </summary>
    private const int Swordsman = 1004, Body = 11, Dragon = 12, Sword = 15;

    private readonly LocalPlayer _player;

    public PlayerLookTests()
    {
        // The slots decide what a body can carry. Hero has places for wings and a weapon, while
        // Camel below has only a seat, so wings can't be attached to it.
        Write("resources/Prefabs/Hero.tree.xml", "<Node><Node name=\"slot_wing\"/><Node name=\"slot_handR01\"/></Node>");
        Write("resources/Prefabs/Mounts/Dragon.tree.xml", "<Node><Node name=\"slot_zuoqi\"/></Node>");
        Write("resources/Prefabs/FeatheredWings.tree.xml", "<Node/>");
        Write("resources/Prefabs/Horse.tree.xml", "<Node><Node name=\"slot_hit\" pos=\"0 1 0\"><Node name=\"slot_zuoqi\"/></Node></Node>");
        // The seat lies off the centre, so a rider's position taken from the seat instead of the
        // mount would show as a shift.
        Write("resources/Prefabs/Camel.tree.xml", "<Node><Node name=\"slot_zuoqi\" pos=\"0 2 -1\"/></Node>");
        Write("resources/Prefabs/Sword.tree.xml", "<Node><MeshRenderer name=\"blade\"/></Node>");
        Write("resources/Materials/blade.mat.xml", "<Material shader=\"Carvane/Character/Character-MapCap\"/>");
        PackagedResources.Refresh();
        Table("Mapsetting", """
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,Show
            2001001,field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,1 1 1 1
            """);
        // Rows 11 and 17 share the Hero prefab, so only the model id tells them apart. The horse
        // is the one row with an effect of its own, which the riding test looks for.
        Table("Model", """
            ID,Name,Model,ModelLow,Height,Semidiameter,Materials,slot_hit,compulsion
            11,hero,Hero,Hero,2,0.4,
            12,dragon,Mounts/Dragon,Mounts/Dragon,4,1,
            13,wings,FeatheredWings,FeatheredWings,1,1,
            14,horse,Horse,Horse,2,1,,common/player_wedding_3,slot_hit
            15,sword,Sword,Sword,1,1,blade
            16,camel,Camel,Camel,2,1,
            17,god,Hero,Hero,2,1,
            """);
        Table("WingBaseNew", """
            ID,Model,AniamtionInterval
            5,13,1 1
            """);
        // Mount 9 is the one with a ModelOffset, which lifts it one unit above the ground. Mounts
        // 6 and 8 differ in their model and in whether they have running sounds.
        Table("MountBaseNew", """
            ID,Model,Idle,Run,ModleData,RunSound,Run2Sound,ModelOffset
            6,14,idle,run,1004 2 0.5,Sounds/hoof,Sounds/ford,0
            8,16,idle,run,1004 2 0.5,,,0
            9,14,idle,run,1004 1 1.5,,,1
            """);
        // The actions pair up by position: in shape 7, run becomes fly and idle becomes rest.
        // Shape 8 has no such pairs, but its SlotType puts a copy of the player on the dragon.
        Table("TransformModel", """
            ID,Model,ModelScal,BeforeAction,AfterAction,ModelOffset,SlotType
            7,12,2,run|idle,fly|rest,1,
            8,12,1,,,1,1
            """);
        Table("globalSetup", """
            Index,Param
            ChangeState,1000
            """);
        // FlowIntensity ends up in the y of a weapon's _FlowParam: 0.25 for a plain weapon, and 1
        // where gear points to row 999.
        Table("EquipStreamerNew", """
            ID,FlowIntensity
            0,0.25
            999,1
            """);
        // Each of the 40 rows has 22 cells of land followed by 18 of water, so a walk along x from
        // 4 to 16 begins dry and ends wet.
        Ground("field", [.. Enumerable.Repeat(new string('.', 22).PadRight(40, 'w'), 40)]);
        HaveEffects("common/player_wedding_3", "common/player_wedding_4", "Scenes/Fx_scene_huancai");
        SFXManager.Create();
        Scene.LoadLocalPlayer(new CharacterUtils.LocalPlayerInitInfo
        {
            m_id = CharacterUtils.GenerateCode(7, ObjectType.Player),
            m_dataId = Swordsman
        });
        _player = Enter(Field, 4, 4);
        // Models are passed as floats through the base properties, hence the casts here and in the
        // tests.
        _player.SetBaseProp(CharacterBaseAttribute.EquipmentBody, (float)Body);
        Play(10);
        // Clips belong to the animation player of a body, so the body must have been built by now,
        // and the clips must be there before idle is played.
        HaveClips(_player.animation!);
        _player.PlayAnimation("idle", WrapMode.Loop);
    }

    /// <summary>
    /// Brings in a second player through the server's list message. The entity has to exist before
    /// it can be found, and its body is set afterwards through the low-detail property, unlike the
    /// local player's. The frames in between let each step finish.
    /// </summary>
    private RemotePlayer Stranger()
    {
        var code = CharacterUtils.GenerateCode(8, ObjectType.Player);
        var look = new LookInfoPlayer
        {
            m_id = code, m_career = Swordsman, m_x = 5, m_y = 5, m_hp = 1, m_maxhp = 1,
            m_vehicle_state = VeRazov.Player.DefaultUnCarrierAttributeState,
        };
        Receive(new GS2U_PlayerList { m_info_list = [look] });
        Play(3);
        var stranger = (RemotePlayer)Scene.FindEntity(code)!;
        stranger.SetBaseProp(CharacterBaseAttribute.LowEquipmentBody, (float)Body);
        Play(5);
        return stranger;
    }

    /// <summary>
    /// Changing to the camel gives the Hero body back to the pool, and the stranger gets that same
    /// object. The first assertion proves the reuse, without which the check of the collider would
    /// say nothing.
    /// </summary>
    [Fact]
    public void A_stranger_in_the_player_s_old_body_fires_no_triggers()
    {
        var old = _player.transform;
        _player.SetBaseProp(CharacterBaseAttribute.EquipmentBody, 16f);
        Play(5);
        Assert.Same(old, Stranger().transform);
        Assert.False(old!.GameObject.Get<CapsuleCollider>()!.Enabled);
    }

    [Fact]
    public void Who_is_too_far_away_to_be_shown_has_no_slots_on_its_old_body()
    {
        var stranger = Stranger();
        Assert.Equal("slot_handR01", stranger.GetSlot("slot_handR01")!.Name);
        // Once hidden, the stranger no longer has a body with slots. A lookup must then fall back
        // to its own transform and not return a slot of the body it gave up.
        stranger.UserModelLOD = ModelLODLevel.Hide;
        Play(5);
        Assert.Same(stranger.transform, stranger.GetSlot("slot_handR01"));
    }

    private static void HaveClips(AnimationPlayer body) => HaveClips(body, "idle", "run");

    private static void HaveClips(AnimationPlayer body, params ReadOnlySpan<string> names)
    {
        foreach (var name in names)
        {
            var clip = new Clip { Name = name };
            // The curve is for a node that none of the bodies has, so a clip can be played and
            // asked for by name without moving anything.
            clip.AddCurve("nothing", "x", Curve.Linear((0f, 0f), (1f, 1f)));
            body.AddAnimationClip(clip);
        }
    }

    [Fact]
    public void A_player_with_wings_flies_except_for_a_while_after_a_skill()
    {
        _player.EquipWithWing(5);
        Play(5);
        Assert.True(_player.IsEquipWithWing() && _player.IsInFlyState());
        Assert.Equal("slot_wing", _player.CurWingUtils!.ModelTransform!.Parent!.Name);

        // Starts the pause in flying. After 5 frames it still lasts, and after 13 it is over,
        // without the wings being put on again.
        _player.ResetFlyStateDelayTime();
        Play(5);
        Assert.False(_player.IsInFlyState());
        Play(8);
        Assert.True(_player.IsInFlyState());

        _player.EquipWithWing(5, false);
        Play(5);
        Assert.False(_player.IsInFlyState());
        Assert.Null(_player.CurWingUtils);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Who_puts_wings_on_floats_until_it_takes_them_off(bool isOwn)
    {
        VeRazov.Player player = isOwn ? _player : Stranger();
        // Both poses need a clip, so that the name of the one being played tells them apart.
        HaveClips(player.animation!, "idle_fly", "idle_city");
        foreach (var (wings, pose) in (ReadOnlySpan<(float, string)>)[(5, "idle_fly"), (0, "idle_city")])
        {
            // The same property serves the local and the remote player. A wing id of 0 takes the
            // wings off.
            player.SetBaseProp(CharacterBaseAttribute.WingId, wings);
            Play(10);
            Assert.Equal(pose, player.animation!.AnimationName);
        }
    }

    [Theory]
    [InlineData(true, 3)]
    [InlineData(false, 3)]
    [InlineData(false, 0)]   // in the frame of the death
    public void A_mount_that_comes_during_a_jump_or_after_a_death_waits_for_its_player(bool jumps, int frames)
    {
        // The id only chooses the mount. Riding is asked for by SyncMountState further down.
        _player.MountId = 6;
        if (jumps) _player.JumpTo(new Vector3(10, 0, 4));
        else _player.HandleDeadMsg(new Network.Messages.GS2U_Dead());
        Play(frames);
        _player.SyncMountState(1);
        Play(3);
        // The request is held back but not lost: the state stays 0 until the jump ends or the dead
        // player is revived, and then the player mounts without being asked again.
        Assert.Equal(0, _player.MountState);
        if (!jumps) _player.OnRevive();
        Play(20);
        Assert.True(_player.IsOnMount());
    }

    [Fact]
    public void A_rider_moves_with_its_mount_keeps_its_size_and_steps_off_where_it_is()
    {
        _player.MountId = 6;
        _player.SyncMountState(1);
        Play(5);
        Assert.True(_player.IsOnMount());
        var glow = Assert.Single(_player.GetSlotVfxIDs((int)EquipmentType.Mount)!);
        // The effect belongs to the mount and must survive a general clean-up.
        VFXManager.Instance.RemoveAllVFX(true);
        Assert.NotNull(VFXManager.Instance.Get(glow));
        Assert.Equal("slot_zuoqi", _player.transform!.Parent!.Name);
        foreach (var size in (ReadOnlySpan<float>)[1, 1.5f, 1])
        {
            _player.SetBodyScale(0, size);
            Play(1);
            // The distance between the player's origin and the point one unit above it in its own
            // space is its real scale in the world. This holds even while it hangs below the
            // mount, whose scale could creep in.
            Assert.Equal(size, Vector3.Distance(_player.transform.Position, _player.transform.TransformPoint(Vector3.Up)), 0.01f);
        }
        // Moving the rider must move the mount at once, without waiting for a frame.
        _player.SetPosition(new Vector3(8, 0, 6), false);
        Assert.True(_player.MountSkin!.Position == new Vector3(8, 0, 6));
        _player.SyncMountState(0);
        Play(5);
        Assert.False(_player.IsOnMount());
        Assert.Null(_player.MountSkin);
        // The radius is that of the Hero row again, no longer that of rider and mount together.
        Assert.Equal(0.4f, _player.LogicBodyRadius, 0.001f);
        Assert.Equal(new Vector2(8, 6), _player.position2d);
        Assert.Equal(8f, _player.transform.Position.x, 0.01f);
        Assert.NotEqual("slot_zuoqi", _player.transform.Parent?.Name);
    }

    /// <summary>
    /// Dizzy lets the mount play idle at normal speed, while Ice freezes it with speed 0. When the
    /// flag goes, the walk that was under way goes on.
    /// </summary>
    [Theory, InlineData(EServerFlag.Dizzy, 1f), InlineData(EServerFlag.Ice, 0f)]
    public void The_mount_of_a_stunned_rider_stands_still(EServerFlag flag, float speed)
    {
        _player.MountId = 6;
        _player.SyncMountState(1);
        Play(5);
        var mount = _player.MountPlayer!;
        // The mount has its own animation player, which doesn't know the clips given to the
        // rider's body.
        HaveClips(mount);
        // The goal is far enough away for the player to be still walking when the flag is taken
        // off a few frames later.
        _player.MoveTo(new Vector3(16, 0, 4), 0);
        Play(3);
        Assert.Equal("run", mount.AnimationName);
        _player.UpdateFlag(flag);
        Play(2);
        Assert.Equal(("idle", speed), (mount.AnimationName, mount.animationState!.Speed));
        _player.UpdateFlag(EServerFlag.None);
        Play(3);
        Assert.Equal(("run", 1f), (mount.AnimationName, mount.animationState!.Speed));
    }

    [Fact]
    public void A_stunned_or_hidden_player_stays_so_when_its_mount_comes_and_goes()
    {
        HaveClips(_player.animation!, "yunxuan", "idle_city");
        _player.UpdateFlag(EServerFlag.Dizzy);
        _player.Hide(Holder.Photo, true);
        _player.MountId = 6;
        // Starts and ends on foot, so that both mounting and stepping off are covered. Each
        // rebuilds part of the look and could lose the dizzy pose or show the shadow again.
        foreach (var rides in (int[])[0, 1, 0])
        {
            _player.SyncMountState(rides);
            Play(5);
            Assert.Equal((rides > 0, "yunxuan", false),
                (_player.IsOnMount(), _player.animation!.AnimationName, _player.characterSkin!.ShadowSimple!.Enabled));
        }
    }

    [Fact]
    public void Wings_for_which_a_body_has_no_slot_are_seen_on_the_next_one()
    {
        const int Camel = 16;
        _player.SetBaseProp(CharacterBaseAttribute.EquipmentBody, (float)Camel);
        Play(5);
        _player.EquipWithWing(5);
        // On the camel the wings exist but lie on the hidden layer, and the player doesn't count
        // as winged. The change to Hero must show them.
        foreach (var (body, isSeen) in (ReadOnlySpan<(int, bool)>)[(Camel, false), (Body, true)])
        {
            var wings = WingsOn(body);
            Assert.Equal((isSeen, isSeen), (wings.GameObject.Layer != LayerUtils.Hide, _player.IsEquipWithWing()));
        }
        // Goes to the camel and back once more. The wing slot of Hero has no offset, so wings that
        // kept something from their time without a slot would not be at the player's position.
        WingsOn(Camel);
        Assert.Equal(_player.position, WingsOn(Body).Position);

        Transform WingsOn(int body)
        {
            _player.SetBaseProp(CharacterBaseAttribute.EquipmentBody, (float)body);
            Play(10);
            return _player.characterSkin!.Get(EquipmentType.Wing)!.equip!;
        }
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Who_gets_the_old_body_of_another_doesn_t_get_its_wings_and_its_sword(bool isHidden)
    {
        _player.EquipWithWing(5);
        _player.EquipmentWeaponId = Sword;
        Play(10);
        if (isHidden) _player.UserModelLOD = ModelLODLevel.Hide;
        else _player.TransformID = 7;
        Play(1);
        // Hiding the player or giving it the dragon shape has returned its Hero body to the pool.
        // Taking it out here does what the next user would do, and both slots must be empty.
        var old = GameAssetsLoader.LoadModelFromPool("Prefabs/Hero")!;
        Assert.All((string[])["slot_wing", "slot_handR01"], slot => Assert.Equal(0, old.GetChildByName(slot)!.ChildCount));
    }

    [Fact]
    public void A_rider_whose_mount_is_missing_from_a_newer_record_steps_off()
    {
        _player.MountId = 6;
        _player.SyncMountState(1);
        Play(5);
        // The new record holds only the id and the career, so everything about a mount is at its
        // default. The player must step off and also give up wanting to mount.
        _player.SyncLocalPlayerInfo(new CharacterUtils.LocalPlayerInitInfo { m_id = _player.code, m_dataId = Swordsman });
        Play(5);
        Assert.Equal((0, false), (_player.MountState, _player.IsTryOnMount()));
    }

    /// <summary>
    /// In the second case the player is hidden before it mounts, so it steps off a mount that was
    /// never shown with it.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_rider_that_steps_off_while_it_is_far_away_comes_back_where_it_is(bool wasSeenRiding)
    {
        _player.MountId = 6;
        if (!wasSeenRiding) _player.UserModelLOD = ModelLODLevel.Hide;
        Play(5);
        _player.SyncMountState(1);
        Play(5);
        _player.UserModelLOD = ModelLODLevel.Hide;
        Play(5);
        // Taken while the player is hidden and still riding, to check that its transform hangs in
        // the same place after it has stepped off and come back.
        var above = _player.transform!.Parent;
        _player.SyncMountState(0);
        Play(5);
        _player.UserModelLOD = ModelLODLevel.Default;
        Play(10);
        Assert.Equal((false, 0), (_player.IsOnMount(), _player.MountState));
        Assert.Equal(0, Vector2.Distance(new Vector2(4, 4), _player.position2d), 0.01f);
        Assert.Same(above, _player.transform.Parent);
    }

    [Theory]
    [InlineData(6, 0)]
    [InlineData(8, 3)]   // the same model with more stars
    public void A_rider_whose_mount_changes_stays_in_its_place_and_in_the_saddle(int mount, int stars)
    {
        // Starts on the camel with its seat off the centre. Then either the model changes, or only
        // the stars do while the model stays the same.
        _player.MountId = 8;
        _player.SyncMountState(1);
        Play(5);
        (_player.MountId, _player.MountStar) = (mount, stars);
        Play(5);
        Assert.Equal(0, Vector2.Distance(new Vector2(4, 4), _player.position2d), 0.01f);
        // The seat is looked up in the mount that is there now, so a rider left on the old one
        // would fail here.
        Assert.Same(SlotTool.FindSlotTransform(_player.MountSkin!, SlotTool.Slot.slot_zuoqi), _player.transform!.Parent);
    }

    /// <summary>
    /// A mount's sounds win over wings, and wings over feet. The mounts have no step effects in
    /// their table, so only a sound is expected. Wings sound the same over land and water.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "step dust", "wade splash")]
    [InlineData(5, 0, "flap wind", "flap wind")]
    [InlineData(0, 6, "hoof", "ford")]
    [InlineData(5, 6, "hoof", "ford")]
    public void Steps_sound_and_show_by_the_ground_and_by_what_does_the_walking(uint wings, int mount, string onLand, string inWater)
    {
        string[] sounds = ["step", "wade", "flap", "hoof", "ford"], effects = ["dust", "splash", "wind"];
        foreach (var sound in sounds) Write($"resources/Sounds/{sound}.wav", BattleSpeechTests.Silence(seconds: 1));
        foreach (var effect in effects) Write($"resources/Prefabs/VFX/{effect}.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("CharacterSwitch", $"""
            ID,ModelScal,RunSound,RunVFX,Run2Sound,Run2VFX,RunSound_FLY,RunVFX_FLY
            {Swordsman},1,Sounds/step,dust,Sounds/wade,splash,Sounds/flap,wind
            """);
        _player.EquipWithWing(wings);
        _player.MountId = mount;
        // Mount 0 gives state 0, so those cases stay on foot.
        _player.SyncMountState(Math.Sign(mount));
        Play(5);
        _player.MoveTo(new Vector3(16, 0, 4), 0);
        // Every ten frames the walk is on land, then in water, then over, when no sound or effect
        // may remain.
        foreach (var expected in (string[])[onLand, inWater, ""])
        {
            Play(10);
            // Sounds come first and effects after them, in the order of the arrays. Without an
            // effect the join leaves a space at the end, which Trim removes.
            Assert.Equal(expected, string.Join(' ', sounds.Where(SFXManager.Instance.IsPlaySoundByPrefix).Append(Playing(effects))).Trim());
        }
    }

    [Fact]
    public void Wings_keep_one_effect_change_the_other_as_they_breathe_and_take_both_along()
    {
        string[] effects = ["glow", "wide", "folded"];
        foreach (var effect in effects) Write($"resources/Prefabs/VFX/{effect}.tree.xml", "<Node/>");
        // Replaces the bare wings with ones that have a clip player and a node for the effects to
        // hang on.
        Write("resources/Prefabs/FeatheredWings.tree.xml", "<Node><ClipPlayer/><Node name=\"tip\"/></Node>");
        PackagedResources.Refresh();
        // The values with a comma inside are quoted and pair a node with an effect. The WholeShow
        // effect stays on, while BigShow and SmallShow take turns.
        Table("WingBaseNew", """
            ID,Model,AniamtionInterval,WholeShow,BigShow,SmallShow,WholeShow_low,BigShow_low,SmallShow_low
            5,13,1 1,"tip,glow","tip,wide","tip,folded","tip,glow","tip,wide","tip,folded"
            """);
        _player.SetFlag(ECharacterFlag.InPhotoState, true);
        _player.EquipWithWing(5);
        // The frames add up: wide is seen at 7, folded at 18 and wide again at 29, with glow there
        // throughout.
        foreach (var (frames, expected) in (ReadOnlySpan<(int, string)>)[(7, "glow wide"), (11, "glow folded"), (11, "glow wide")])
        {
            Play(frames);
            Assert.Equal(expected, Playing(effects));
        }
        _player.EquipWithWing(5, false);
        Play(5);
        Assert.Equal("", Playing(effects));
    }

    /// <summary>
    /// Names an effect once for each running instance, so a doubled one shows up as "glow glow" and
    /// fails a comparison.
    /// </summary>
    private static string Playing(string[] effects) => string.Join(' ', effects.SelectMany(effect => Effects(effect).Select(_ => effect)));

    [Fact]
    public void Wings_for_a_close_up_are_there_without_waiting()
    {
        _player.SetFlag(ECharacterFlag.UseHighQualityModel, true);
        Play(10);
        _player.EquipWithWing(5);
        // No frame passes between this call and the check, so wings that load in the background
        // would be missing.
        _player.ReflushAllSkin();
        Assert.True(_player.IsEquipWithWing());
    }

    [Fact]
    public void Who_sits_on_a_model_in_a_panel_moves_over_to_its_next_body()
    {
        var model = Scene.CreateUIPatternDragon(Dragon, 0, null, false)!;
        Play(5);
        var rider = new GameObject("rider").Transform;
        rider.SetParent(Seat(), false);
        var first = Seat();
        // Swaps the dragon for the camel. The test put the rider on the seat itself, so the model
        // has to carry over a child it didn't create.
        model.characterSkin!.EquipWithType(EquipmentType.Clothing, 16);
        Play(5);
        Assert.NotSame(first, Seat());
        Assert.Same(Seat(), rider.Parent);

        // Searches the current body on each call, so its result changes when the body does.
        Transform? Seat() => SlotTool.FindSlotTransform(model.transform!, SlotTool.Slot.slot_zuoqi);
    }

    [Fact]
    public void Another_shape_takes_the_player_off_its_mount_and_gives_everything_back_at_the_end()
    {
        _player.MountId = 6;
        _player.SyncMountState(1);
        Play(5);
        // One step must end the ride and bring in the dragon with scale 2 and its own action
        // names, all from row 7.
        _player.TransformID = 7;
        Play(10);
        Assert.Equal(0, _player.MountState);
        Assert.Equal(Dragon, _player.ModelId);
        Assert.Equal(2f, _player.BodyScale, 0.01f);
        Assert.Equal("fly", _player.TransformInfo!.dicAnimations!["run"]);

        _player.TransformID = 0;
        Play(10);
        Assert.Equal(Body, _player.ModelId);
        Assert.Equal(1f, _player.BodyScale, 0.01f);
        // The dragon stood one unit above the ground, and that lift must be gone with the shape.
        Assert.Equal(0, _player.MoveTransform!.Position.y, 0.1f);
        Assert.Null(_player.TransformInfo);
    }

    [Theory, InlineData(1), InlineData(30)]
    public void The_dead_change_into_a_new_shape_when_they_are_revived(int framesAfterDeath)
    {
        Table("DieEffect", "ID,DieAnimation\n999,dead");
        HaveClips(_player.animation!, "dead");
        _player.HandleDeadMsg(new GS2U_Dead());
        Play(framesAfterDeath);
        _player.TransformID = 7;
        // Checks every one of 20 frames, because a body that changes for a moment and then changes
        // back would escape a single check at the end.
        for (var frame = 0; frame < 20; frame++, Play(1)) Assert.Equal((Body, "dead"), (_player.ModelId, _player.animation!.AnimationName));
        // The shape asked for during death was kept and is applied now.
        _player.OnRevive();
        Play(5);
        Assert.Equal(Dragon, _player.ModelId);
    }

    [Fact]
    public void The_dead_lie_on_the_ground_without_their_wings()
    {
        _player.EquipWithWing(5);
        _player.MountId = 6;
        _player.SyncMountState(1);
        Play(5);
        _player.SpecDead = true;
        _player.HandleDeadMsg(new GS2U_Dead());
        Play(3);
        Assert.Equal((false, 0), (_player.IsOnMount(), _player.MountState));
        // Has the whole look built again, which must not bring the wings back while the player is
        // dead.
        _player.DirtyAllSkin();
        Play(5);
        // Hiding and showing for another reason must not show the wings of the dead either.
        Hide(true);
        Hide(false);
        Assert.False(ShowsWings());
        Hide(true);
        // Revived while still hidden: the wings wait until the last reason to hide them is gone.
        _player.OnRevive();
        Assert.False(ShowsWings());
        Hide(false);
        Assert.True(ShowsWings());

        void Hide(bool hides) => _player.Hide(Holder.Photo, hides);
        // Hidden wings keep their object and only change its layer, so the layer is what has to be
        // checked.
        bool ShowsWings() => _player.CurWingUtils!.ModelTransform!.GameObject.Layer != LayerUtils.Hide;
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_shape_and_a_mount_keep_their_height_above_the_ground_when_the_player_takes_off_or_lands(bool isShape)
    {
        if (isShape) _player.TransformID = 7;
        else
        {
            _player.MountId = 9;
            _player.SyncMountState(1);
        }
        Play(10);
        // Shape 7 and mount 9 both have an offset of 1. The logical position stays at 0 while the
        // visible one is at 1, and neither these nor the body height may change when the player
        // flies.
        var height = _player.LogicBodyHeight;
        Assert.Equal((0, 1), Heights());
        _player.IsFly = true;
        _player.SetPosition(new Vector3(8, 0, 6), false);
        Assert.Equal((0, 1), Heights());
        Assert.Equal(height, _player.LogicBodyHeight);

        (float, float) Heights() => (MathF.Round(_player.position.y), MathF.Round(_player.MoveTransform!.Position.y));
    }

    [Fact]
    public void A_copy_of_the_player_rides_on_its_dragon_and_goes_with_it()
    {
        // Costume 17 looks like the normal body but has its own model id, which shows that the
        // copy wears the costume and not the clothes below it.
        _player.SetBaseProp(CharacterBaseAttribute.FashionBody, 17f);
        _player.TransformID = 8;
        Play(10);
        var height = _player.LogicBodyHeight;
        // Goes far away, comes back and changes costume. Each round must end with exactly one
        // rider, so a copy that isn't cleared before the next one is made would be noticed.
        foreach (var (detail, costume) in (ReadOnlySpan<(ModelLODLevel, int)>)
                 [(ModelLODLevel.Default, 17), (ModelLODLevel.Hide, 17), (ModelLODLevel.Default, 17), (ModelLODLevel.Default, 16)])
        {
            _player.UserModelLOD = detail;
            _player.SetBaseProp(CharacterBaseAttribute.FashionBody, (float)costume);
            _player.DirtyAllSkin();
            Play(10);
            // Far away there is no dragon and so no seat, and the copy then hangs on the player's
            // own transform.
            var seat = SlotTool.FindSlotTransform(_player.transform!, SlotTool.Slot.slot_zuoqi) ?? _player.transform;
            var rider = Assert.Single(Riders());
            Assert.Equal((costume, seat, _player.Layer), (rider.ModelId, rider.transform!.Parent, rider.Layer));
            Assert.Equal((0, 1, height), (MathF.Round(_player.position.y), MathF.Round(_player.MoveTransform!.Position.y), _player.LogicBodyHeight));
        }
        _player.EquipWithWing(5);
        Play(10);
        // Wings put on during the shape are passed on to the copy.
        Assert.Equal(5, Assert.Single(Riders()).WingId);
        _player.TransformID = 0;
        Play(10);
        Assert.Empty(Riders());

        static IEnumerable<GeneralPlayer> Riders() => Scene.entities!.GetAll().OfType<GeneralPlayer>();
    }

    [Fact]
    public void A_costume_of_the_own_career_covers_the_clothes_until_it_is_taken_off()
    {
        // UseParam4 pairs careers with models. Item 71 has nothing for this player's career, so
        // its body stays, while item 70 gives it model 16.
        Table("Item", $"ID,ItemType,DetailedType,UseParam4\n70,{CItemType.Fashion},2,1001 14; {Swordsman} 16\n71,{CItemType.Fashion},2,1001 14");
        foreach (var (item, worn, model) in (ReadOnlySpan<(uint, bool, int)>)[(71, true, Body), (70, true, 16), (70, false, Body)])
        {
            _player.EquipWithFashion(item, worn);
            Play(5);
            Assert.Equal(model, _player.ModelId);
        }
    }

    [Fact]
    public void A_player_that_takes_everything_off_keeps_neither_wings_nor_materials()
    {
        _player.EquipWithWing(5);
        _player.EquipmentWeaponId = Sword;
        Play(5);
        // Works at once, with no frame before the checks, and leaves the player hidden.
        _player.UnEquipAll();
        Assert.Equal((false, null, ModelLODLevel.Hide), (_player.IsEquipWithWing(), _player.CurWingUtils, _player.UserModelLOD));
        Assert.Null(_player.GetMateiralRender(EquipmentType.Weapon));
    }

    /// <summary>Gives the player a skeleton for pieces.</summary>
    private void HavePieces()
    {
        Write("resources/Prefabs/Players/Bones.tree.xml", "<Node><Node name=\"slot_handR01\"/></Node>");
        PackagedResources.Refresh();
        Table("CharacterSwitch", $"ID,SkinModel,ModelScal,EquipSuitIndex\n{Swordsman},Bones,1,coat");
        // The tables were already in use when the player was first built. The rewritten ones have
        // to be read before the player is set up again in the next statement, so tests write their
        // own tables before they call this method.
        ConfigManager.UnLoad();
        _player.InitializeCustom(new CharacterUtils.LocalPlayerInitInfo { m_id = _player.code, m_dataId = Swordsman, m_x = 4, m_z = 4 });
        Play(10);
    }

    [Fact]
    public void What_is_taken_off_is_replaced_by_the_career_s_own_piece_if_it_has_one()
    {
        foreach (var piece in (string[])["PlainCoat", "SilkRobes", "IronHelmet"])
            Write($"resources/Prefabs/{piece}.tree.xml", """<Node><Node name="hip"/><SkinnedRenderer bones="@hip"/></Node>""");
        // An item leads through EquipBase to its part and model: 121 and 122 are both part 5 and
        // exclude each other, while 123 is part 6. The suit named coat makes 121 the career's own
        // piece.
        Table("Model", $"ID,Model,Occupation\n21,PlainCoat,{Swordsman}\n22,SilkRobes,{Swordsman}\n23,IronHelmet,{Swordsman}");
        Table("Item", "ID,ItemType\n121,5\n122,5\n123,5");
        Table("EquipBase", "ID,Part,Model\n121,5,21\n122,5,22\n123,6,23");
        Table("EquipSuit", "Index,Item\ncoat,121");
        HavePieces();
        // Taking off the robes brings back the plain coat from the suit. The suit has no helmet,
        // so the iron one stays on even after it is taken off. Worn lists pieces by their slot,
        // which puts the helmet first.
        foreach (var (item, isOn, worn) in (ReadOnlySpan<(uint, bool, string)>)
        [
            (122, true, "SilkRobes"), (123, true, "IronHelmet SilkRobes"), (122, false, "IronHelmet PlainCoat"),
            (123, false, "IronHelmet PlainCoat"),
        ])
        {
            _player.EquipWithEquipment(item, isOn);
            PlayAndBuild();
            Assert.Equal(worn, Worn());
        }

        string Worn() => string.Join(' ', _player.AvatarController!.avatarUnitModelInfos.Where(unit => unit is { IsOnBody: true })
            .Select(unit => unit!.modelFileName));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_body_in_one_piece_has_its_material_on_every_device(bool strong)
    {
        // The prefab names no material, so the one found at the end can only come from the
        // Materials column of the Model row.
        Write("resources/Prefabs/Statue.tree.xml", "<Node><SkinnedRenderer name=\"skin\"/></Node>");
        Table("Model", "ID,Model,ModelLow,Materials\n17,Statue,Statue,blade");
        Table("Item", "ID,DetailedType\n80,3");
        Table("DivinityBase", "ID,Model\n80,17 17");
        HavePieces();
        // Switches between strong and weak devices, which may take different paths to the
        // material.
        Root.m_feature[Root.SupportFeatureHighPerformanceIndex] = strong;
        _player.EquipElderGodEquip(80, 2, true);
        Play(10);
        Assert.NotNull(_player.GetMateiralRender(EquipmentType.Clothing)!.CurMaterials![0]);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_new_weapon_flashes_and_eases_back_to_its_own_light_on_a_body_of_pieces(bool hasPieces)
    {
        // The highlight fades from 1 to 0 in one second. On a body of pieces the weapon starts
        // bright, is at least 0.1 darker four frames later, and settles at 0.25. On a body in one
        // piece it is at 0.25 from the start.
        GameConfigManager.Instance.m_avatarHighLightEffectCurve = Curve.Linear((0f, 1f), (1f, 0f));
        if (hasPieces) HavePieces();
        _player.EquipmentWeaponId = Sword;
        Play(3);
        if (!hasPieces)
        {
            Assert.Equal(0.25f, Flow());
            return;
        }
        var early = Flow();
        Assert.InRange(early, 0.5f, 1f);
        Play(4);
        Assert.InRange(Flow(), 0.3f, early - 0.1f);
        Play(10);
        Assert.Equal(0.25f, Flow());

        float Flow() => _player.GetMateiralRender(EquipmentType.Weapon)!.CurMaterials![0]!.GetVector("_FlowParam").y;
    }

    [Fact]
    public void Excellent_equipment_glows_until_the_player_wears_something_else_or_is_something_else()
    {
        // The last two rounds keep the quality and change only the shape, so the glow must go with
        // the player's own look and return with it.
        foreach (var (quality, shape, glows) in (ReadOnlySpan<(int, uint, int)>)[(1, 0, 1), (0, 0, 0), (2, 0, 1), (2, 7, 0), (2, 0, 1)])
        {
            (_player.EquipmentQuality, _player.TransformID) = (quality, shape);
            Play(10);
            // Quality and shape are on both sides only so that a failure names the round it
            // happened in.
            Assert.Equal((quality, shape, glows), (quality, shape, Effects("huancai").Count));
        }
    }

    [Fact]
    public void A_god_weapon_is_held_the_same_way_on_a_new_body()
    {
        const uint Blade = 30;
        Write("resources/Prefabs/Blade.tree.xml", "<Node><ClipPlayer/><SkinnedRenderer name=\"edge\"/></Node>");
        Write("resources/Prefabs/Robe.tree.xml", "<Node><Node name=\"slot_handR01\"/></Node>");
        PackagedResources.Refresh();
        // This replaces the whole Model table, so the bodies that the test uses have to be listed
        // again.
        Table("Model", "ID,Model,ModelLow\n11,Hero,Hero\n16,Robe,Robe\n18,Blade,Blade");
        Table("WeaponBaseNew", $"ID,AniamtionInterval\n{Blade},1 1");
        // The index begins with the weapon's id and ends with the 3 that is passed as the third
        // argument below. It leads to model 18.
        Table("WeaponStarNew", $"Index,WeaponEffect\n{Blade}_1_3,18");
        ConfigManager.UnLoad();
        _player.EquipWithGodWeapon(Blade, 2, 3, true);
        Play(5);
        // Kept before the body changes, because attaching the weapon to a new hand could turn it
        // once more or not at all.
        var held = _player.CurGodWeaponUtils!.ModelTransform!.LocalRotation;
        _player.SetBaseProp(CharacterBaseAttribute.EquipmentBody, 16f);
        Play(5);
        Assert.Equal((16, held), (_player.ModelId, _player.CurGodWeaponUtils!.ModelTransform!.LocalRotation));
        _player.EquipWithGodWeapon(0, 0, 0, false);
        Play(5);
        Assert.Null(_player.CurGodWeaponUtils);
    }

    [Fact]
    public void The_gear_of_the_elder_gods_brings_its_own_models_and_light()
    {
        const uint Gear = 80;
        Table("Item", $"ID,DetailedType\n{Gear},3");
        // Names two models, the sword for the hand and 17 for the body, so one piece of gear
        // changes both.
        Table("DivinityBase", $"ID,Model\n{Gear},{Sword} 17");
        // The index joins the item's DetailedType 3 and the 2 passed below. It leads to row 999
        // with its intensity of 1, where a plain sword would have 0.25.
        Table("DivinityStrength", "Index,EquipStreamerNew_ID\n3_2,999");
        _player.EquipElderGodEquip(Gear, 2, true);
        Play(10);
        Assert.Equal((17, 1f), (_player.ModelId, _player.GetMateiralRender(EquipmentType.Weapon)!.CurMaterials![0]!.GetVector("_FlowParam").y));
        _player.EquipElderGodEquip(0, 0, false);
        Play(10);
        Assert.Equal((Body, null), (_player.ModelId, _player.GetMateiralRender(EquipmentType.Weapon)));
    }

    [Fact]
    public void A_hidden_weapon_and_hidden_wings_stay_so_on_a_new_body_and_come_back()
    {
        _player.EquipWithWing(5);
        _player.EquipmentWeaponId = Sword;
        Play(10);
        // The first round hides both and changes the body, and the second shows them on yet
        // another body.
        foreach (var (hidden, body) in (ReadOnlySpan<(bool, int)>)[(true, 16), (false, Body)])
        {
            _player.EnableHideWeapon(hidden);
            _player.EnableWing(!hidden);
            _player.SetBaseProp(CharacterBaseAttribute.EquipmentBody, (float)body);
            Play(10);
            var wings = _player.characterSkin!.Get(EquipmentType.Wing)!.equip!;
            // The two are hidden differently: the weapon is removed from the skin, while the wings
            // stay and move to the hidden layer.
            Assert.Equal((hidden, hidden), (_player.characterSkin.Get(EquipmentType.Weapon)!.equip == null,
                wings.GameObject.Layer == LayerUtils.Hide));
        }
    }

    [Fact]
    public void A_weapon_that_is_hidden_while_it_loads_stays_so()
    {
        // Both models come from bundles, so neither the weapon nor the new body is ready when the
        // weapon is hidden.
        LoadSlowly("Sword");
        LoadSlowly("Camel");
        _player.EquipmentWeaponId = Sword;
        Play(1);
        // Nothing else of its look changes until the new body is there.
        _player.SetBaseProp(CharacterBaseAttribute.EquipmentBody, 16f);
        Play(1);
        _player.EnableHideWeapon(true);
        // Drives the loaders by hand until nothing is waiting, and lets other threads finish after
        // each round. The limit of 2000 frames turns a load that never ends into a failure instead
        // of a hang.
        for (var frame = 0; frame < 2000 && !ResourcesManager.sharedInstance.IsAllAsyncActionQueueEnd(); frame++, OtherThreads.Finish())
        {
            AssetBundleLoader.Instance.UpdateLoadingBundle();
            ResourcesManager.sharedInstance.Update(0.1f);
            Play(1);
        }
        Play(5);
        Assert.Equal((16, null), (_player.ModelId, _player.characterSkin!.Get(EquipmentType.Weapon)!.equip));
    }

    /// <summary>Puts a model into a bundle, which takes some frames to load.</summary>
    private void LoadSlowly(string model)
    {
        // The cast gives write access to the catalogue, so the model can be entered without
        // building one from files.
        var catalogue = (Dictionary<string, FileClasses>)ResourcesManager.sharedInstance.DicFileClasses;
        // The code is one above the number of entries. Each call adds an entry, so the second
        // model gets a different code from the first.
        var (path, code) = ($"Assets/Resources/Prefabs/{model}.prefab", (uint)catalogue.Count + 1);
        var bundle = Path.Combine(Folder, model + ".bundle");
        // The bundle is a zip with a copy of the prefab that the constructor wrote, so only models
        // written before can be loaded this way.
        File.WriteAllBytes(bundle, FileSet.Zip([new(model + ".tree.xml", File.ReadAllBytes($"{Folder}/assets/resources/Prefabs/{model}.tree.xml"))]));
        catalogue[path] = new()
        {
            m_type = ClassesType.CHARACTER_PREFAB, m_fileCode = code, m_assetsCode = code, m_originPath = path, m_assetsPath = bundle,
            m_assetsLoadName = model + ".prefab",
        };
    }

    [Fact]
    public void Charm_shows_before_all_other_marks_and_outlasts_a_new_body()
    {
        _player.SetVFXFlag(ECharacterVFXFlag.Charm, true);
        _player.SetVFXFlag(ECharacterVFXFlag.Cherish, true);
        _player.SetBaseProp(CharacterBaseAttribute.EquipmentBody, 16f);
        // Both marks were set before the body changed, and the one effect on the new body must be
        // that of Charm.
        Play(10);
        Assert.Equal((1, 0), (Effects("wedding_4").Count, Effects("wedding_3").Count));
        // Cherish was only covered, not dropped, so its effect appears at once without another
        // frame.
        _player.SetVFXFlag(ECharacterVFXFlag.Charm, false);
        Assert.Equal((0, 1), (Effects("wedding_4").Count, Effects("wedding_3").Count));
    }

    [Fact]
    public void A_player_whose_clothes_are_missing_still_gets_its_weapon()
    {
        // No suit is defined here, so the career's own coat can't be found and the clothes stay
        // incomplete.
        HavePieces();
        _player.characterSkin!.Dirty(EquipmentType.Clothing);
        PlayAndBuild();
        // The weapon is asked for only after the clothes were tried, so a build that waits for
        // them forever would keep it away.
        _player.EquipmentWeaponId = Sword;
        PlayAndBuild();
        Assert.NotNull(_player.characterSkin.Get(EquipmentType.Weapon)!.equip);
    }

    private void PlayAndBuild()
    {
        // AvatarManager, which puts the pieces together, is updated by hand before each of the ten
        // frames, because Play runs in the loop's last part.
        for (var frame = 0; frame < 10; frame++, Play(1)) AvatarManager.Instance.Update(0.1f);
    }
}
