using System.Runtime.CompilerServices;

namespace Mirad;

/// <summary>Widgets whose pictures still have to be downloaded. Only the last picture that a widget was given counts.</summary>
internal static class AwaitedPictures
{
    private static readonly ConditionalWeakTable<Graphic, Action> s_awaited = [];

    /// <summary>The widget is given another picture, and no longer waits for the one before.</summary>
    public static void Forget(Graphic graphic) => s_awaited.Remove(graphic);

    /// <param name="entry">Null when nobody can download the picture.</param>
    /// <param name="show">Runs on its arrival, unless the widget is gone or was given another one.</param>
    public static void Await(Graphic graphic, FileClasses? entry, Action show)
    {
        s_awaited.AddOrUpdate(graphic, show);
        if (entry is not null) entry.m_downloadCallBack += () =>
        {
            if (graphic != null && s_awaited.TryGetValue(graphic, out var last) && last == show) show();
        };
    }
}
