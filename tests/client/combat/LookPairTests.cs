/*
 * Checks that buffs, changes of shape and other looks on one character don't spoil each other when
 * they end in any order. LookOf turns what can be seen and done into one line of text, Change
 * switches a look on or off, and the tests compare the lines before, during and after. The larger
 * test first notes how each look appears alone, then tries the looks in pairs. The other follows
 * the glow of a boss through messages as the server would send them.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>Buffs, shapes and looks that change the same things of one character.</summary>
public sealed class LookPairTests : FightTest
{
    /// <summary>
    /// IDs of the rows in BuffBase. Each has a group of its own there, so that two of them can be
    /// on a character together.
    /// </summary>
    private const int Big = 1, Small = 2, Faint = 3, Fainter = 4, Bright = 5, Brighter = 6, Dragon = 7, Ghost = 8, Dwarf = 9, Stun = 10, Silence = 11;

    public LookPairTests() : base(clientRun: true)
    {
        HaveBodies("Wolf", "Dragon");
        Table("Model", "ID,Model,ModelLow,Occupation\n1,Wolf,Wolf,0\n11,PaddedCoat,PaddedCoat,1\n12,Dragon,Dragon,0");
        // The IDs 7, 8 and 9 are named by the effects of Dragon, Ghost and Dwarf below. The three
        // differ in scale, main skill and speed, so a wrong shape left behind shows in the text of
        // LookOf.
        Table("TransformModel", $"""
            ID,Model,ModelScal,Type,IsXP,SkillMain,PlayerAttrMode,BattleSpeed,AttrBase
            7,12,3,1,0,{Bite},0,900,
            8,12,1.5,1,1,,1,0,
            9,1,0.5,2,0,{Slash},0,200,2 5000
            """);
        // Makes monster 31 a boss, so that Wolf brings one without being given another kind.
        Table("MonsterBase", "ID,Name,Type,MonsterType,Model,ModelScal,AttrBase\n31,boss,0 0,4,1,1,1 1000");
        const int Shape = (int)EBuffEffectType.ChangeShape;
        // Scale and transparency are in ten-thousandths: 20000 is twice the size, and 10000 leaves
        // things as they are. The pairs of the same sort have different values, so the test can
        // tell which of the two is left.
        Table("BuffBase", $"""
            ID,groupID,TimePara,BodyScale,Transparency,isBoom,EffectType
            {Big},1,0 0 1 1,20000,10000,0,0 0
            {Small},2,0 0 1 1,5000,10000,0,0 0
            {Faint},3,0 0 1 1,10000,7000,0,0 0
            {Fainter},4,0 0 1 1,10000,2000,0,0 0
            {Bright},5,0 0 1 1,10000,10000,1,0 0
            {Brighter},6,0 0 1 1,12000,5000,1,0 0
            {Dragon},7,0 0 1 1,10000,10000,0,{Shape} 7
            {Ghost},8,0 0 1 1,10000,5000,0,{Shape} 8
            {Dwarf},9,0 0 1 1,10000,10000,0,{Shape} 9
            {Stun},10,0 0 1 1,10000,10000,0,{(int)EBuffEffectType.Swim} 0
            {Silence},11,0 0 1 1,10000,10000,0,{(int)EBuffEffectType.Silent} {(int)SkillShowType.BaseSkill}
            """);
    }

    [Theory]
    [InlineData(false, false, "casts: True, ends: False")]
    [InlineData(true, false, "casts: True, ends: True")]
    [InlineData(false, true, "casts: False, ends: False")]   // another order comes in the same moment
    public void A_boss_glows_while_it_rages_or_casts_its_great_skill(bool rages, bool isReplaced, string glows)
    {
        // The server runs this fight, and Rules has to follow to write that into the table.
        IsClientRun = false;
        Rules("TimeLimit", "300");
        // Names Bite as the boss's great skill. Slash isn't named, so the glow must go when it
        // replaces Bite.
        Table("BossAi", $"ID,UseSkill_SkillID\n31,{Bite}");
        var (player, boss) = (Fighter(5, 5), Wolf(1, 7, 5));
        Fight(1);
        if (rages) Rage(EBossNotifyType.Start);
        Cast(Bite);
        // No frame is played between the two orders, so the second meets a cast that has hardly
        // begun.
        if (isReplaced) Cast(Slash);
        // An action lasts a second: half a second is in the middle of the cast, and three more are
        // well past its end.
        Fight(0.5);
        var during = $"casts: {Glows()}";
        Fight(3);
        Assert.Equal(glows, $"{during}, ends: {Glows()}");
        // Sent in all cases, also where no rage began; the glow must be gone afterwards whatever
        // came before.
        Rage(EBossNotifyType.End);
        Assert.False(Glows());

        void Rage(EBossNotifyType type) =>
            Receive(new GS2U_MonsterBossNotify { m_id = boss.code, m_bossState = (byte)EBossState.Rage, m_type = (byte)type });

        void Cast(uint skill) => Receive(new GS2U_UseSkill { m_attackerid = boss.code, m_skillid = skill, m_targetList = [player.code] });

        bool Glows() => LookOf(boss).Contains("glows");
    }

    private static void Change(Character who, object look, bool on)
    {
        // The type of the look decides what is switched. Rage has to stand before the other
        // holders, which hide the character instead of making it glow. Rendering and equipment are
        // switched on by default, so for them the flag is turned around.
        switch (look)
        {
            case Holder.Rage: who.EnableMixRimColor(on, Holder.Rage); break;
            case "unseen": who.SetRender(!on, -1); break;
            case EquipmentType part: who.EnableEquipment((int)part, !on, -1); break;
            case Holder hides: who.Hide(hides, on); break;
            case int buff when on: BuffManager.Instance.AddLocalBuff(who.code, who.code, buff); break;
            case int buff: BuffManager.Instance.DeleteLocalBuff(who.code, buff); break;
        }
    }

    /// <summary>
    /// Two states count as the same when these texts are equal, so a property that is missing here
    /// isn't checked. Numbers are rounded to two places and written the same way in any culture.
    /// </summary>
    private static string LookOf(Character who)
    {
        var skin = who.GetMateiralRender(EquipmentType.Clothing)!.Renderers[0]!;
        return FormattableString.Invariant($"size {who.BodyScale:0.##} {who.transform!.LocalScale.x:0.##} alpha {skin.SharedMaterial!.Color.a:0.##}")
            + (skin.SharedMaterial.IsKeywordEnabled("USE_MIX_COLOR") ? " glows" : "") + $" shape {who.TransformID}"
            + (skin.GameObject.Layer == LayerUtils.Hide ? " unseen" : "")
            + FormattableString.Invariant($" speed {who.Speed} health {who.BattleHp} of {who.MaxHP}")
            + (who.HasHardControl(EHardControlType.Dizzy) ? " stunned" : "")
            + $" skill {who.skillComponent!.GetBaseSkillID(SkillIndexType.Transform)} {who.skillComponent.IsCanUseSkill(Slash)}";
    }

    [Theory, InlineData("player"), InlineData("stranger"), InlineData("boss")]
    public void When_one_of_two_looks_ends_the_other_stays(string kind)
    {
        CameraManager.Create();
        CameraManager.Instance.EnableCameraControl(true);
        var player = Fighter(5, 5);
        Character who = kind switch { "player" => player, "boss" => Wolf(1, 7, 5), _ => Stranger(8, 7, 5) };
        // Gives the three kinds the same health and clothes to start from.
        who.MaxHP = 1000;
        who.SetBattleHP(1000, HPUpdateType.Normal);
        who.SetBaseProp(CharacterBaseAttribute.EquipmentBody, 11f);
        who.SetBaseProp(CharacterBaseAttribute.LowEquipmentBody, 11f);
        Pass();
        object[] looks =
        [
            Big, Small, Faint, Fainter, Bright, Brighter, Dragon, Ghost, Dwarf, Stun, Silence,
            Holder.Rage, Holder.Settings, Holder.Photo, "unseen", EquipmentType.Clothing,
        ];
        var usual = LookOf(who);
        // Each look is taken off again before the next, so that it is seen alone. The keys are
        // boxed numbers, enums and a string; boxed values of different types are unequal, so a
        // buff can't be taken for an enum member with the same number.
        var alone = looks.ToDictionary(look => look, look =>
        {
            After(look, true);
            var shown = LookOf(who);
            After(look, false);
            return shown;
        });
        var wrong = new List<string>();
        // Sixteen looks make 240 ordered pairs, and each is tried with either one ending first,
        // which gives 480 rounds. The comparison of objects is by reference, which works because
        // both loops take the same boxes from the array.
        foreach (var first in looks)
            foreach (var second in looks.Where(look => look != first))
                foreach (var (ended, left) in (ReadOnlySpan<(object, object)>)[(first, second), (second, first)])
                {
                    After(first, true);
                    After(second, true);
                    After(ended, false);
                    Expect(alone[left], $"{first}, {second}, without {ended}");
                    // Brings the character back to its usual look, from which the next round
                    // starts. If this fails, later entries in the list may only be consequences,
                    // so the first is the one to read.
                    After(left, false);
                    Expect(usual, $"{first}, {second}, without either");
                }
        Assert.Empty(wrong);
        // Guards the test itself: if the looks hardly differed, the pairs would agree without
        // proving anything. At least nine of the sixteen must be distinct.
        Assert.True(alone.Values.Distinct().Count() > 8, string.Join('\n', alone));

        void After(object look, bool on)
        {
            Change(who, look, on);
            Pass();
        }

        // The player's own body is put together piece by piece.
        void Pass()
        {
            Fight(0.3);
            // Fight doesn't move the avatars along here, so eight steps of a tenth are given by
            // hand. The frames before let the change begin, and those after let its result take
            // hold.
            for (var step = 0; step < 8; step++) AvatarManager.Instance.Update(0.1f);
            Fight(0.1);
        }

        void Expect(string look, string when)
        {
            // Collects the differences instead of stopping, so that one run shows the whole
            // pattern.
            if (LookOf(who) is var shown && shown != look) wrong.Add($"{when}: {shown} instead of {look}");
        }
    }
}
