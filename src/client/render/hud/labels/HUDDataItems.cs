/*
 * Shows a borrowed label over dropped items, held in two parallel lists that AddHUDItem and
 * RemoveAt change together. Refrash moves the labels to their nodes, and Release returns them to
 * the warehouse.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>The names of dropped things.</summary>
public sealed class HUDDataItems
{
    private const float mOffset = 1, Size = 0.7f;
    private const string STRFORMATA = "{0}x{1}";

    // Each label belongs to the item with the same index.
    private readonly List<HUDObject> mItemHUDlist = [];
    private readonly List<Transform> mTransformList = [];

    public void AddHUDItem(Transform node, int item, int count, int fateLevel)
    {
        // Checked before borrowing, because a label borrowed for an unknown item or a known node
        // would have no entry to return it.
        if (ItemData.Get(item) is not { } row || mTransformList.Contains(node)) return;
        if (HUDWarehouse.Instance.BorrowLabel(eHUDHostType.Item) is not { } label) return;
        mItemHUDlist.Add(label);
        mTransformList.Add(node);
        var name = TextManager.Instance.GetStringByName(row.Name);
        HUDStringColor.GetDropItemFatelevelColor(fateLevel, out var top, out var bottom);
        // A count of 3 turns "Gem" into "Gemx3"; a count of 1 shows the bare name.
        label.SetStringWithGradientColorAndScale(count > 1 ? string.Format(STRFORMATA, name, count) : name, top, bottom, eHUDElementType.Name, Size);
    }

    public void RemoveHUDItem(Transform? node)
    {
        // Compares references, since the object under the label may already be destroyed.
        var at = mTransformList.FindIndex(known => ReferenceEquals(known, node));
        if (at >= 0) RemoveAt(at);
    }

    public void Refrash()
    {
        // Runs backwards, since RemoveAt shifts the entries behind the removed one.
        for (var i = mTransformList.Count - 1; i >= 0; i--)
        {
            // A node that has gone without a call of RemoveHUDItem gives its label back here.
            if (mTransformList[i] == null) RemoveAt(i);
            else mItemHUDlist[i].SetLocation(HUDTool.ComputeHeadLocationEnt(mTransformList[i], 0, mOffset));
        }
    }

    public void Release()
    {
        while (mItemHUDlist.Count > 0) RemoveAt(mItemHUDlist.Count - 1);
    }

    private void RemoveAt(int at)
    {
        HUDWarehouse.Instance.RepayHUDObject(mItemHUDlist[at]);
        mItemHUDlist.RemoveAt(at);
        mTransformList.RemoveAt(at);
    }
}
