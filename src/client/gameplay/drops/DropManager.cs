using VeRazov;

namespace Mirad;

/// <summary>Finds positions for dropped items, throws the items there, and shows what was picked up.</summary>
public class DropManager : Singleton<DropManager>
{
    private static int m_instanceID;

    /// <summary>An id that no drop of this client has used yet.</summary>
    public static int GetInstanceID() => m_instanceID++;

    /// <summary>At least this many positions, in square rings around a point. The caller returns the list to its pool.</summary>
    /// <param name="dir">Direction in which the thrower faces; normalized.</param>
    /// <param name="dis">From the centre to the sides of the first ring.</param>
    public List<Vector2> GetDropPos(int num, Vector2 pos, Vector2 dir, float dis)
    {
        var places = ListPool<Vector2>.Get();
        do GetDropPos(dis++, pos, dir, places);
        while (places.Count < num);
        for (var i = 0; i < places.Count; i++) places[i] = BeforeWall(pos, places[i]);
        return places;
    }

    // Nobody can fetch what lies inside a wall.
    private static Vector2 BeforeWall(Vector2 from, Vector2 place) =>
        GameSceneManager.Instance.navigator is { } ground && ground.IsBlocked(place.x, place.y, true)
        && ground.Raycast2d(from, place, out var free, true) ? free : place;

    public void GetDropPos(float dis, Vector2 pos, Vector2 dir, List<Vector2> resultList)
    {
        var (ahead, aside) = (dir * dis, new Vector2(-dir.y, dir.x) * dis);
        var corners = ListPool<Vector2>.Get();
        corners.Add(pos - ahead - aside);
        corners.Add(pos + ahead - aside);
        corners.Add(pos + ahead + aside);
        corners.Add(pos - ahead + aside);
        FillDropPos(dis, corners, resultList);
        ListPool<Vector2>.Release(corners);
    }

    /// <summary>Adds the corners, and positions between them as close together as the size of a drop allows.</summary>
    public void FillDropPos(float dis, List<Vector2> list, List<Vector2> resultList)
    {
        var between = dis / GameConfigManager.Instance.m_dropItemSize - 1;
        for (var i = 0; i < list.Count; i++)
        {
            var (corner, next) = (list[i], list[(i + 1) % list.Count]);
            resultList.Add(corner);
            for (var k = 1; k < between + 1; k++) resultList.Add(corner + (next - corner) * (k / (between + 1)));
        }
    }

    /// <summary>Throws items from a character, each to the position with the same index.</summary>
    public void DropItem(ulong code, List<DropObject> objects, List<Vector2> posList) =>
        Throw(objects, posList, (drop, place) => new(code, drop, place));

    /// <summary>Throws items from a point on the ground.</summary>
    public void DropItem(Vector2 pos, List<DropObject> objects, List<Vector2> posList) =>
        Throw(objects, posList, (drop, place) => new(pos, drop, place));

    private static void Throw(List<DropObject> objects, List<Vector2> places, Func<DropObject, Vector2, CharacterUtils.DropItemInitInfo> record)
    {
        var scene = GameSceneManager.Instance;
        for (var i = 0; i < objects.Count; i++)
        {
            var info = record(objects[i], places[i]);
            // Staggered, which looks better than all at once.
            info.m_waitTime = (i + 1) * GameConfigManager.Instance.m_itemDropTimeWait;
            if (scene.FindEntity(info.m_id) is DropItem known) known.SyncDropItem(info);
            else scene.LoadDropItem(info);
        }
        if (scene.IsPvPGuide) BattleManager.Instance.DropItemCount = objects.Count;
    }

    /// <summary>Shows what the player received.</summary>
    /// <param name="quality">Below 1 to use the item's own quality.</param>
    public void ShowItemText(uint itemID, uint num, int quality)
    {
        // The UI always shows the player's gold, so it needs no message.
        if (itemID == VeRazov.DropItem.GoldID || ItemData.Get((int)itemID) is not { } row) return;
        var name = HUDStringColor.GetQualityString(quality < 1 ? row.Character : quality, TextManager.Instance.GetStringByName(row.Name));
        LuaConfigManager.Instance.ShowPopupText(LuaCallCS.String2("ItemDropText", name, num));
    }
}
