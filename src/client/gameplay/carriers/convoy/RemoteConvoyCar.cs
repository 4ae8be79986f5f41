/*
 * Tells the local player when they attack another player's car that is destroyed.
 * OnBeAttackedResponse shows the text and starts a pause, which OnUpdate counts down.
 */
using Mirad;

namespace VeRazov;

/// <summary>The car of another player. The server moves it.</summary>
public sealed class RemoteConvoyCar : ConvoyCar
{
    private const float SecondsBetweenTips = 2;

    private bool mShowedDestroyTips;
    private float mShowInterval;

    public override void OnBeAttackedResponse(ulong attackCode, AttackData data, int type)
    {
        base.OnBeAttackedResponse(attackCode, data, type);
        if (attackCode != GameSceneManager.Instance.localPlayer?.code || mShowedDestroyTips || !IsDestoryed) return;
        (mShowedDestroyTips, mShowInterval) = (true, SecondsBetweenTips);
        LuaCallCS.ShowFloatText(ConvoyManager.Instance.UnAttackedTipStr);
    }

    protected override void OnUpdate(float dt)
    {
        base.OnUpdate(dt);
        // Until this clears the flag, further hits show no text.
        if (mShowedDestroyTips && (mShowInterval -= dt) <= 0) mShowedDestroyTips = false;
    }
}
