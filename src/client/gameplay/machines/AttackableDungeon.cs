/*
 * Takes a destructible machine from birth to removal. Dead hides the model and Break loads the
 * active effect, whose arrival leads to HanleActiveEffect. That collects the materials of the
 * fragments in m_renderMaterials, and as long as the list has entries, Update runs the dissolve
 * and finally asks the scene to remove the machine. With nothing to dissolve, removal is requested
 * at once.
 */
using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>A destructible machine. Its fragments are an effect, which dissolves before the machine is removed.</summary>
public abstract class AttackableDungeon : Dungeon
{
    private const int PieceDepth = 4;

    private readonly List<Material> m_renderMaterials = [];
    private float m_dissolveTime, m_dissolveDelayTime;
    private Color m_dissolveEdgeColor = Color.White;
    private Texture2D? _noise;

    public override int GetCharacterType() => (int)CharacterType.AttackDungeon;

    public override bool SetupStateAutomat()
    {
        AddStates(new SA_SpecialIdle(), new SA_SpecialDead(), new SA_BeAttacked());
        return true;
    }

    protected override void InitDungeon(EntityInitInfo info)
    {
        AddBlocker();
        // No callback is passed here, so a machine that is created spent shows its effect without
        // being dissolved or removed.
        if (m_state == Spent) LoadActiveEffect();
        if (m_state == Armed) LoadIdleEffect();
    }

    public override void Dead()
    {
        SetRender(false, -1);
        Break();
    }

    /// <summary>
    /// Leaves the model visible, unlike Dead; HanleActiveEffect hides it once the effect has
    /// arrived or proved missing.
    /// </summary>
    protected void Break()
    {
        // A birth effect may end after the destruction, and EndBirth would then still set the
        // machine up.
        BirthEndAction = null;
        SetFlag(ECharacterFlag.DeadFinish, true);
        OnDead();
    }

    protected virtual void OnDead()
    {
        PlayActiveSound();
        LoadActiveEffect(HanleActiveEffect);
    }

    private void HanleActiveEffect(VFXffect? effect)
    {
        // Uninitialize has already run for a machine that is gone, so nothing would release a
        // texture loaded below.
        if (IsGone) return;
        SetRender(false, -1);
        var pieces = EquipUtils.GetSkinMeshRenders(effect?.transform, PieceDepth);
        // The check for a positive time also protects the division in Dissolve.
        if (pieces.Length > 0 && dungeonData.DissolveTime > 0 && CharacterShaderData.Get(dungeonData.DissolveShader) is { } look)
            BeginDissolve(pieces, look);
        if (m_renderMaterials.Count == 0) Scene.PostRemove(code);
    }

    private void BeginDissolve(SkinnedRenderer[] pieces, CharacterShaderData look)
    {
        (m_dissolveTime, m_dissolveDelayTime) = (0, dungeonData.DissolveBegin);
        // A colour that can't be parsed leaves the previous one, white at first.
        m_dissolveEdgeColor = KivoUtils.ParseColor(look.Color) ?? m_dissolveEdgeColor;
        _noise = TextureLoader.SyncloadTexture(look.Tex);
        foreach (var piece in pieces)
        {
            if (piece.Material is not { } material) continue;
            material.EnableKeyword(MaterialManager.DissolveKeyWords);
            material.Set(MaterialManager.ShaderPropId_DissolveEdgeColor, m_dissolveEdgeColor);
            material.Set(MaterialManager.ShaderPropId_DissolvePercent, 1);
            material.Set(MaterialManager.ShaderPropId_DissolveEdgeWidth, look.Power);
            material.Set(MaterialManager.ShaderPropId_DissolveEdgeColorIntensity, look.Intensity);
            material.Set(MaterialManager.ShaderPropId_DissolveNoiseTex, _noise);
            m_renderMaterials.Add(material);
        }
    }

    public override void Update(float dt)
    {
        base.Update(dt);
        if (m_renderMaterials.Count > 0) Dissolve(dt);
    }

    private void Dissolve(float dt)
    {
        // The frame that uses up the delay doesn't dissolve yet: with 0.05 left and a dt of 0.1,
        // the dissolve starts on the next frame, from 0.
        if (m_dissolveDelayTime > 0)
        {
            m_dissolveDelayTime -= dt;
            return;
        }
        m_dissolveTime += dt;
        // Falls from 1 to 0: with a DissolveTime of 2, it is 0.75 after 0.5 seconds. It can
        // overshoot below 0, so the shader gets a clamped value.
        var left = 1 - m_dissolveTime / dungeonData.DissolveTime;
        foreach (var material in m_renderMaterials)
            if (material != null) material.Set(MaterialManager.ShaderPropId_DissolvePercent, Math.Max(left, 0));
        if (left <= 0) Scene.PostRemove(code);
    }

    public override void Uninitialize()
    {
        m_renderMaterials.Clear();
        if (_noise != null) TextureLoader.UnloadTexture(_noise);
        _noise = null;
        base.Uninitialize();
    }
}
