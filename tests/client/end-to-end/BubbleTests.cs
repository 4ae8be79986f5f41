/*
 * Plays through the life of speech bubbles in a running game: where they stand, how long they last
 * and what becomes of them when their owner is removed or out of view. The test asks
 * PopDialogManager for bubbles and moves the game on with Step before it checks place and age. The
 * sections share one manager, so the owner's removal or Sweep has to clear the texts before a
 * later section counts them.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class BubbleTests : EndToEndTest
{
    private static PopDialogManager Bubbles => PopDialogManager.Instance;

    /// <summary>
    /// Collected anew at each access. Texts without words don't count, so a bubble object may stay
    /// behind after its words are gone.
    /// </summary>
    private static List<Text> Said => [.. Bubbles.popTextRoot!.GetAllInChildren<Text>(false).Where(text => text.Value.Length > 0)];

    [Fact]
    public async Task Bubbles_stand_over_who_speaks_until_their_time_or_their_owner_is_gone()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        var player = GameSceneManager.Instance.localPlayer!;
        Until(() => player.animation != null);

        var brief = Bubbles.TryGetFreeText(player.gameObject, player.code, "Hello", Color.White)!;
        Step();
        Assert.InRange(brief.transform!.AnchoredPosition.x, 630, 650);
        Assert.InRange(brief.transform.AnchoredPosition.y, 360, 560);
        // The measures of a one-word bubble, with which the longer one is compared after the
        // change of clothes.
        var (head, height) = (brief.headPosition.y, brief.textBg!.RectTransform.SizeDelta.y);
        Step(41);
        Assert.True(brief.isFree);

        Bubbles.TryGetFreeText(player.gameObject, player.code, "Well", Color.White);
        // Other clothes are another body.
        player.skin!.DoModelSwitch(player.skin.Get(EquipmentType.Clothing)!, EngineObject.Clone(player.transform!));
        // Sixty-six characters have to wrap, which makes the background higher. Asked for with 60,
        // this bubble is still taken after the 41 steps that freed the first.
        var wordy = Bubbles.TryGetFreeText(player.gameObject, player.code, string.Concat(Enumerable.Repeat("many words ", 6)), Color.White, 60)!;
        Step();
        Assert.Same(wordy.value, Assert.Single(Said));
        Assert.Equal(0.14f, wordy.headPosition.y - head, 3);
        Assert.True(wordy.textBg!.RectTransform.SizeDelta.y > height + 40);
        Step(41);
        Assert.False(wordy.isFree);
        GameSig.Scene.emit_CharacterRemove(player.code);
        Assert.Empty(Said);

        var distant = new GameObject("Distant");
        var words = Bubbles.TryGetFreeText(distant, 7, "Over here", Color.White, 60)!;
        foreach (var isSeen in (bool[])[true, false, true])
        {
            distant.Transform.Position = player.position + Vector3.Right * (isSeen ? 0 : 500);
            Step();
            Assert.Equal(isSeen, words.transform!.AnchoredPosition.x is > 0 and < 1280);
        }
        Bubbles.Sweep();

        var sign = new GameObject("Sign");
        sign.Add<BoxCollider>().Size = new(1, 2, 1);
        sign.Transform.LocalScale = Vector3.One * 1.5f;
        for (var i = 0; i < 7; i++)
            Assert.Equal(3, Bubbles.TryGetFreeText(EngineObject.Clone(sign), 9, "Keep out", Color.White, 60)!.headPosition.y);
        Assert.Equal(7, Said.Count);
        Bubbles.Sweep();
        Assert.Equal((0, 5), (Said.Count, Bubbles.popTextRoot!.Transform.ChildCount));
    }
}
