using System.Globalization;

namespace Mirad;

/// <summary>Parsers for the text formats of the skill action table: lists of names, animations and sounds.</summary>
internal static class SkillTexts
{
    private static readonly char[] s_nameBreaks = [',', ';', '|'], s_pieceBreaks = ['|', '{', '}'];

    /// <summary>Keeps empty entries, so that the indices match those of other lists.</summary>
    public static List<string> Names(string? text) =>
        string.IsNullOrEmpty(text) ? SkillManager.DefaultEmptyListString : [.. text.Split(s_nameBreaks)];

    /// <summary>Entries such as "attack_1,1,0.5": the clip, whether it loops, and its duration in seconds.</summary>
    public static void Animations(string? text, SkillProtoClient proto)
    {
        if (string.IsNullOrEmpty(text)) return;
        (proto.m_animations, proto.m_animationLoop, proto.m_animationLoopTime) = ([], [], []);
        foreach (var entry in text.Split('|'))
        {
            var parts = entry.Split(',', StringSplitOptions.RemoveEmptyEntries);
            proto.m_animations.Add(parts.Length > 0 ? parts[0] : "");
            proto.m_animationLoop.Add(parts.Length > 1 && int.Parse(parts[1], CultureInfo.InvariantCulture) == 1);
            proto.m_animationLoopTime.Add(parts.Length > 2 ? float.Parse(parts[2], CultureInfo.InvariantCulture) : 0);
        }
    }

    /// <summary>Entries such as "Sounds/sword|200|1": path, delay and speed. Parsing stops at an invalid entry.</summary>
    public static List<SFXCfg> Sounds(string? text)
    {
        if (string.IsNullOrEmpty(text)) return SkillManager.DefaultEmptyListSFXCfg;
        var sounds = new List<SFXCfg>();
        foreach (var entry in text.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            if (entry.Split('|') is not [var path, var delay, var speed]) continue;
            if (!Whole(delay, out var milliseconds) || !float.TryParse(speed, NumberStyles.Float, CultureInfo.InvariantCulture, out var pace))
                break;
            sounds.Add(new SFXCfg(0, path, milliseconds, pace));
        }
        return sounds;
    }

    /// <summary>Entries such as "{1,Sounds/wood}": the material that was hit, and its sound.</summary>
    public static List<SFXCfg> SoundsByIndex(string? text)
    {
        if (string.IsNullOrEmpty(text) || text == "0") return SkillManager.DefaultEmptyListSFXCfg;
        var sounds = new List<SFXCfg>();
        foreach (var piece in text.Split(s_pieceBreaks, StringSplitOptions.RemoveEmptyEntries))
            if (piece.Split(',') is [var index, var path] && Whole(index, out var number))
                sounds.Add(new SFXCfg(number, path));
        return sounds;
    }

    public static SFXCfg Sound(string? text) =>
        text?.Split('|') is [var path, _, _] ? new SFXCfg(0, path) : SkillManager.DefaultEmptySFXCfg;

    /// <summary>Entries such as "{Sounds/laugh,30}": a voice line and its chance in percent.</summary>
    public static MoodSFXCfg Moods(string? text)
    {
        if (string.IsNullOrEmpty(text)) return SkillManager.DefaultEmptyMoodSFXCfg;
        var moods = new MoodSFXCfg([], []);
        foreach (var piece in text.Split(s_pieceBreaks, StringSplitOptions.RemoveEmptyEntries))
        {
            if (piece.Split(',') is not [var path, var chance] || !Whole(chance, out var percent)) continue;
            moods.Sound.Add(path);
            moods.Radom.Add(percent);
        }
        return moods;
    }

    private static bool Whole(string text, out int number) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out number);
}
