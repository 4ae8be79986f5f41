/*
 * Simulates waves in small textures and passes them to the material that draws the picture. Set
 * chooses the duration and the callbacks, and Enable starts the effect. OnUpdate then counts down
 * the time and lets drops fall, while OnFixUpdate computes the steps of the waves. The textures
 * are rented by Init, which Prepare calls, so drops and steps do nothing before the first drawn
 * frame. When the time is up, OnUpdate disables the effect, and OnDisable returns the textures and
 * calls the end callback.
 */
using Mirad;

namespace VisualEffect.PostProcessing;

/// <summary>
/// The picture ripples as if drops fell on water. The water consists of three small height textures: the last two steps of the waves, and
/// the one that the next step writes.
/// </summary>
public sealed class RippleComponent : PostProcessingComponentRenderTexture<RippleModel>
{
    private const int TargetTextureSize = 64;
    private const float TargetTexelSize = 1f / TargetTextureSize, FadeInTime = 0.5f, FadeOutTime = 1;

    // The step used while the game is paused, so that the ripples continue.
    private const float StepOfAPause = 0.015f;
    private const string DropTexture = "Textures/png/rippleDrop";

    private static readonly int s_from = Shader.PropertyId("_RippleFrom"), s_to = Shader.PropertyId("_RippleTo"),
        s_texel = Shader.PropertyId("_RippleTexelSize"),
        s_attenuate = Shader.PropertyId("_RippleAttenuate"), s_power = Shader.PropertyId("_RipplePower"), s_a = Shader.PropertyId("_RippleA"),
        s_b = Shader.PropertyId("_RippleB"), s_waves = Shader.PropertyId("_RippleWaveTexture"), s_waveSize = Shader.PropertyId("_RippleWaveSize"),
        s_sourceTexel = Shader.PropertyId("_SourceImageTexelSize");

    private RenderTexture[]? renderTextures;
    private Material? rippleMaterial;
    private Texture2D? dropTexture;
    /// <summary>
    /// A wave time below 0 means that the effect is not running; active and Enable rely on this.
    /// </summary>
    private float m_waveTime = -1, m_waveTotalTime = 2, m_curWaveDelay, m_curWaveSizeScale = 1;
    private int m_curDropNum, m_waveIndex;
    private VisualEffectActionPerFrame? callPerTime;
    private VisualEffectAction? callOnEnd;

    private ref RippleModel.Settings Settings => ref model.m_Settings;

    public override bool active => base.active && m_waveTime >= 0;

    /// <param name="seconds">Without the time for fading in and out.</param>
    /// <param name="perTimeCall">Called every frame with the seconds left.</param>
    public void Set(float seconds, VisualEffectActionPerFrame? perTimeCall, VisualEffectAction? endCall)
    {
        m_waveTotalTime = m_waveTime = seconds + FadeInTime + FadeOutTime;
        (m_curWaveSizeScale, m_curWaveDelay, m_curDropNum, callPerTime, callOnEnd) = (0, 0, 0, perTimeCall, endCall);
    }

    public override void Enable(bool enable)
    {
        base.Enable(enable);
        // Without a call to Set, the last duration is used again.
        if (enable && m_waveTime < 0) m_waveTime = m_waveTotalTime;
    }

    public override void OnUpdate(float dt)
    {
        // The smaller of the two fades wins. After Set with 2 seconds the total is 3.5: 0.25
        // seconds later the scale is min(3.25, 0.5) = 0.5, and with 0.4 seconds left it is
        // min(0.4, 6.2) = 0.4.
        var grown = (m_waveTotalTime - m_waveTime) / FadeInTime;
        m_curWaveSizeScale = Math.Clamp(Math.Min(m_waveTime / FadeOutTime, grown), 0, 1);
        m_curWaveDelay -= dt > 0 ? dt : StepOfAPause;
        AddRippleWave();
        callPerTime?.Invoke(m_waveTime);
        // Takes dt itself and not the step of a pause, so drops fall during a pause without using
        // up the duration.
        m_waveTime -= dt;
        if (m_waveTime < 0) Enable(false);
    }

