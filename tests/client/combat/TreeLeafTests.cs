/*
 * Runs small behaviour trees on a companion, a guard and a pet, and looks at what they did to the
 * world. The constructor writes the shared prefabs and tables. A test then writes its tree, spawns
 * the character that uses it and lets time pass with Fight. The steps of a tree run in order, and
 * one that doesn't succeed holds back those after it, so a horn at the end tells whether the
 * condition before it held. The horn ends in a Lua stub, whose record the tests read from Noted.
 */
using CharacterBT;
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>What companions and guards do by their trees, other than fighting.</summary>
public sealed class TreeLeafTests : FightTest
{
    private const int CompanionTree = 6, GuardTree = 3, Herb = 5, Leaf = 1002;

    public TreeLeafTests() : base(clientRun: true)
    {
        Rules("Show,CorpseRemain", "1 1 1 1,1");
        Write("resources/Prefabs/Something.tree.xml", "<Node/>");
        Write("resources/Prefabs/Items/kongbox.tree.xml", "<Node/>");
        // Both prefabs have to be on the disk before this, so that the resources take them in.
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n1,Something,Something");
        Table("Item", $"ID,Name,Character\n{Leaf},Leaf,1");
        Table("GuardBaseNew", "ID,Model,BaseModel\n5,1,1");
        Table("Collection", $"ID,Model,Scale,Col_Range,Col_Time,Col_Maxnum\n{Herb},1,10000,2,1000,1");
        // The AI column binds character 9 to the tree that Companion writes. Places are in
        // hundredths of a scene unit: AIResurrection 1000 600 is the point (10, 6) where the
        // revived companion is expected.
        Table("AIPlayerBase", $"ID,Prof,Name,AttrBase,AI,POSITION,AIResurrection\n9,1,Mira,1 500; 86 500,{CompanionTree},400 400,1000 600");
    }

    /// <summary>
    /// The tree is written before the companion is created, which then gets 0.2 seconds to appear.
    /// Assert.Single fails if there is no remote player or more than one, so call this once per
    /// test and before other players come.
    /// </summary>
    private Character Companion(params Node[] steps)
    {
        Tree(CompanionTree, steps);
        BattleManager.Instance.CreateGuidePlayer(9);
        Fight(0.2);
        return Assert.Single(Scene.remotePlayers);
    }

    /// <summary>
    /// Children are added in the order given, which is the order they are tried in. Returning the
    /// parent lets whole trees be nested in one expression.
    /// </summary>
    private static Composite Over(Composite parent, params Node[] children)
    {
        foreach (var child in children) parent.AddChild(child);
        return parent;
    }

    [Fact]
    public void A_companion_blows_its_horn_once()
    {
        // The stub appends to what was heard, so a second horn would lengthen the text and fail
        // the test. math.type tells an integer from a float, which plain type would not.
        Scripts("""
            NewChatManager = {
              LocalTrumpet = function(name, sex, text) heard = heard .. name .. " " .. math.type(sex) .. " " .. type(text) end
            }
            """);
        Fighter();
        // The wait leaves time to name the companion and to see that nothing has sounded yet. The
        // three seconds afterwards are enough for further rounds of the tree, in which Dec_Once
        // must hold the horn back.
        var companion = Companion(new Act_Wait { WaitTime = 1 }, Over(new Dec_Once(), new Act_Horn { Value = "Charge" }));
        companion.Name = "Mira";
        Assert.Equal("", Noted);
        Fight(3);
        Assert.Equal("Mira integer string", Noted);
    }

    [Fact]
    public void A_dead_companion_gets_up_at_its_place_with_all_its_health()
    {
        var player = Fighter();
        // The first condition stops the tree while the companion lives. After death the wait takes
        // 2 seconds: at 1.5 it is still dead, at 2.5 it is up again.
        var companion = Companion(new Con_HaveFlag { Value = (int)ECharacterFlag.Dead }, new Act_Wait { WaitTime = 2 }, new Act_Revive());
        CombatUtils.TriggerDead(companion, player);
        Fight(1.5);
        Assert.True(companion.IsDead());
        Fight(1);
        Assert.Equal((false, 500, new Vector2(10, 6)), (companion.IsDead(), companion.BattleHp, companion.position2d));
        // Being revived must not repeat itself. Another run of Act_Revive would bring the
        // companion back to (10, 6).
        companion.MoveTo(new Vector3(12, 0, 6), 0);
        Fight(1);
        Assert.Equal(new Vector2(12, 6), companion.position2d);
    }

