/*
 * Starts a character's entrance on gaining focus, from its transform shape or else from its model:
 * a clip, an effect and, for a model, possibly invincibility, a spoken line and a flash. The state
 * then leaves through StateEnd, which waits for IsPlayEnd only if a clip was really started.
 * SA_OnFocusLost undoes the temporary settings and tells BirthEndAction, whether the entrance
 * ended or was cut off by Dead or HardControl.
 */
using Common;
using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Plays a character's entrance until the clip has ended.</summary>
public sealed class SA_Birth : CharacterAutomatState
{
    private uint m_vfxID;
    // Without a birth clip the state must not wait for the end of whichever clip is playing.
    private bool _playsClip;

    public SA_Birth() => RegisterTransitions([
        (SA_Condition.Dead, EntityState.Dead), (SA_Condition.StateEnd, EntityState.Idle), (SA_Condition.HardControl, EntityState.HardControl)]);

    public override uint stateID() => (uint)EntityState.Begin;

    public override bool IsCanTransition(int condition) =>
        m_owner != null && (condition != SA_Condition.StateEnd || !_playsClip || m_owner.IsPlayEnd());

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        _playsClip = false;
        if (m_owner.animation == null) return;
        // Keeps the clip running while the character is out of view, since StateEnd waits for its
        // end; SA_OnFocusLost sets OnlyWhenSeen.
        m_owner.SetAnimationCullingType(CullingType.AlwaysAnimate);
        if (m_owner.TransformID != 0) AppearTransformed();
        else if (ModelData.Get(m_owner.ModelId) is { } model) Appear(model);
    }

    private void AppearTransformed()
    {
        if (TransformModelData.Get((int)m_owner.TransformID) is not { } shape) return;
        PlayOnce(shape.BornAction);
        var affordable = Root.SupportFeatureHighPerformance || ClientProxy.UseSkillEditor;
        if (affordable && !m_owner.HasFlag(ECharacterFlag.UsePerformanceCheck) && ModelData.Get(shape.Model) is { } model)
            StartEffect(model.bornEffect);
    }

    private void Appear(ModelData model)
    {
        if (Root.SupportFeatureHighPerformance) StartEffect(model.bornEffect);
        // A value of "born|1" gives the clip born and the number 1, which turns invincibility on.
        // The number is no duration: the flag stays until SA_OnFocusLost.
        var (clip, invincible) = Split(model.bornAnimation);
        if (clip.Length > 0)
        {
            PlayOnce(clip);
            if (invincible > 0) m_owner.SetFlag(ECharacterFlag.Invincible, true);
        }
        if (m_owner.IsMonsterBoss() && !string.IsNullOrEmpty(model.bornSpeak))
            SFXManager.Instance.Play2DSound(model.bornSpeak, false, 0, true, ESoundType.EST_MP3);
        if (model.born_flash != null) m_owner.Blink(model.born_flash, 0);
    }

    private void PlayOnce(string? clip) => _playsClip = !string.IsNullOrEmpty(clip) && m_owner.PlayAnimation(clip, WrapMode.Once, false);

    // The text may be followed by a number.
    private static (string Text, int Number) Split(string? text)
    {
        // Null or empty text gives an empty string and 0, and a missing or unreadable number
        // counts as 0.
        var parts = (text ?? "").Split('|');
        return (parts[0], parts.Length > 1 && int.TryParse(parts[1], out var number) ? number : 0);
    }

    private void StartEffect(string? effect)
    {
        var (path, delay) = Split(effect);
        if (path.Length == 0) return;
        // The data is in milliseconds, but only whole seconds are waited.
        var born = m_owner.code;
        // Integer division: 2500 waits 2 seconds, 999 waits 0.
        if (delay > 0) KivoUtils.WaitDo(Start, delay / 1000);
        else Start();

        void Start()
        {
            // The owner may carry another code after the wait; the effect was not meant for that
            // one and is dropped.
            if (m_owner.code == born) m_vfxID = m_owner.PlayVFX(path, true, null);
        }
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        // A running Invincible buff uses the same flag, so it is cleared only without one.
        if (!m_owner.GetBuffWithType((int)EBuffEffectType.Invincible))
            m_owner.SetFlag(ECharacterFlag.Invincible, false);
        if (m_vfxID != 0) m_owner.VfxPlayer?.Stop(m_vfxID);
        if (m_owner.animation != null)
            m_owner.TryEnableSimpleShadow(m_owner.HasFlag(ECharacterFlag.Render) && !BattleManager.Instance.IsInMonsterBossBirthEffect);
        Listeners.Tell(m_owner.BirthEndAction);
        m_owner.SetAnimationCullingType(CullingType.OnlyWhenSeen);
    }
}
