using System.Runtime.CompilerServices;

namespace Mirad;

/// <summary>Widgets whose images are being downloaded. Only the last image set on a widget is shown.</summary>
internal static class AwaitedPictures
{
    private static readonly ConditionalWeakTable<Graphic, Action> s_awaited = [];

    /// <summary>Called when the widget gets another image. It no longer waits for the previous one.</summary>
    public static void Forget(Graphic graphic) => s_awaited.Remove(graphic);

    /// <param name="entry">Null if the image can't be downloaded.</param>
    /// <param name="show">Called after the download, unless the widget was destroyed or got another image.</param>
    public static void Await(Graphic graphic, FileClasses? entry, Action show)
    {
        s_awaited.AddOrUpdate(graphic, show);
        if (entry is not null) entry.m_downloadCallBack += () =>
        {
            if (graphic != null && s_awaited.TryGetValue(graphic, out var last) && last == show) show();
        };
    }
}