    private bool Init()
    {
        // Comes before the textures are rented, so the other methods can take existing textures as
        // a sign that the material was found too.
        if (GraphicsUtils.Fetch(ref rippleMaterial, "Carvane/PostProcessing/RippleComputer") == null) return false;
        if (renderTextures != null) return true;
        renderTextures = new RenderTexture[3];
        for (var i = 0; i < renderTextures.Length; i++)
        {
            renderTextures[i] = RenderTextureFactory.Get(TargetTextureSize, TargetTextureSize);
            // 0.5 is the height of still water.
            Painter.Clear(renderTextures[i], true, false, new Color(0.5f, 0.5f, 0.5f, 1));
        }
        return true;
    }

    public void AddRippleWave()
    {
        if (renderTextures == null || m_curWaveDelay > 0 || m_curDropNum >= Settings.maxDrop) return;
        // Set before the texture is loaded, so a failed load is tried again after the delay and
        // not in the next frame. It does not count as a drop either.
        m_curWaveDelay = Dice.Range(Settings.dropTimeRange.x, Settings.dropTimeRange.y);
        if (dropTexture == null)
            dropTexture = TextureLoader.SyncloadTexture(DropTexture, AssetsUtils.m_extPng, willForceSweep: true);
        if (dropTexture == null) return;
        m_curDropNum++;
        rippleMaterial!.MainTexture = dropTexture;
        rippleMaterial.Set(s_power, Settings.ripplePower * m_curWaveSizeScale);
        var dents = Settings.type == RippleModel.Type.In;
        rippleMaterial.Set(s_a, dents ? 1f : -1f);
        rippleMaterial.Set(s_b, dents ? 0f : 1f);
        // Centres the scaled drop. A texture 40 pixels wide at scale 1.1 becomes 44 wide and
        // starts at (64 - 44) / 2 = 10.
        float width = dropTexture.Width * Settings.dropTextureScale.x, height = dropTexture.Height * Settings.dropTextureScale.y;
        var middle = new Rect((TargetTextureSize - width) / 2, (TargetTextureSize - height) / 2, width, height);
        GraphicsUtils.Blit(renderTextures[m_waveIndex], rippleMaterial, middle, new Rect(0, 0, TargetTextureSize, TargetTextureSize), 0);
    }

    public override void OnFixUpdate()
    {
        if (renderTextures == null) return;
        // m_waveIndex is the newest step, and the index after it the step before. From 0, this
        // reads 0 and 1 and writes 2; the next call reads 2 and 0 and writes 1. The oldest texture
        // is thus overwritten, not one that is being read.
        var (from, to) = (renderTextures[m_waveIndex % 3], renderTextures[(m_waveIndex + 1) % 3]);
        m_waveIndex = (m_waveIndex + 2) % 3;
        from.Filter = to.Filter = TextureFilter.Point;
        rippleMaterial!.Set(s_from, from);
        rippleMaterial.Set(s_to, to);
        rippleMaterial.Set(s_texel, TargetTexelSize);
        rippleMaterial.Set(s_attenuate, Settings.rippleAttenuate);
        GraphicsUtils.Blit(renderTextures[m_waveIndex], rippleMaterial, 1);
    }

    public override void Prepare(RenderTexture source, Material uberMaterial, Camera camera)
    {
        if (!Init()) return;
        var waves = renderTextures![(m_waveIndex + 2) % 3];
        // Smooth for stretching over the picture; OnFixUpdate sets the textures it reads back to
        // exact texels.
        waves.Filter = TextureFilter.Bilinear;
        uberMaterial.EnableKeyword(MaterialManager.RippleKeyWords);
        uberMaterial.Set(s_waves, waves);
        uberMaterial.Set(s_texel, TargetTexelSize);
        uberMaterial.Set(s_waveSize, new Vector4(Settings.rippleSize.x, Settings.rippleSize.y, 0, 0) * m_curWaveSizeScale);
        uberMaterial.Set(s_sourceTexel, source.TexelSize);
    }

    public override void OnDisable()
    {
        foreach (var texture in renderTextures ?? []) RenderTextureFactory.Release(texture);
        (renderTextures, callPerTime) = (null, null);
        // Comes last, so a listener that calls Set again keeps its new callbacks.
        CallOnce(ref callOnEnd);
    }
}
