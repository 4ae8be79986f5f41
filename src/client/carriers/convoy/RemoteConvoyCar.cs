/*
 * Shows a tip when the local player hits another player's car that is already a wreck, and
 * OnUpdate counts down the pause before the next tip.
 */
using Mirad;

namespace VeRazov;

/// <summary>The car of another player. The server moves it.</summary>
public sealed class RemoteConvoyCar : ConvoyCar
{
    private const float SecondsBetweenTips = 2;

    private float mShowInterval;

    public override void OnBeAttackedResponse(ulong attackCode, AttackData data, int type)
    {
        base.OnBeAttackedResponse(attackCode, data, type);
        if (attackCode != GameSceneManager.Instance.localPlayer?.code || mShowInterval > 0 || !IsDestoryed) return;
        mShowInterval = SecondsBetweenTips;
        LuaCallCS.ShowFloatText(ConvoyManager.Instance.UnAttackedTipStr);
    }

    protected override void OnUpdate(float dt)
    {
        base.OnUpdate(dt);
        // It may run far below 0, since only a value above 0 holds a tip back.
        mShowInterval -= dt;
    }
}
