/*
 * Lists the damage record of each character in a row and keeps the rows current while the box is
 * shown. ShowDamage builds the rows from BattleManager and files them by character code in
 * m_damageCache, where UpdateDamage finds them again without a rebuild. UpdateUI counts m_sortTime
 * down, which decides whether a hit refreshes one row or all of them with their order.
 * InitBattleUI must run first, since it creates the RowList.
 */
namespace Mirad;

/// <summary>The damage of all characters in the current fight, sorted in descending order.</summary>
public sealed class BattleDamagePanel : ActivityPanel
{
    private const string Clip = "BattleDamage", Sheet = "Panel/DamagePanel/";
    private const int MaxNameLength = 5;
    private const float SortInterval = 1;

    private static readonly Color m_normalColor = new Color32(255, 236, 191, 255), m_remoteName = new Color32(255, 239, 191, 255);

    [Child("Open", Optional = true)] private readonly Button? _open = null;
    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child("Panel/BG")] private readonly GameObject m_bgClose = null!;
    [Child(Sheet + "Close")] private readonly Button m_close = null!;
    [Child(Sheet + "Mask/ScrollRect/Grid")] private readonly Transform m_group = null!;
    [Child(Sheet + "Mask/ScrollRect/Item")] private readonly Transform m_item = null!;

    private readonly Dictionary<ulong, DamageRow> m_damageCache = [];
    private RowList _rows = null!;
    private float m_sortTime;

    protected override void InitBattleUI()
    {
        Captions(Sheet + "Title/", ("Name", "AutoExport1982"), ("Total", "totalHurt"), ("Boss", "BranchAuto2799"), ("BeAttack", "BranchAuto2800"),
            ("Cure", "BranchAuto2801"));
        _open.OrNull()?.Clicked.Add(Manager.ShowBattleDamage);
        // The client only records damage in fights that it simulates itself.
        _open.OrNull()?.GameObject.SetActive(Scene.isLocalMode);
        m_close.Clicked.Add(CloseDamage);
        CanvasEventListener.Get(m_bgClose).onDown = _ =>
        {
            if (UIManager.Instance.CheckCanClick()) CloseDamage();
        };
        _rows = new RowList(m_item, m_group);
        m_animation.Show(false);
    }

    public void ShowDamage()
    {
        if (IsOpen(m_animation, Clip)) return;
        _rows.Clear();
        // The cached rows belong to the list just cleared, so both are emptied together.
        m_damageCache.Clear();
        foreach (var record in BattleManager.Instance.GetDamageList()) AddRow(record);
        _rows.FitAndRewind();
        OpenBox(m_animation, clip: Clip);
    }

    /// <summary>Called for every hit, so the rows are only updated and sorted once a second.</summary>
    public void UpdateDamage(ulong code)
    {
        if (!m_animation.IsShown()) return;
        // While the timer runs, only the row of the character given is refreshed and the order
        // stays; a code without a row is ignored.
        if (m_sortTime > 0)
        {
            m_damageCache.GetValueOrDefault(code)?.Show(BattleManager.Instance.GetDamageInfo(code));
            return;
        }
        m_sortTime = SortInterval;
        foreach (var record in BattleManager.Instance.GetDamageList())
        {
            // Characters who joined after ShowDamage have no row and are skipped until the box is
            // opened anew.
            if (!m_damageCache.TryGetValue(record.m_code, out var row)) continue;
            row.Show(record);
            // Moving each row to the end, in the order of GetDamageList, leaves the rows in that
            // order.
            row.Row.SetAsLastSibling();
        }
    }

    public void CloseDamage() => CloseBox(m_animation, clip: Clip);

    public override bool OnESCKeyDown() => CloseByKey(m_animation, CloseDamage);

    /// <summary>
    /// Stops at 0: from 1, frames of 0.4 give 0.6, 0.2 and 0, and the next hit sorts again.
    /// </summary>
    public override void UpdateUI(float time) => m_sortTime = Math.Max(m_sortTime - time, 0);

    private void AddRow(DamageSaveInfo record)
    {
        var row = m_damageCache[record.m_code] = new DamageRow(_rows.Add(), m_normalColor);
        // Names of six letters or more are cut: ABCDEFG becomes ABCDE...
        var name = row.Row.Write("Name", record.m_name.Length <= MaxNameLength ? record.m_name : record.m_name[..MaxNameLength] + "...");
        if (!record.m_isSelf) name.Color = m_remoteName;
        row.Show(record);
    }
}
