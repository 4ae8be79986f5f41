using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Chooses which of the cars are shown: those nearby, then enemies and others by turns.</summary>
sealed class CarrierDisplay(DisplayBudget budget)
{
    static readonly Comparison<Character> s_byQuality = static (a, b) => a.GetCarrierQuality().CompareTo(b.GetCarrierQuality());
    static readonly Comparison<Character> s_byPassengers = static (a, b) => a.GetCarrierPassengerNum().CompareTo(b.GetCarrierPassengerNum());

    readonly List<Character> _enemies = new(18), _others = new(18);

    public void Refresh()
    {
        var carriers = GameSceneManager.Instance.carriers;
        if (carriers.Count == 0) return;
        int most = GameSettingManager.Instance.MaxCarrierSettingNum, shown = ShowNear(carriers, most);
        if (shown < most)
        {
            int left = most - shown, forEnemies = (int)(left * GameSettingManager.Instance.RemoteEnemyCarrierSettingRate + 1);
            shown += ShowFirst(_enemies, forEnemies, s_byQuality);
            shown += ShowFirst(_others, left - forEnemies, s_byPassengers);
            foreach (var carrier in carriers)
            {
                if (shown >= most) break;
                if (carrier.IsWeddingCar() || carrier.RenderSelfLOD != ModelLODLevel.Hide) continue;
                carrier.RenderSelfLOD = ModelLODLevel.Default;
                shown++;
            }
        }
        foreach (var carrier in carriers) carrier.SyncRenderSelfLOD();
    }

    int ShowNear(List<Character> carriers, int most)
    {
        _enemies.Clear();
        _others.Clear();
        int shown = 0;
        foreach (var character in carriers)
        {
            if (character is not Carrier carrier) continue;
            if (carrier.IsDestoryed) carrier.RenderSelfLOD = ModelLODLevel.Hide;
            else if (carrier.IsWeddingCar()) continue;
            else if (carrier.IsLocalCarrier()) shown++;
            else if (shown < most && budget.CalcDisToCenter(carrier) && carrier.host is { UserModelLOD: ModelLODLevel.Default })
            {
                carrier.RenderSelfLOD = ModelLODLevel.Default;
                shown++;
            }
            else
            {
                carrier.RenderSelfLOD = ModelLODLevel.Hide;
                (CombatUtils.IsEnemy(GameSceneManager.Instance.localPlayer, carrier) ? _enemies : _others).Add(carrier);
            }
        }
        return shown;
    }

    static int ShowFirst(List<Character> hidden, int count, Comparison<Character> order)
    {
        if (count < 1) return 0;
        if (hidden.Count > count) hidden.Sort(order);
        count = Math.Min(count, hidden.Count);
        for (int i = 0; i < count; i++) hidden[i].RenderSelfLOD = ModelLODLevel.Default;
        return count;
    }
}
