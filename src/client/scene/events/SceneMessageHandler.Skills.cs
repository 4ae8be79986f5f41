/*
 * Reads a list of skills sorted by career out of a message, gives the local player those of its
 * own career, and passes each one on to the skill slots and the guide panels. The trigger that
 * sent the message decides, through GuideOf, which step of the tutorial follows.
 */
using System.Globalization;

namespace Mirad;

// The skills that the player gets on the guide map.
internal sealed partial class SceneMessageHandler
{
    private const uint DragonSkill = 100022;
    private const int DragonGuide = 1008;

    /// <param name="text">For each career: an at sign, then its skills. Careers are separated by commas, skills by vertical bars.</param>
    private void AddSkills(string text, ulong sender)
    {
        if (scene.localPlayer is not { skillComponent: { } skills } player) return;
        foreach (var part in text.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            // For a player whose dataId is 1, "0@7|8,1@9" adds only skill 9. A part without an at
            // sign is skipped before its career is parsed.
            if (part.Split('@') is not [var career, var list, ..] || int.Parse(career, CultureInfo.InvariantCulture) != player.dataId)
                continue;
            foreach (var id in list.Split('|', StringSplitOptions.RemoveEmptyEntries))
            {
                var skill = uint.Parse(id, CultureInfo.InvariantCulture);
                var kind = skills.AddSkill(skill, 1)?.m_showType;
                // The kind is null when AddSkill returns nothing; then no slot is set, but the
                // steps below still run.
                if (kind == SkillShowType.XPSkill) skills.InitSkillIndex(skill, SkillIndex.XP);
                if (kind == SkillShowType.ActiveSkill) skills.InitSkillIndex(skill, SkillIndex.Active1);
                player.InitPrivateCinematic("");
                Panels.UpdateGuideSkill(skill);
                if (skill == DragonSkill && player.TransformID != 0) CSGuideManager.Instance.ShowGuide(DragonGuide);
                if (GuideOf(sender) is { } guide) CSGuideManager.Instance.ShowGuide(guide);
            }
        }
    }

    private static int? GuideOf(ulong trigger) => trigger switch
    {
        7004 => 1002,
        7005 => 1004,
        7006 => 1006,
        7007 => 1005,
        _ => null,
    };
}
