/*
 * Holds five lists of asset paths, which Read fills from one binary stream.
 */
using Common;

namespace Mirad;

/// <summary>The paths of the assets to preload.</summary>
public sealed class ProloadAssetsStructure
{
    public readonly List<string> m_createCharacterVfxs = [];
    public readonly List<string> m_createCharacterSounds = [];
    public readonly List<string> m_commonGameVfxs = [];
    public readonly List<string> m_commonSounds = [];
    public readonly List<string> m_proloadVfxs = [];

    internal void Read(BinaryReader reader)
    {
        // The stream stores the lists back to back, each as a count and its strings, so this order
        // is the format. An empty path is skipped but still uses up one of the count.
        foreach (var list in (List<string>[])[m_createCharacterVfxs, m_createCharacterSounds, m_commonGameVfxs, m_commonSounds, m_proloadVfxs])
            for (var count = BinarySerializer.Read_Count(reader); count > 0; count--)
                if (BinarySerializer.Read_String(reader) is { Length: > 0 } path) list.Add(path);
    }
}
