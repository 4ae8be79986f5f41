using System.Runtime.CompilerServices;

namespace Mirad;

/// <summary>Widgets whose images are being downloaded. Only the last image set on a widget is shown.</summary>
internal static class PendingPictures
{
    private static readonly ConditionalWeakTable<Graphic, Action> s_pending = [];

    /// <summary>Called when the widget gets another image. It no longer waits for the previous one.</summary>
    public static void Remove(Graphic graphic) => s_pending.Remove(graphic);

    /// <param name="entry">Null if the image can't be downloaded.</param>
    /// <param name="show">Called after the download, unless the widget was destroyed or got another image.</param>
    public static void Add(Graphic graphic, FileClasses? entry, Action show)
    {
        s_pending.AddOrUpdate(graphic, show);
        if (entry is not null) entry.m_downloadCallBack += () =>
        {
            if (graphic != null && s_pending.TryGetValue(graphic, out var last) && last == show) show();
        };
    }
}
