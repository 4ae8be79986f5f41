/*
 * Parses the line-based text catalogue into entries, and a binary table that links some entries to
 * their variants. Read hands each entry to ReadEntry, which takes a sequence of lines that depends
 * on the kind, so one line too many or too few shifts everything after it. ReadVariants needs the
 * finished entries, because it finds them by file code. Unparsable numbers become 0, while a text
 * that ends inside an entry throws.
 */
using System.Globalization;
using Common;

namespace Mirad;

/// <summary>Reads the asset catalogue and the files that belong to it.</summary>
public static class AssetCatalogue
{
    /// <summary>
    /// Reads the catalogue's text into a dictionary, in the order of the file. A duplicate key is an error; the entries before it are kept.
    /// </summary>
    public static void Read(TextReader text, Dictionary<string, FileClasses> entries)
    {
        // The count is only a hint for the capacity, since the loop runs to the end of the text.
        // The clamp keeps a negative count from throwing and a huge one from asking for more than
        // 1,048,576 slots.
        entries.EnsureCapacity(Math.Clamp(Number(text.ReadLine()), 0, 1 << 20));
        text.ReadLine();
        // One ignored line precedes each kind. A text that ends at either of them ends the loop
        // without an error.
        while (text.ReadLine() is not null && text.ReadLine() is { } kind)
        {
            var entry = ReadEntry(text, kind.Trim());
            if (!entries.TryAdd(entry.Key, entry))
                throw new InvalidDataException($"The catalogue has a duplicate entry \"{entry.Key}\".");
        }
    }

    /// <summary>Reads which assets replace others in a language or an edition.</summary>
    public static void ReadVariants(BinaryReader reader, IReadOnlyCollection<FileClasses> entries)
    {
        var byFileCode = new Dictionary<uint, FileClasses>();
        // If entries share a file code, the first one stands for it.
        foreach (var entry in entries) byFileCode.TryAdd(entry.m_fileCode, entry);
        for (var groups = BinarySerializer.Read_Count(reader); groups > 0; groups--)
        {
            var name = BinarySerializer.Read_String(reader);
            for (var pairs = BinarySerializer.Read_Count(reader); pairs > 0; pairs--)
            {
                // Both codes are read before any test, so that a skipped pair leaves the reader at
                // the next one.
                uint variantCode = reader.ReadUInt32(), baseCode = reader.ReadUInt32();
                if (variantCode != 0 && baseCode != 0
                    && byFileCode.TryGetValue(variantCode, out var variant) && byFileCode.TryGetValue(baseCode, out var original))
                    (original.MultVersionFileClasses ??= [])[name] = variant;
            }
        }
    }

    private static FileClasses ReadEntry(TextReader text, string kind)
    {
        var entry = new FileClasses { m_type = Kind(kind), m_fileCode = Code(Line(text)) };
        entry.m_assetsCode = entry.m_fileCode;
        var dependencies = 0u;
        switch (entry.m_type)
        {
            case ClassesType.DEPENDENCY_TEXTURE:
                entry.m_assetsPath = Line(text);
                break;
            case ClassesType.GLOBAL_DEPENDENCY_ASSETS:
                entry.m_assetsPath = Line(text);
                dependencies = Code(Line(text));
                break;
            default:
                // With folder "a/", code "12" and load name "b", the origin path is "a/b" and the
                // bundle path "a/12.bundle". An empty code leaves the file code as the bundle's
                // code.
                var code = Line(text);
                if (code.Length > 0) entry.m_assetsCode = Code(code);
                var folder = Line(text);
                Line(text);
                entry.m_assetsLoadName = Line(text);
                entry.m_originPath = folder + entry.m_assetsLoadName;
                entry.m_assetsPath = $"{folder}{code}.bundle";
                dependencies = Code(Line(text));
                break;
        }
        if (dependencies > 0) entry.m_dependencyFiles = Dependencies(text, dependencies);
        var isDecompressed = string.Equals(Line(text).Trim(), "True", StringComparison.OrdinalIgnoreCase);
        entry.m_bundleMode = isDecompressed ? BundleLoadMode.Decompressed : BundleLoadMode.Compressed;
        return entry;
    }

    // The count comes from a file, so no array of that size is allocated up front.
    private static uint[]? Dependencies(TextReader text, uint count)
    {
        var codes = new List<uint>();
        for (; count > 0; count--) codes.Add(Code(Line(text)));
        // If all codes are 0 the entry has no dependencies; otherwise zeros stay in the list, so 0
        // and 7 give [0, 7].
        return codes.Exists(code => code != 0) ? [.. codes] : null;
    }

    private static string Line(TextReader text) => text.ReadLine() ?? throw new EndOfStreamException("The catalogue ends inside an entry.");

    private static ClassesType Kind(string text)
    {
        // TryParse also accepts digits, so IsDefined rejects numbers without a member. An unknown
        // kind becomes NONE, and ReadEntry then reads it with the default layout.
        if (Enum.TryParse<ClassesType>(text, out var kind) && Enum.IsDefined(kind)) return kind;
        ULogFile.sharedInstance.LogError($"The catalogue has an entry of the unknown kind \"{text}\".");
        return ClassesType.NONE;
    }

    private static int Number(string? text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static uint Code(string? text) => uint.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var code) ? code : 0;
}
