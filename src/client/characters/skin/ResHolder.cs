using Mirad.Engine;

namespace ZuzOzidi;

/// <summary>A higher level shows less.</summary>
public enum ModelLODLevel { None = -1, Default = 0, Placeholder = 1, Hide = 2 }

/// <summary>The level of detail of an entity's effects.</summary>
public enum VFXLODLevel { Default = 0, ShowIfYouCan = 1, Hide = 2 }

/// <summary>A loaded model, and what it was loaded for.</summary>
public struct ResHolder
{
    public GameObject? go;
    public string prefabPath;
    public ModelLODLevel lod;
    /// <summary>The level of detail from the player's settings.</summary>
    public ModelLODLevel userLod;
    /// <summary>The real model is still on its way.</summary>
    public bool async;

    public readonly bool IsNull() => go == null;

    public readonly Transform? transform => go == null ? null : go.Transform;

    public static implicit operator GameObject?(ResHolder holder) => holder.go;

    public static implicit operator Transform?(ResHolder holder) => holder.transform;

    public static implicit operator bool(ResHolder holder) => !holder.IsNull();

    public static ModelLODLevel GetLower(ModelLODLevel a, ModelLODLevel b) => a > b ? a : b;
}
