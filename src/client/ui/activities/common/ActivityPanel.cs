using Common;

namespace Mirad;

/// <summary>What the panels of particular activities have in common: fixed texts, boxes that swing open, reward cells.</summary>
public abstract class ActivityPanel : BattleUIScene
{
    protected static GameSceneManager Scene => GameSceneManager.Instance;
    protected static BattleUIManager Manager => BattleUIManager.Instance;
    protected static LuaScriptManager Scripts => LuaScriptManager.GetInstance();

    protected static string Format(string? key, params object?[] values) => StringUtils.SafeFormat(LuaCallCS.String0(key), values);

    /// <summary>A number of the global setup; 0 when it has none of this name.</summary>
    protected static int Setting(string key) => LuaCallCS.GetGlobalSetupParam(key);

    /// <summary>Floats the text of a key over the screen.</summary>
    protected static void Tell(string key, params object?[] values) => LuaConfigManager.Instance.ShowPopupText(Format(key, values));

    /// <summary>Writes the texts of keys into labels that never change.</summary>
    /// <param name="under">What all their paths begin with.</param>
    protected void Captions(string under, params ReadOnlySpan<(string Path, string Key)> captions)
    {
        foreach (var (path, key) in captions) Label(under + path, Text(key));
    }

    protected void Label(string path, string text)
    {
        if (GetChildComponent<Text>(path) is { } label) label.Value = text;
        else Log.Error($"The template of \"{Name}\" lacks the text {path}.");
    }

    protected void OpenBox(ClipPlayer box, Action? opened = null, string clip = PanelShow)
    {
        box.Show(true);
        PlayAnimation(box, clip, false, opened);
    }

    /// <summary>Does nothing to a box that is closed or still moving.</summary>
    protected void CloseBox(ClipPlayer box, Action? closed = null, string clip = PanelShow)
    {
        if (!box.IsShown()) return;
        PlayAnimation(box, clip, true, () =>
        {
            // Something more important has opened the box again meanwhile.
            if (box[clip] is { Speed: > 0 }) return;
            box.Stop();
            box.Show(false);
            closed?.Invoke();
        });
    }

    /// <summary>Shows the first pose of a clip without playing it.</summary>
    protected static void PoseAtStart(ClipPlayer player, string clip)
    {
        if (!player.Play(clip)) return;
        player.Sample();
        player.Stop();
    }

    /// <summary>Adds a cell for each reward that the item table knows.</summary>
    private protected void AddRewards(RowList cells, IEnumerable<UIItem> rewards, bool locked = false)
    {
        foreach (var reward in rewards)
        {
            if (ItemData.Get(reward.m_id) is { } item) FillItem(cells.Add().GameObject, reward.m_count, item, locked);
        }
    }

    /// <summary>Draws a part of the panel over the panel's effects.</summary>
    protected void RaiseOverEffects(Component part) => LuaCallCS.SetUIAsCanvas(part.GameObject, chainId + 2);
}
