namespace Mirad;

/// <summary>Which material a model wears.</summary>
public sealed class CModelMaterialInfo
{
    public ModelData? m_modelData;
    public string m_group = "", m_materialParamsInfo = "";

    /// <summary>The model's own material, unless another one was set.</summary>
    public string materialParamsInfo => m_materialParamsInfo.Length > 0 ? m_materialParamsInfo : m_materialParamsInfo = m_modelData?.Materials ?? "";
}
