/*
 * Shows a model during the layer's time window, with an optional clip, tint and dissolve. Init
 * finds the model, its clip player and its renderers, so it must run first. Active hides the model
 * if the window opens later, Play shows it and updates clip and materials for the current phase,
 * and Deactive stops the clip and neutralises the materials.
 */
using Common;

namespace Mirad;

/// <summary>A layer that shows a model, which may play a clip.</summary>
public sealed class VFXLayerModel : VFXLayerTinted
{
    public const string DefaultAnimationName = "ModelAnim";

    /// <summary>A child named "Model" has priority over this.</summary>
    public GameObject? m_kModel;
    public Clip? m_kModelAnimClip;
    public Curve? m_kAnimSpeedCurve;

    private ClipPlayer? m_kModelAnimation;

    private bool IsTinted => m_bUseDiffuseColorGradient || m_bUseDiffuseColorIntensity;

    public override void Init()
    {
        base.Init();
        if (Transform.Find("Model").OrNull() is { } child) m_kModel = child.GameObject;
        if (m_kModel == null) return;
        m_kModelAnimation = m_kModelAnimClip != null ? m_kModel.Get<ClipPlayer>() : null;
        // Init runs again before each use, so the clip is added only if the player has none under
        // this name.
        if (m_kModelAnimation != null && m_kModelAnimation[DefaultAnimationName] == null)
        {
            m_kModelAnimation.AddClip(m_kModelAnimClip!, DefaultAnimationName);
            (m_kModelAnimation.PlaysAutomatically, m_kModelAnimation.Enabled) = (false, true);
        }
        Renderers ??= Gather(m_kModel);
    }

    public override void Active()
    {
        base.Active();
        KivoUtils.SetActiveSelf(m_kModel, m_fStarTime <= 0);
    }

    public override bool Play(float time, float fPlaySpeed)
    {
        if (!base.Play(time, fPlaySpeed)) return false;
        KivoUtils.SetActiveSelf(m_kModel, true);
        if (m_kModelAnimation != null)
        {
            // A clip that ends before the window does is started again.
            if (!m_kModelAnimation.IsPlaying(DefaultAnimationName)) m_kModelAnimation.Play(DefaultAnimationName);
            m_kModelAnimation[DefaultAnimationName]!.Speed = Sample(m_kAnimSpeedCurve) ?? 1;
        }
        Show(Tint, Intensity);
        return true;
    }

    public override void Deactive()
    {
        base.Deactive();
        m_kModelAnimation.OrNull()?.Stop();
        // The base has already set the phase to 0, so unless a start time is negative this also
        // undoes the dissolve.
        Show(Color.White, 1);
    }

    private void Show(Color tint, float intensity)
    {
        if (Renderers == null || !IsTinted && !m_bUseDissolve) return;
        foreach (var part in Renderers)
        {
            if (part.OrNull()?.Material.OrNull() is not { } material) continue;
            // Paint writes both values, so a layer with only an intensity curve also turns the
            // colour white.
            if (IsTinted) Paint(material, tint, intensity);
            Dissolve(material);
        }
    }
}
