/*
 * Holds the skill tests that run both with and without a server, the derived class choosing by
 * clientRun, and the Furious fighter that they share.
 */
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>When a skill may be used, what it costs, and what fires by itself.</summary>
public abstract class SkillBookTest(bool clientRun) : FightTest(clientRun)
{
    /// <summary>
    /// Slash costs 100 rage here. The tables are written before the fighter is created, and its
    /// limit of 1000 is set before its rage.
    /// </summary>
    protected LocalPlayer Furious(uint rage)
    {
        Table("SkillBase", """
            ID,SkillAction,SkillType,Target,CDPara,SkillDistance,SkillEffect,DamageArray,Cost
            1001,1001,0 0 1,2 0 0 3,0 5000 0 1 0,0 3,1 10000 0,10000,1 100
            """);
        Table("globalSetup", "Index,Param\nMaxRage,1000");
        var player = Fighter();
        player.SetBattleProp(CharacterBattleAttribute.Rage, 1000L);
        player.CurrentRage = rage;
        return player;
    }

    [Fact]
    public void Rage_is_paid_here_only_where_no_server_keeps_it()
    {
        var player = Furious(150);
        player.UseSkill(Slash, null, 0);
        Fight(0.2);
        // In local mode the cast empties all 150, not just the 100 of the cost. With a server the
        // number waits for its word.
        Assert.Equal(Scene.isLocalMode ? 0u : 150u, player.CurrentRage);
    }
}
