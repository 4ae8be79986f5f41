/*
 * Turns votes into moving comments on its own set of lanes. Each vote becomes a text from the
 * table plus a sprite for its direction, and the lanes do the placing and moving. The panel
 * advances itself from OnFrame, so the lanes made in InitBattleUI must exist by then.
 */
using Network.Messages;

namespace Mirad;

/// <summary>Moving comments for votes on the storm city. Independent of channels and maps.</summary>
public sealed class StormDragonCityBarragePanel : ActivityPanel
{
    [Child("BaseBarrageView")] private readonly RectTransform m_barrageViewRect = null!;

    private BarrageLanes _lanes = null!;

    public int BarrageCount => _lanes.Count;

    protected override void InitBattleUI()
    {
        _lanes = new BarrageLanes(m_barrageViewRect);
        // There are no gifts here.
        if (Transform.Find("GiftBarrageView") is { } banners) banners.GameObject.SetActive(false);
    }

    // The map's interface does not update this panel.
    protected override void OnFrame() => UpdateUI(Clock.Delta);

    public override void UpdateUI(float time) => _lanes.Move(time);

    public void InsertBarrage(List<dragon_city_text> danmakuList)
    {
        if (BarrageInputPanel.IsHideBarrage()) return;
        foreach (var vote in danmakuList)
        {
            var (key, sprite) = vote.m_is_up ? ("Fblc_zan", "Atlas79/79_oth_zanyes") : ("Fblc_cai", "Atlas79/79_oth_caiyes");
            // The id is padded to two digits: an up vote with text id 3 reads the entry
            // Fblc_zan03.
            var text = $"[{vote.m_server_name}]{vote.m_player_name}：{Text($"{key}{vote.m_text_id:D2}")}";
            // Null if the lanes gave no node; the vote is then dropped and the loop goes on.
            if (_lanes.SetBarrageBaseInfo(BarrageLanes.BarrageType.Icon, text, BarrageLanes.AnyColor())?.m_rect is not { } node)
                continue;
            // A vote has no portrait, so the icon is hidden and the sprite for up or down goes on
            // the other image.
            node.At("Icon").Show(false);
            SpriteLoader.SetSprite(node.At<Image>("kuang"), sprite);
        }
    }

    public void ClearAllBarrage() => _lanes.Clear();
}
