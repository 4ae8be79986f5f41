using System.Collections;
using Common;

namespace Mirad;

/// <summary>Opens for the player who walks up to it, and throws out gold. The server is not asked.</summary>
public sealed class Chest : PassiveDungeon
{
    private const int FewestCoins = 3, MostCoins = 5;

    public override MachineType GetDungeonType() => MachineType.Chest;

    public override bool InitializeComponent()
    {
        // The model may come open from its pool.
        if (PlayAnimation(OwnClip, WrapMode.ClampForever, isCrossFade: false, speed: 0)) animation!.Sample(0);
        return base.InitializeComponent();
    }

    public override void OnTrigger()
    {
        if (!IsWatching || Scene.localPlayer?.IsDead() != false || BattleManager.Instance.CurState == BattleState.Failed) return;
        DisableCollider();
        PlayAnimation(OwnClip, WrapMode.ClampForever, true, Fade);
        LoadActiveEffect();
        Root.coro.OrNull()?.StartTask(ChestDrop());
        OnTrap();
    }

    private IEnumerator ChestDrop()
    {
        for (int left = Dice.Range(FewestCoins, MostCoins + 1); left > 0 && !IsGone; left--)
        {
            DropGold();
            yield return Wait.Seconds(m_dropGap);
        }
    }
}
