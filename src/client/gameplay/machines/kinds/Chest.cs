/*
 * Opens once the local player triggers it, then leaves the gold to a coroutine, which lets the
 * coins fall one by one instead of all in the same frame.
 */
using System.Collections;
using Common;

namespace Mirad;

/// <summary>Opens when the player walks up to it, and drops gold. The server isn't involved.</summary>
public sealed class Chest : PassiveDungeon
{
    private const int FewestCoins = 3, MaxCoins = 5;
    private const float SecondsBetweenCoins = 0.12f;

    public override MachineType GetDungeonType() => MachineType.Chest;

    public override bool InitializeComponent()
    {
        // A pooled model may still be open.
        if (PlayAnimation(OwnClip, WrapMode.ClampForever, isCrossFade: false, speed: 0)) animation!.Sample(0);
        return base.InitializeComponent();
    }

    public override void OnTrigger()
    {
        // Comparing with false also stops a missing player, because null != false is true.
        if (!IsWatching || Scene.localPlayer?.IsDead() != false || BattleManager.Instance.CurState == BattleState.Failed)
            return;
        DisableCollider();
        PlayAnimation(OwnClip, WrapMode.ClampForever, true, Fade);
        LoadActiveEffect();
        Root.coro.OrNull()?.StartTask(ChestDrop());
        OnTrap();
    }

    private IEnumerator ChestDrop()
    {
        // The upper bound is exclusive, so Range(3, 6) gives 3, 4 or 5 coins. IsGone is tested
        // before each drop, which ends the loop early.
        for (var left = Dice.Range(FewestCoins, MaxCoins + 1); left > 0 && !IsGone; left--)
        {
            DropGold();
            yield return Wait.Seconds(SecondsBetweenCoins);
        }
    }
}
