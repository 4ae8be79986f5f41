namespace Mirad;

/// <summary>Texts and voices.</summary>
public static partial class LuaCallCS
{
    /// <summary>The text of a key, empty for an unknown one.</summary>
    public static string String0(string key) => string.IsNullOrEmpty(key) ? "" : TextManager.Instance.GetStringByName(key);

    /// <summary>Lets a career say one of its lines.</summary>
    public static void PlayUISoundByCareer(int key)
    {
        if (CharacterSwitchData.Get(key) is not { } row) return;
        var lines = (row.UiShowSound ?? "").Split('|');
        SFXManager.Instance.StopSoundByPrefixName("rt_");
        SFXManager.Instance.Play2DSound(lines[Dice.Range(0, lines.Length)]);
    }
}
