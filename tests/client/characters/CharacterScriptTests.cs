/*
 * Checks that script code can call characters with the argument forms it uses, and that values
 * survive the way between script and client. Figure creates a character on the panel and Known
 * stores it in the script's global "who"; the tests then run short scripts against it, advance
 * time with Shown and compare results, callbacks or the state of the figure.
 */
using Mirad.Engine;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>The forms in which scripts call characters. They know theirs as "who".</summary>
public sealed class CharacterScriptTests : PanelModelTest
{
    private const uint Whirl = 1002;

    /// <summary>
    /// Lets the character be shown for a second first, then passes it to the script as its
    /// argument, so that later scripts in the same test can use "who".
    /// </summary>
    private T Known<T>(T? who) where T : Character
    {
        Run("who = ...", Shown(who, 1));
        return who!;
    }

    private UIPatternPlayer Figure() => Known(Panel.CreatePatternPlayer(Wanderer, 0, 0, 1, At("Stand")));

    [Theory]
    [InlineData("")]
    [InlineData(", nil")]
    [InlineData(", who")]
    [InlineData(", nil, 7")]
    public void A_skill_is_shown_with_or_without_targets(string rest)
    {
        var figure = Figure();
        figure.InitSkillList([(int)Whirl]);
        // The targets may be left out, be nil or be a character, and a further number may follow.
        // Each form must find the same method, return 5 and start the skill.
        Assert.Equal(5.0, Run($"return who:UseSkill({Whirl}{rest})"));
        Assert.Equal(Whirl, Shown(figure, 0.2f).CurrentSkill?.SkillID);
    }

    [Fact]
    public void Queued_clips_tell_those_who_listen_unless_the_queue_is_emptied()
    {
        var figure = Figure();
        // The second clip says "end" when it is over. The third empties the queue from its own
        // begin callback, so its end callback must stay silent; the result is "end begin".
        Run("""
            who:PlayQueueAnimation("hit_1", WrapMode.Once)
            who:PlayQueueAnimation("hit_1", WrapMode.Once, function() say "end" end)
            who:PlayQueueAnimation("hit_1", WrapMode.Once, function() say "never" end, function() say "begin"; who:DeleteAllQueueAnimation() end)
            """);
        Shown(figure, 3);
        Assert.Equal("end begin", Heard());
    }

    /// <summary>
    /// The first argument after the effect is either the binding itself or the name of a slot, with
    /// the binding as an optional further argument. A slot alone doesn't bind, nor does nil.
    /// </summary>
    [Theory]
    [InlineData("true", true)]
    [InlineData("'slot_wing'", false)]
    [InlineData("nil", false)]
    [InlineData("'slot_wing', true", true)]
    public void An_effect_follows_its_character_only_when_it_is_bound(string place, bool follows)
    {
        VFXManager.Create();
        var actor = Known(Figure().Clone(true));
        var id = Convert.ToUInt32(Run($"return who:PlayVFX('Buffs/blessing', {place})"));
        Shown(actor);
        Assert.Equal(follows, VFXManager.Instance.Get(id)!.transform!.IsChildOf(actor.transform!));
    }

    [Fact]
    public void Numbers_go_in_and_out_whole()
    {
        var figure = Figure();
        // 1 << 40 doesn't fit into 32 bits, so a narrower conversion on the way would lose it. The
        // text "1004" shows that an id comes back as an integer and not as "1004.0".
        Run("who.props:SetBaseProp(CharacterBaseAttribute.GuildID, 1 << 40)");
        Assert.Equal((1ul << 40, "1004"), (figure.GuildId, Run("return tostring(who.dataId)")));
    }

    [Fact]
    public void A_table_dresses_a_figure()
    {
        // The script's table takes the place of a look object, including the nested list of
        // equipment: the weapon's level 3 is read from its only item.
        var figure = Shown((UIPatternPlayer?)Run("""
            return panel:CreatePatternPlayer({ m_career = 1004, m_wingCfgID = 1, m_eq_list = { { m_itemid = 101, m_level = 3 } } }, 1, at "Stand")
            """), 1);
        Assert.Equal((true, 3), (figure.IsEquipWithWing(), figure.EquipmentWeaponLevel));
    }
}
