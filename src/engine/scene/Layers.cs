namespace Mirad.Engine;

/// <summary>The names of the 32 layers, set by the game; layer 0 is "Default".</summary>
public static class Layers
{
    private static readonly string[] s_names = ["Default", .. Enumerable.Repeat("", 31)];

    /// <summary>Names the layers from 1 on; replaces all earlier names.</summary>
    public static void Define(params ReadOnlySpan<string> names)
    {
        if (names.Length > 31) throw new ArgumentException($"{names.Length} names for 31 layers.");
        s_names.AsSpan(1).Fill("");
        names.CopyTo(s_names.AsSpan(1));
    }

    /// <summary>Empty if the layer has no name.</summary>
    public static string NameOf(int layer) => (uint)layer < 32 ? s_names[layer] : "";

    /// <summary>-1 for unknown names.</summary>
    public static int IndexOf(string name) => name.Length == 0 ? -1 : Array.IndexOf(s_names, name);

    /// <summary>A bit mask of the named layers; unknown names are ignored.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            if (IndexOf(name) is >= 0 and var layer) mask |= 1 << layer;
        return mask;
    }
}
