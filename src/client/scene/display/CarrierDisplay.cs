/*
 * Shares a limited number of places among the cars of the scene. ShowNear counts the local car,
 * shows cars in range up to the limit, hides the rest and puts them into two buffers.
 * RefreshCarrierDisplay then gives free places to enemies, to others, and finally to cars still
 * hidden, in list order. Wedding cars take no place.
 */
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Chooses which cars are shown: those nearby, then alternately enemies and others.</summary>
internal sealed class CarrierDisplay(DisplayBudget budget)
{
    private static readonly Comparison<Character> CompareQuality = static (a, b) => a.GetCarrierQuality().CompareTo(b.GetCarrierQuality());
    private static readonly Comparison<Character> ComparePassengerNum = static (a, b) => a.GetCarrierPassengerNum()
        .CompareTo(b.GetCarrierPassengerNum());

    /// <summary>
    /// The first holds enemies, the second the others, all of them hidden by ShowNear, which also
    /// clears both lists at the start of a refresh.
    /// </summary>
    private readonly List<Character> m_sortingDisplayBuffer = new(18), m_sortingHideBuffer = new(18);

    public void RefreshCarrierDisplay()
    {
        var carriers = GameSceneManager.Instance.carriers;
        if (carriers.Count == 0) return;
        int most = GameSettingManager.Instance.MaxCarrierSettingNum, shown = ShowNear(carriers, most);
        if (shown < most)
        {
            // With 10 places, 4 taken and a rate of 0.5, 6 are left: (int)(3 + 1) = 4 for enemies
            // and 2 for others.
            int left = most - shown, forEnemies = (int)(left * GameSettingManager.Instance.RemoteEnemyCarrierSettingRate + 1);
            shown += ShowFirst(m_sortingDisplayBuffer, forEnemies, CompareQuality);
            shown += ShowFirst(m_sortingHideBuffer, left - forEnemies, ComparePassengerNum);
            foreach (var carrier in carriers)
            {
                if (shown >= most) break;
                if (carrier.IsWeddingCar() || carrier.RenderSelfLOD != ModelLODLevel.Hide) continue;
                carrier.RenderSelfLOD = ModelLODLevel.Default;
                shown++;
            }
        }
        // Comes last because a car hidden by ShowNear may have been given a place since.
        foreach (var carrier in carriers) carrier.SyncRenderSelfLOD();
    }

    private int ShowNear(List<Character> carriers, int most)
    {
        m_sortingDisplayBuffer.Clear();
        m_sortingHideBuffer.Clear();
        var shown = 0;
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
                (CombatUtils.IsEnemy(GameSceneManager.Instance.localPlayer, carrier) ? m_sortingDisplayBuffer : m_sortingHideBuffer).Add(carrier);
            }
        }
        // Can exceed the limit, since the local car is counted without checking it; the caller
        // then shows no more.
        return shown;
    }

    private static int ShowFirst(List<Character> hidden, int count, Comparison<Character> order)
    {
        if (count < 1) return 0;
        // With enough places all are shown, so their order doesn't matter. The result can then be
        // below the count asked for, which leaves places for the caller's last loop.
        if (hidden.Count > count) hidden.Sort(order);
        count = Math.Min(count, hidden.Count);
        for (var i = 0; i < count; i++) hidden[i].RenderSelfLOD = ModelLODLevel.Default;
        return count;
    }
}