    [Fact]
    public void A_companion_walks_to_the_nearest_free_herb_and_opens_it()
    {
        var player = Fighter();
        var (taken, near, far) = (Point(1, 6, 4), Point(2, 10, 4), Point(3, 18, 18));
        // The herb at (6, 4) is the nearest to the companion, but the player now holds it, so the
        // one at (10, 4) has to be chosen.
        taken.UpdateStatus(player.code);
        // The negated condition stops the tree while the companion is collecting, so it doesn't
        // begin anew. The selector walks only if the herb is not yet within reach.
        var companion = Companion(
            new Con_HaveFlag { CheckType = (int)FlagType.MoveBreak, Value = (int)EMoveBreakType.Collect, IsNegation = true },
            new Act_FindCollectionTarget(), Over(new Selector(), new Con_CollectionDis(), new Act_MoveToCollectionPos()), new Act_Collection());
        Fight(1.2);
        Assert.Equal((CollectionState.Opening, companion.code), (near.State, near.PlayerID));
        // The herb stands at x = 10 and its Col_Range is 2, so the walk ends at 8.
        Assert.Equal(8, companion.position.x, 0.1);
        Fight(1);
        Assert.Equal((CollectionState.Opened, CollectionState.Idle), (near.State, far.State));

        Collection Point(int id, float x, float z)
        {
            // The message has only two coordinates, and its m_y carries the scene's z.
            var look = new LookInfoCollection { m_id = CharacterUtils.GenerateCode(id, ObjectType.Collection), m_dataID = Herb, m_x = x, m_y = z };
            return Scene.LoadCollection(new CharacterUtils.CollectionInitInfo(look) { m_isClient = true })!;
        }
    }

    [Fact]
    public void A_guard_fetches_the_drops_of_its_player_the_farthest_first()
    {
        // The guard's tree has to exist before CreateGuard.
        Tree(GuardTree, new Act_FindPickTarget(), new Act_MoveToTargetPos());
        var player = Fighter();
        player.Speed = 500;
        player.CreateGuard(5);
        // From the player at (2, 2) these lie 3 and 7 away, and the third farther still. Owner 0
        // leaves a drop free to the player, while 77 is somebody else and keeps the guard off.
        var (near, far, foreign) = (Drop(1, 2, 5, 0), Drop(2, 9, 2, player.code), Drop(3, 15, 15, 77));
        Fight(2.4);
        // By now the far drop is at Fit or beyond while the near one still waits, which proves the
        // order.
        Assert.Equal((VeRazov.DropItem.DropState.WaitPick, true), (near.State, far.State >= VeRazov.DropItem.DropState.Fit));
        Fight(5);
        Assert.Equal([foreign], Scene.dropItems);
        // The player hasn't moved, so the guard did the fetching.
        Assert.Equal(new Vector2(2, 2), player.position2d);

        VeRazov.DropItem Drop(int id, float x, float z, ulong owner)
        {
            var code = CharacterUtils.GenerateCode(id, ObjectType.MonsterDrop);
            Scene.LoadDropItem(new(new Network.Messages.DropItem { m_uid = code, m_id = Leaf, m_num = 1, m_x = x, m_y = z, m_playerid = owner }));
            return (VeRazov.DropItem)Scene.FindEntity(code)!;
        }
    }

