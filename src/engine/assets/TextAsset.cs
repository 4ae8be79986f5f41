using System.Text;

namespace Mirad.Engine;

/// <summary>A packaged file as it is.</summary>
public sealed class TextAsset(byte[] bytes) : EngineObject
{
    private string? _text;

    public byte[] Bytes => bytes;

    /// <summary>The bytes read as UTF-8, without a byte-order mark.</summary>
    public string Text => _text ??= Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');
}
