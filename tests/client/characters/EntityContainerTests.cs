/*
 * Checks how the container of entities orders, finds, updates and ends its members. Five walkers
 * with the codes 1 to 5 are added and share one list, into which each writes its code when
 * updated; Order clears the list, runs one update and returns the codes as a string. With 3 as the
 * local player this gives "31245" at first. Several tests remove entities from within the ending
 * of another.
 */
using Mirad.Engine;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class EntityContainerTests : ClientTest
{
    private sealed class Walker : Entity
    {
        private readonly List<ulong> _updated;
        /// <summary>
        /// Runs inside Uninitialize, so a test can look at the container or change it while this
        /// walker is ending.
        /// </summary>
        public Action? Ending;
        public int Ends;
        public bool Stumbles;

        public Walker(int number, List<ulong> updated) => (m_code, m_gameObject, _updated) = ((ulong)number, new GameObject("Body"), updated);

        public override void FrameUpdate(float dt)
        {
            // The code is noted before the exception, so a walker that fails still appears in the
            // order.
            _updated.Add(code);
            if (Stumbles) throw new InvalidOperationException("stumbled");
        }

        public override void Uninitialize()
        {
            Ends++;
            Ending?.Invoke();
        }
    }

    private readonly EntityContainer _container = new();
    private readonly List<ulong> _updated = [];
    private readonly Walker[] _walkers;

    /// <summary>The codes 1 to 5, of which 3 is the player's.</summary>
    public EntityContainerTests()
    {
        _container.Initialize(null);
        _walkers = [.. Enumerable.Range(1, 5).Select(Make)];
        foreach (var walker in _walkers) _container.Add(walker, true);
        _container.SetLocalPlayer(_walkers[2]);
    }

    private Walker Make(int code) => new(code, _updated);

    private string Order()
    {
        _updated.Clear();
        _container.Update(0.1f);
        return string.Concat(_updated);
    }

    /// <summary>
    /// The player is updated first but keeps his place in the list. Removing 1 from 1 2 3 4 5 puts
    /// the last one there, 5 2 3 4, which is updated as 3 5 2 4. Removing 3 gives 1 2 5 4, and the
    /// unknown 9 changes nothing.
    /// </summary>
    [Theory, InlineData(9, "31245"), InlineData(1, "3524"), InlineData(5, "3124"), InlineData(3, "1254")]
    public void The_player_comes_first_and_the_last_one_fills_a_gap(ulong removed, string order)
    {
        Assert.Equal(removed != 9, _container.Remove(removed));
        Assert.Equal((order, false), (Order(), _container.Contains(removed)));
    }

    /// <summary>
    /// Index 0 is an ordinary walker and index 2 the player, who is updated apart from the rest.
    /// Either failure is reported as an error and the others still get their turn.
    /// </summary>
    [Theory, InlineData(0), InlineData(2)]
    public void One_that_fails_stops_no_other(int who)
    {
        _walkers[who].Stumbles = true;
        Assert.Equal("31245", Order());
        ExpectError("stumbled");
    }

    [Fact]
    public void Of_two_entities_with_one_code_the_first_stays()
    {
        var late = Make(2);
        Assert.False(_container.Add(late, true));
        // The refused walker must also stay outside the scene's group: only the first one has
        // "[Walker]" as its parent.
        Assert.Equal((_walkers[1], "[Walker]", null), (_container.Find(2), Group(_walkers[1]), Group(late)));

        static string? Group(Walker walker) => walker.gameObject!.Transform.Parent?.Name;
    }

    [Fact]
    public void An_entity_can_be_found_while_it_ends_and_may_end_others()
    {
        Entity? found = null;
        // While 1 is ending it can still be found, and removing it again must not end it twice.
        // With 5 gone too, 4 fills the gap of 1, which leaves 4 2 3 and the order 3 4 2.
        _walkers[0].Ending = () =>
        {
            found = _container.Find(1);
            _container.Remove(1);
            _container.Remove(5);
        };
        _container.Remove(1);
        Assert.Equal((_walkers[0], 1, "342"), (found, _walkers[0].Ends, Order()));
    }

    [Fact]
    public void Who_is_switched_off_is_updated_but_not_listed()
    {
        _walkers[1].gameObject!.SetActive(false);
        // FindAll follows the order of the list, without putting the player first, and leaves out
        // the inactive 2, which is still updated.
        Assert.Equal(("31245", "1345"), (Order(), string.Concat(_container.FindAll<Walker>().Select(walker => walker.code))));
    }

    [Fact]
    public void The_player_outlasts_a_map_and_everybody_ends_once()
    {
        // The end of 1 removes 2 while all are being removed, so the container must neither skip
        // an entity nor end 2 a second time.
        _walkers[0].Ending = () => _container.Remove(2);
        _container.RemoveAllRemoteObjects();
        Assert.Equal(("3", 0, false), (Order(), _walkers[2].Ends, _container.Contains(4)));

        var group = _container.GetTypeRoot<Walker>();
        _container.Uninitialize();
        Assert.Equal(("", null), (Order(), _container.localPlayer));
        Assert.All(_walkers, walker => Assert.Equal(1, walker.Ends));
        // The group was fetched before Uninitialize; a container used again must build a new one
        // instead of handing out the old.
        Assert.NotSame(group, _container.GetTypeRoot<Walker>());
    }
}
