/*
 * Keeps a list of at most six buff icons, each tied to one buff instance on one character. Adding
 * an icon copies the template and fills it at once. From then on each update looks the buff up
 * again on its character, so no time is counted here. An icon goes when that lookup finds nothing
 * or when its id is deleted.
 */
using VeRazov;

namespace Mirad;

// Buff icons with the time left.
public partial class BattleUIScene
{
    private const int MaxBuffs = 6;

    private readonly List<BuffObject> m_buffList = [];

    /// <summary>The time in its largest unit only.</summary>
    public static string ConvertBuffTime(int buffTime) => buffTime switch
    {
        < Minute => $"{buffTime}s",
        < Hour => $"{buffTime / Minute}m",
        _ => $"{buffTime / Hour}h",
    };

    /// <param name="buffItem">The template: an image with the texts "Text" and "Layout".</param>
    public void AddBuffItem(ulong instanceID, ulong targetID, int buffID, BuffBaseData data, GameObject buffItem, Transform buffGrid)
    {
        // With six icons shown, a further buff is ignored and replaces none.
        if (m_buffList.Count >= MaxBuffs || GameSceneManager.Instance.FindEntity(targetID) is not Character target || target.IsDead())
            return;
        var icon = AddCopy(buffItem, buffGrid);
        icon.Name = $"{buffID}";
        SpriteLoader.SetSprite(icon.Get<Image>(), "UI/Atlas/Sprites/BuffTextures/" + data.BUFF_ICON);
        var shown = new BuffObject(instanceID, buffID, targetID, icon.Transform.At<Text>("Text"), icon.Transform.At<Text>("Layout"), icon);
        m_buffList.Add(shown);
        ShowLayers(shown);
        // Must follow the Add: if the target lacks this buff, the call removes the icon from the
        // list again and destroys it.
        UpdateBuffTime(shown);
    }

    public void UpdateBuffItem(int buffID)
    {
        if (m_buffList.Find(shown => shown.m_id == buffID) is { } found) ShowLayers(found);
    }

    public void DeleteBuffItem(int buffID)
    {
        if (m_buffList.Find(shown => shown.m_id == buffID) is { } found) Remove(found);
    }

    /// <summary>Called by the panel once a second.</summary>
    public void UpdateBuff()
    {
        // Runs backwards because UpdateBuffTime may remove entry i, which would make a forward
        // loop skip the next one.
        for (var i = m_buffList.Count - 1; i >= 0; i--) UpdateBuffTime(m_buffList[i]);
    }

    private void UpdateBuffTime(BuffObject obj)
    {
        if (BuffOf(obj) is { } buff) obj.m_time.Value = ConvertBuffTime((int)buff.m_lifeTime);
        else Remove(obj);
    }

    private void Remove(BuffObject shown)
    {
        m_buffList.Remove(shown);
        DestroyNow(shown.Icon);
    }

    private static void ShowLayers(BuffObject shown)
    {
        if (BuffOf(shown) is { m_layoutNum: > 1 } buff) shown.m_layout.Value = $"x{buff.m_layoutNum}";
    }

    /// <summary>
    /// Null if the target is gone, is no Character or lacks the buff; UpdateBuffTime treats these
    /// alike and removes the icon.
    /// </summary>
    private static BuffInstance? BuffOf(BuffObject shown) =>
        (GameSceneManager.Instance.FindEntity(shown.m_target) as Character)?.GetBuff(shown.m_instanceID);
}
