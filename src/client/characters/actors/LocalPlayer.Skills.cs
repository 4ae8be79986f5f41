/*
 * Both UseSkill overloads go through Choose, which reads the skill's show type and the running
 * skill, then casts at once, queues the next skill of the combo on the running one, or passes the
 * cast to the pet. The class also works with one film slot, m_cinematic: loading the skill films
 * or an end-of-game film disposes what was there, so the two kinds replace each other.
 * UpdateCinemtic moves that film on, so it has to be called repeatedly while a film plays.
 */
using Common;
using Mirad;
using Mirad.Engine;
using UniCinematic;

namespace VeRazov;

// How a press of a skill button is taken while another skill runs, and the films of the player's own.
public partial class LocalPlayer
{
    public override float UseSkill(uint id, List<ulong>? target, uint serial) => Choose(id, use => base.UseSkill(use, target, serial));

    public override float UseSkill(uint id, Character? target) => Choose(id, use => base.UseSkill(use, target));

    float Choose(uint id, Func<uint, float> use)
    {
        // An unknown skill returns 0, just as a queued or refused one does, so 0 alone doesn't
        // tell a caller which of them happened.
        if (skillComponent?.GetSkillProto(id, 1) is not { } skill) return 0;
        uint next = skillComponent.GetNextSkillID(id);
        var current = m_currentSkill;
        switch (skill.m_showType)
        {
            case SkillShowType.PassiveSkill:
                return use(id);
            // The guard covers both types. With nothing running they fall through to the default
            // case and are cast there.
            case SkillShowType.BaseSkill or SkillShowType.Pursuit when current != null:
                current.SetChangeSkillID(next);
                return 0;
            // Has to stand before the next case, which also takes ActiveSkill. A running skill
            // without a SkillDef counts as not basic, so the press is queued.
            case SkillShowType.ActiveSkill when current != null && current.SkillDef?.m_showType != SkillShowType.BaseSkill:
                current.SetChangeSkillID(next);
                return 0;
            // An ActiveSkill gets here only over a running BaseSkill, which it breaks instead of
            // waiting for.
            case SkillShowType.ActiveSkill or SkillShowType.XPSkill or SkillShowType.ForwardRoll or SkillShowType.FlyForward
                or SkillShowType.MountForward when current != null:
                current.SetWillBreak(true);
                return use(next);
            // The pet gets the pressed ID, not the combo's next one. Without a pet the default
            // case decides.
            case SkillShowType.ReforceSkill when m_pet != null:
                return m_pet.UseSkill(id, (Character?)null);
            default:
                return !IsUseSkilling() && IsCanUseSkill() ? use(next) : 0;
        }
    }

    public override void InitPrivateCinematic(string cinematicName)
    {
        if (skillComponent?.HasCinematicSkill != true) return;
        DisposeCinematic();
        m_cinematic = new PrivateCinematic(this);
        foreach (uint skill in skillComponent.CinematicSkills()) LoadSkillCinematic(skill);
    }

    public void LoadSkillCinematic(uint skill)
    {
        string? film = skillComponent?.GetSkillProto(skill, 1)?.m_cinematic;
        // Does nothing while m_cinematic is null, so InitPrivateCinematic creates the holder
        // before it loads the skills' films.
        if (!string.IsNullOrEmpty(film)) m_cinematic?.LoadCinematic(ResourcesUtils.GetAssetRealPath(film));
    }

    public void TryPlayGameEndCinematic(bool won, CinematicCallFunction? start, CinematicCallFunction? end) =>
        PlayEndFilm(row => won ? row.WinCinematic : BattleManager.Instance.IsEndByDeath ? row.DefeatCinematic : row.TimeOutCinematic, start, end);

    /// <summary>The way back out of the pose at a game's end. Without a film it is over at once.</summary>
    public void TryPlayRevertGameEndCinematic(bool won, CinematicCallFunction? start, CinematicCallFunction? end)
    {
        // False means that no film was started, so end is called here and whatever waits for it
        // can go on.
        if (!PlayEndFilm(row => won ? row.WinRevertCinematic
                : BattleManager.Instance.IsEndByDeath ? row.DefeatRevertCinematic : row.TimeOutRevertCinematic, start, end))
            end?.Invoke();
    }

    bool PlayEndFilm(Func<CharacterSwitchData, string?> clips, CinematicCallFunction? start, CinematicCallFunction? end)
    {
        // Returns before the current film is touched when the character has no row or no clip
        // names.
        if (CharacterSwitchData.Get((int)dataId) is not { } row || clips(row) is not { Length: > 0 } names) return false;
        FaceCamera();
        var choice = names.Split('|');
        DisposeCinematic();
        m_cinematic = new PrivateCinematic(this);
        if (!m_cinematic.LoadCinematic(ResourcesUtils.GetAssetRealPath($"Cinematics/{dataId}_cinematic.byte"))) return false;
        SetFlag(ECharacterFlag.UseHighQualityModel, true);
        // The names are parted by '|', so "a|b" offers two clips, of which one is drawn; a text
        // without '|' offers just itself.
        return PlayCinematic(choice[Dice.Range(0, choice.Length)], start, end, true);
    }

    /// <summary>True while the player's film runs.</summary>
    public bool UpdateCinemtic()
    {
        // The end is checked after the update, so the call that finishes the film already returns
        // false.
        if (m_cinematic == null) return false;
        m_cinematic.UpdateCinematic();
        return !m_cinematic.IsCinematicEnd();
    }
}
