using System.Text;

namespace Mirad.Engine;

/// <summary>The raw content of a file.</summary>
public sealed class TextAsset(byte[] bytes) : EngineObject
{
    private string? _text;

    public byte[] Bytes => bytes;

    /// <summary>The content as UTF-8, without a byte-order mark.</summary>
    public string Text => _text ??= Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');
}
