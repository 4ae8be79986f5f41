/*
 * Borrows item cells from the UI pool, alters them at random and gives them back, to see whether a
 * changed cell comes out of the pool as new. ShowItems gathers cells in _cells, and PutItemsAway
 * must release them before NewCell describes a fresh one for the comparison of traces.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;

namespace Mirad.Tests;

// Item cells, which panels take from a pool, change as they like, and put away.
internal sealed partial class UnluckyMap
{
    private readonly List<GameObject> _cells = [];

    private void ShowItems(Random dice)
    {
        for (var i = dice.Next(1, 4); i > 0; i--)
        {
            var (panel, pools) = (_idlePlay.GameObject, UIManager.Instance);
            var cell = (dice.Next(2) == 0 ? pools.GetItem(panel) : pools.GetItemWithName(panel))!;
            _cells.Add(cell);
            var item = cell.Get<ItemClassPrefab>()!;
            item.SetData((int)(dice.Next(2) == 0 ? Leaf : Coat), dice.Next(2), dice.Next(3), dice.Next(2) == 0);
            item.ShowStar(dice.Next(4));
            if (dice.Next(2) == 0) item.ApplyTips();
            if (dice.Next(2) == 0) item.SetStarSize(2);
            if (dice.Next(2) == 0) item.SetFlagSize(2);
            if (dice.Next(3) == 0) item.Hide();
            var parts = cell.GetAllInChildren<Graphic>(true);
            // A cell needs at least one Graphic: with an empty array dice.Next(0) gives 0, and the
            // index throws.
            var part = parts[dice.Next(parts.Length)];
            part.Color = Color.Red;
            part.GameObject.SetActive(dice.Next(2) == 0);
            part.Transform.LocalScale = Vector3.One * 2;
        }
    }

    private void PutItemsAway()
    {
        foreach (var cell in _cells) UIManager.Instance.ReleaseItem(cell);
        _cells.Clear();
    }

    /// <summary>What the next panel gets.</summary>
    private string NewCell()
    {
        var cell = UIManager.Instance.GetItem(_idlePlay.GameObject)!;
        // ToArray reads the whole cell now; a lazy query would run only in the Join, after the
        // cell has gone back to the pool.
        var look = cell.GetAllInChildren<Transform>(true).Select(static part =>
            $"{part.Name} {part.GameObject.ActiveSelf} {part.LocalScale.x} {part.GameObject.Layer} {part.Get<Graphic>()?.Color} "
            + part.Get<Text>()?.Value + string.Join(' ', part.GetAll<Component>().Select(static component => component.GetType().Name))).ToArray();
        UIManager.Instance.ReleaseItem(cell);
        return string.Join("; ", look);
    }
}
