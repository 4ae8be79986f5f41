/*
 * Appends one extra material to a mesh renderer's list and moves its dissolve value from 1 down to
 * 0. AddOneRenderMaterial comes first: it borrows a copy from MaterialManager, remembers the
 * renderer's own list and resets the clock. Once StartDissolve is true, UpdateDissolveDeal
 * advances the value by the elapsed time. DestoryAddMaterail restores the list and gives back the
 * copy and the noise texture.
 */
using Common;

namespace Mirad;

/// <summary>Shows a glow over a model in a panel, and can dissolve it.</summary>
public sealed class CubeMaterialDeal
{
    private const int DefaultGlowRow = 103, DefaultDissolveRow = 104, DefaultMilliseconds = 1000;

    private readonly CharacterShaderData? surfaceData = CharacterShaderData.Get(LuaCallCS.GetGlobalSetupParam("EquipColorShader", DefaultGlowRow));
    private readonly CharacterShaderData? dissolveData =
        CharacterShaderData.Get(LuaCallCS.GetGlobalSetupParam("EquipDissolveShader", DefaultDissolveRow));
    /// <summary>
    /// The setup value is in milliseconds: 1000 becomes 1 second, the unit of mGoneTime.
    /// </summary>
    private readonly float mDissolveTime = LuaCallCS.GetGlobalSetupParam("EquipDissolveTime", DefaultMilliseconds) / 1000f;
    private Material?[] mOriMaterial = [];
    private Material? mAddMaterail;
    private MeshRenderer? mMeshRender;
    private Texture? _noise;
    private bool bStartDissolve;
    private float mGoneTime;

    /// <summary>Setting this to false keeps the current state of the dissolve.</summary>
    public bool StartDissolve { set => bStartDissolve = value; }

    public void AddOneRenderMaterial(GameObject model, string materailName)
    {
        // Takes off an earlier glow first, or a list that still holds it would be saved below as
        // the original one.
        DestoryAddMaterail();
        mMeshRender = model.Get<MeshRenderer>();
        if (mMeshRender == null || (mAddMaterail = MaterialManager.Instance.Load(materailName)) == null) return;
        (mOriMaterial, mGoneTime, bStartDissolve) = (mMeshRender.SharedMaterials, 0, false);
        mMeshRender.SharedMaterials = [.. mOriMaterial, mAddMaterail];
        SetSurfaceAndDissoveMaterialData();
    }

    public void DestoryAddMaterail()
    {
        // The renderer must let go of the copy before Free, because MateiralRefSet destroys it at
        // once.
        if (mAddMaterail != null) SetDefalutMaterial();
        MaterialManager.Instance.Free(ref mAddMaterail);
        if (_noise != null) TextureLoader.UnloadTexture(_noise);
        _noise = null;
    }

    public void SetDefalutMaterial()
    {
        if (mOriMaterial.Length > 0 && mMeshRender != null) mMeshRender.SharedMaterials = mOriMaterial;
    }

    public void SetSurfaceAndDissoveMaterialData()
    {
        // When either setup row is missing, nothing is set and the copy keeps the values of its
        // asset.
        if (mAddMaterail.OrNull() is not { } glow || surfaceData == null || dissolveData == null) return;
        glow.Set(MaterialManager.ShaderPropId_Color, new Color(1, 1, 1, surfaceData.MixColorAlpha / 255f));
        glow.Set(MaterialManager.ShaderPropId_RimColor, KivoUtils.ParseColor(surfaceData.Color) ?? Color.White);
        glow.Set(MaterialManager.ShaderPropId_RimPower, surfaceData.Power);
        glow.Set(MaterialManager.ShaderPropId_RimIntensity, surfaceData.Intensity);
        if (_noise == null && dissolveData.Tex is { Length: > 0 } path) _noise = TextureLoader.SyncloadTexture(path);
        if (_noise != null) glow.Set(MaterialManager.ShaderPropId_DissolveNoiseTex, _noise);
        glow.Set(MaterialManager.ShaderPropId_DissolveEdgeColor, KivoUtils.ParseColor(dissolveData.Color) ?? Color.White);
        glow.Set(MaterialManager.ShaderPropId_DissolveEdgeColorIntensity, dissolveData.Intensity);
        glow.Set(MaterialManager.ShaderPropId_DissolveEdgeWidth, dissolveData.Power);
        glow.Set(MaterialManager.ShaderPropId_DissolvePercent, 1f);
    }

    public void UpdateDissolveDeal(float dt)
    {
        if (!bStartDissolve || mAddMaterail == null) return;
        mGoneTime += dt;
        // The last step clears the flag and writes exactly 0, so overshooting can't give a
        // negative value: with 1 second, 0.25 gives 0.75 and 1.1 gives 0. A duration of 0 ends
        // here too, without a division.
        bStartDissolve = mGoneTime < mDissolveTime;
        mAddMaterail.Set(MaterialManager.ShaderPropId_DissolvePercent, bStartDissolve ? 1 - mGoneTime / mDissolveTime : 0);
    }
}
