using VeRazov;

namespace Mirad;

// Revival: immediately for money, or free after a delay.
public sealed partial class YanMoBattle
{
    private const int Diamonds = 0, FreeAfterSeconds = 30, FreeRevive = 1, GuideBuff = 30008;

    private int m_reviveCons, m_surplusTime;
    private bool m_isAuto;

    private static bool IsDead => Scene.localPlayer?.IsDead() == true;

    // The scripts can play for an absent player, and then decide what may be spent.
    private static bool IsHosted => Scripts.CallPushBInt("AiFridayMgr.IsHostedInt") == 1;
    private static bool HostRevives => Scripts.CallPushBInt("AiFridayHost.AutoRebornCS") == 1;
    private static bool HostMaySpend => Scripts.CallPushBInt("AiFridayMgr.CostZSCS") == 1;

    public void LocalPlayerDead()
    {
        if (Scene.IsYanMoGuide ? m_isAuto : CheckReviveGold() && (m_isAuto || HostRevives)) BuyRevive();
        else WaitForFreeRevive();
    }

    public void LocalPlayerRevive()
    {
        StopWaiting();
        CancelPayment();
        CloseRevivePanel();
    }

    public void RefusePurchase()
    {
        if (IsDead) WaitForFreeRevive();
    }

    public override void SecondUpdate()
    {
        if (m_surplusTime == 0) return;
        m_surplusTime--;
        UpdateFreeReviveTime();
    }

    private bool CheckReviveGold() => CheckCurrencyEnough(Diamonds, m_reviveCons);

    private void BuyRevive()
    {
        if (!Scene.IsYanMoGuide && !CheckReviveGold()) ShowPopup("WoldBoss_text2");
        else if (!IsDead) ShowPopup("WoldBoss_text3");
        else if (Scene.IsYanMoGuide)
        {
            YanMoGuideRevive();
            ShowPopup("GuideTarget2");
            LocalPlayerRevive();
        }
        else Pay(GetCostNum(Diamonds, m_reviveCons));
    }

    /// <param name="cost">The part of the price that is paid with unbound money.</param>
    private void Pay(int cost)
    {
        if (!IsHosted)
        {
            // A player who declines the purchase must still get the free revival.
            if (m_surplusTime == 0) SetFreeReviveTime();
            CloseRevivePanel();
            ConfirmPayment(cost, SendPurchase);
        }
        else if (HostRevives && (cost == 0 || HostMaySpend)) SendPurchase();
        else WaitForFreeRevive();
    }

    private void SendPurchase()
    {
        if (this == null || !IsDead) return;
        NetSender.Instance.SendRequestBuyRevive();
        AwaitRevival();
        CloseRevivePanel();
    }

    // If the server neither revives the player nor refuses, the free revival counts down again. The next second shows it.
    private void AwaitRevival()
    {
        StopWaiting();
        m_surplusTime = FreeAfterSeconds;
    }

    private void WaitForFreeRevive()
    {
        SetFreeReviveTime();
        Manager.CloseWorldBossRankList();
        OpenRevivePanel();
    }

    private void SetFreeReviveTime()
    {
        m_surplusTime = Scene.IsYanMoGuide ? Setting("Playerfuhuo") : FreeAfterSeconds;
        UpdateFreeReviveTime();
    }

    private void StopWaiting()
    {
        m_surplusTime = 0;
        ShowTimeLeft();
    }

    private void UpdateFreeReviveTime()
    {
        ShowTimeLeft();
        if (m_surplusTime != 0 || !IsDead) return;
        if (Scene.IsYanMoGuide)
        {
            YanMoGuideRevive();
            return;
        }
        NetSender.Instance.SendRequestRevive(FreeRevive);
        AwaitRevival();
    }

    private void ShowTimeLeft()
    {
        m_reviveTimeText.Value = m_reviveNoticeText.Value = m_surplusTime == 0 ? "" : Format("WorldBoss_Resurrection_Time1", m_surplusTime);
        m_revivNotice.SetActive(m_surplusTime != 0);
    }

    /// <summary>Revives the player locally, since no server does that on the guide map.</summary>
    private void YanMoGuideRevive()
    {
        m_isAuto = true;
        if (Scene.localPlayer is not { } player || !player.IsDead()) return;
        player.OnRevive();
        player.SetBattleHP(player.MaxHP, HPUpdateType.Normal);
        if (Scene.FindDefualtStartPoint() is { } start) player.RayCastToGround(start);
        Scene.CheckEntity(player);
        SceneLoader.Instance.DoUpdateSceneBlock(player.position);
        Manager.InitSkill();
        player.SetShowRelic();
        player.skillComponent?.ClearSkillCD();
        Scene.UpdateTrigger();
        BuffManager.Instance.AddLocalBuff(player.code, player.code, GuideBuff);
    }
}
