/*
 * Decides who casts a requested skill, and runs the local player's own cinematics. Both forms of
 * UseSkill ask Choose, which names the skill to cast or has the pet cast it. Cinematics share one
 * object in _life: InitPrivateCinematic fills it for skills, PlayEndCinematic replaces it for the
 * end of a fight, and UpdateCinemtic advances whichever is there.
 */
using Common;
using Mirad;
using Mirad.Engine;
using UniCinematic;

namespace VeRazov;

// What a skill button does while another skill runs, and the player's own cinematics.
public partial class LocalPlayer
{
    /// <summary>
    /// When the player casts nothing itself, the result is the pet's cool-down, or 0 if the pet
    /// doesn't cast either.
    /// </summary>
    public override float UseSkill(uint id, List<ulong>? target = null, uint serial = 0) =>
        Choose(id, out var byPet) is { } chosen ? base.UseSkill(chosen, target, serial) : byPet;

    public override float UseSkill(uint id, Character? target) => Choose(id, out var byPet) is { } chosen ? base.UseSkill(chosen, target) : byPet;

    /// <summary>The skill that the player casts itself; null for none.</summary>
    /// <param name="byPet">The cool-down of the skill that the pet casts instead.</param>
    private uint? Choose(uint id, out float byPet)
    {
        var choice = ChooseSkill(id, out var next);
        // The pet casts right here, so Choose must run just once per request. ChooseSkill may
        // answer ByPet only while there is a pet.
        byPet = choice == SkillChoice.ByPet ? m_pet!.UseSkill(id, (Character?)null) : 0;
        return choice switch { SkillChoice.AsAsked => id, SkillChoice.Next => next, _ => null };
    }

    protected override bool BreaksIn(SkillShowType type) => base.BreaksIn(type) || type is SkillShowType.FlyForward or SkillShowType.MountForward;

    public override void InitPrivateCinematic(string cinematicName)
    {
        // Without such a skill the present cinematic is kept.
        if (skillComponent?.HasCinematicSkill != true) return;
        DisposeCinematic();
        _life.Cinematic = new PrivateCinematic(this);
        foreach (var skill in skillComponent.CinematicSkills()) LoadSkillCinematic(skill);
    }

    public void LoadSkillCinematic(uint skill)
    {
        var cinematic = skillComponent?.GetSkillProto(skill, 1)?.m_cinematic;
        // Does nothing until a cinematic object exists, so InitPrivateCinematic creates it before
        // loading.
        if (!string.IsNullOrEmpty(cinematic)) _life.Cinematic?.LoadCinematic(ResourcesUtils.GetAssetRealPath(cinematic));
    }

    public void TryPlayGameEndCinematic(bool won, CinematicCallFunction? start, CinematicCallFunction? end) =>
        PlayEndCinematic(row => won ? row.WinCinematic : BattleManager.Instance.IsEndByDeath ? row.DefeatCinematic
            : row.TimeOutCinematic, start, end);

    /// <summary>Returns from the end-of-game pose.</summary>
    public void TryPlayRevertGameEndCinematic(bool won, CinematicCallFunction? start, CinematicCallFunction? end) =>
        PlayEndCinematic(row => won ? row.WinRevertCinematic
            : BattleManager.Instance.IsEndByDeath ? row.DefeatRevertCinematic : row.TimeOutRevertCinematic, start, end);

    // The result of the fight follows the cinematic, so it also has to come without one.
    private void PlayEndCinematic(Func<CharacterSwitchData, string?> clips, CinematicCallFunction? start, CinematicCallFunction? end)
    {
        // A false result has to mean that neither callback was used, since both are called below,
        // start before end.
        if (StartEndCinematic(clips, start, end)) return;
        start?.Invoke();
        end?.Invoke();
    }

    private bool StartEndCinematic(Func<CharacterSwitchData, string?> clips, CinematicCallFunction? start, CinematicCallFunction? end)
    {
        // Checked before the player is stopped or turned, so that a missing clip doesn't disturb
        // it.
        if (CharacterSwitchData.Get(dataId) is not { } row || clips(row) is not { Length: > 0 } names) return false;
        // An automatic walk would begin again.
        ClearMoveTarget();
        if (IsMoveState() || CurrentSkill != null) GameSceneManager.Instance.StopLocalPlayer();
        FaceCamera();
        // The row lists alternatives: "winA|winB" plays one of the two at random. Both have to be
        // in the one file loaded for this dataId.
        var choice = names.Split('|');
        DisposeCinematic();
        _life.Cinematic = new PrivateCinematic(this);
        if (!_life.Cinematic.LoadCinematic(ResourcesUtils.GetAssetRealPath($"Cinematics/{dataId}_cinematic.byte")))
            return false;
        SetFlag(ECharacterFlag.UseHighQualityModel, true);
        return PlayCinematic(choice[Dice.Range(0, choice.Length)], start, end, true);
    }

    /// <summary>True while the player's cinematic runs.</summary>
    public bool UpdateCinemtic()
    {
        if (_life.Cinematic == null) return false;
        // Advances before asking for the end, so the update that finishes the cinematic already
        // returns false.
        _life.Cinematic.UpdateCinematic();
        return !_life.Cinematic.IsCinematicEnd();
    }
}