    [Theory]
    [InlineData("enemy within 9", true)]
    [InlineData("enemy within 3", false)]
    [InlineData("no enemy within 3", true)]
    [InlineData("monster within 9", true)]
    [InlineData("weak boss", false)]
    [InlineData("invincible", false)]
    [InlineData("made invincible", true)]
    [InlineData("a monster itself", false)]
    [InlineData("the player's own", false)]
    [InlineData("paused", false)]
    [InlineData("at its target", false)]
    [InlineData("idle until it succeeds", true)]
    [InlineData("idle until it fails", false)]
    public void A_tree_goes_on_when_its_condition_holds(string question, bool holds)
    {
        Scripts("""NewChatManager = { LocalTrumpet = function() heard = "horn" end }""");
        // This row makes the wolf's camp 2 hostile to the companion's camp 0. The wolf stands
        // about 6 away, inside a limit of 9 and outside one of 3.
        Table("CampRelation", "Index,ID,DestCamp,Relation\n0_2,0,2,2");
        Fighter();
        Wolf(1, 10, 4);
        var invincible = new Con_HaveFlag { CheckType = (int)FlagType.Base, Value = (int)ECharacterFlag.Invincible };
        // The last arm serves "made invincible", the one question without an arm of its own. It
        // takes the flag from the condition above, so that the action sets the very flag that is
        // asked about.
        Node condition = question switch
        {
            "enemy within 9" => new Con_HaveForce { ForceType = (int)Force.Enemy, DisLimit = 9 },
            "enemy within 3" => new Con_HaveForce { ForceType = (int)Force.Enemy, DisLimit = 3 },
            "no enemy within 3" => new Con_HaveForce { ForceType = (int)Force.Enemy, DisLimit = 3, IsNegation = true },
            "monster within 9" => new Con_HaveCharacterType { CharacterType = (int)CharacterType.Monster, DisLimit = 9 },
            "weak boss" => new Con_BossHPCheck { Value = 101 },
            "invincible" => invincible,
            "a monster itself" => new Con_CharacterType { CharacterType = (int)CharacterType.Monster },
            "the player's own" => new Con_IsLocal(),
            "paused" => new Con_IsPause(),
            "at its target" => new Con_TargetDis(),
            "idle until it succeeds" => Over(new Dec_Until { ResultType = (int)EStatus.Success }, new Act_Idle()),
            "idle until it fails" => Over(new Dec_Until(), new Act_Idle()),
            _ => Over(new Selector(), new Act_SetFlag { CheckType = invincible.CheckType, Value = invincible.Value, SetTrue = true }, invincible),
        };
        Companion(condition, new Act_Horn { Value = "Charge" });
        Fight(1);
        Assert.Equal(holds, Noted == "horn");
    }

    [Fact]
    public void A_player_appears_although_the_tree_of_its_pet_is_damaged()
    {
        const int PetTree = 1;
        Table("PetBase", "ID,Model,BaseModel,BaseModelScale\n3,1,1,100");
        Table("Character_Ambit", "Index,ID,SpeedWalk\n1_0,1,200");
        Tree(PetTree, new Act_Wait());
        var file = $"{PathUtils.STREAMINGASSETS_PATH}/AIConfig/{PetTree}.bin";
        // The cut comes after the tree is written and before the player with the pet is received,
        // so the pet meets only the first 14 bytes.
        System.IO.File.WriteAllBytes(file, System.IO.File.ReadAllBytes(file)[..14]);
        Fighter();
        var code = CharacterUtils.GenerateCode(8, ObjectType.Player);
        Receive(new GS2U_PlayerList { m_info_list = [new() { m_id = code, m_career = 1, m_x = 5, m_y = 2, m_hp = 9, m_maxhp = 9, m_pet_id = 3 }] });
        Fight(1);
        Assert.True(Assert.IsType<RemotePlayer>(Scene.FindEntity(code)).Pet != null);
        Assert.Single(Errors, error => error.Contains($"{PetTree}.bin is damaged"));
        // The expected error has been checked and must not stay in the list as an unexpected one.
        Errors.Clear();
    }

    [Fact]
    public void A_companion_can_be_set_against_the_player_alone()
    {
        Table("CampRelation", "Index,ID,DestCamp,Relation\n0_2,0,2,2");
        var player = Fighter();
        Wolf(1, 10, 4);
        // The wolf's camp is hostile too, yet the companion's list of enemies must hold nobody but
        // the player.
        var companion = Companion(new Act_SetTargetWithLocal());
        Fight(0.5);
        Assert.Equal([player.code], companion.GetTargetList((int)Force.Enemy));
    }
}
