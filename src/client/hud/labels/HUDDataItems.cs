/*
 * Keeps one borrowed label over the node of each dropped item. AddHUDItem writes the name once,
 * and Refrash only moves the labels after their nodes. Labels go back to the warehouse through
 * Remove, whether an item is taken away, its node has died or everything is released.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>The names of dropped things.</summary>
public sealed class HUDDataItems
{
    private const float mOffset = 1, Size = 0.7f;

    private readonly List<(Transform Node, HUDObject Label)> _labels = [];

    public void AddHUDItem(Transform node, int item, int count, int fateLevel)
    {
        // An item without a data row or a node that already has a label is turned away before
        // anything is borrowed.
        if (ItemData.Get(item) is not { } row || _labels.Exists(label => label.Node == node)) return;
        if (HUDLabels.Borrow(eHUDHostType.Item) is not { } label) return;
        _labels.Add((node, label));
        var name = TextManager.Instance.GetStringByName(row.Name);
        HUDStringColor.GetDropItemFatelevelColor(fateLevel, out var top, out var bottom);
        // A count of 3 gives the name followed by x3; a count of 1 gives the bare name.
        label.SetStringWithGradientColorAndScale(count > 1 ? $"{name}x{count}" : name, top, bottom, eHUDElementType.Name, Size);
    }

    // By reference: the item under the label may be destroyed already.
    public void RemoveHUDItem(Transform? node) => Remove(label => ReferenceEquals(label.Node, node));

    public void Refrash()
    {
        // Has to come first, because the loop below reads the position of each node that is left.
        Remove(label => label.Node == null);
        foreach (var (node, label) in _labels) label.SetLocation(HUDTool.ComputeHeadLocationEnt(node, 0, mOffset));
    }

    public void Release() => Remove(_ => true);

    private void Remove(Predicate<(Transform Node, HUDObject Label)> which)
    {
        // Runs backwards, so RemoveAt only shifts entries that have been looked at already.
        for (var i = _labels.Count - 1; i >= 0; i--)
        {
            if (!which(_labels[i])) continue;
            HUDWarehouse.Instance.RepayHUDObject(_labels[i].Label);
            _labels.RemoveAt(i);
        }
    }
}
