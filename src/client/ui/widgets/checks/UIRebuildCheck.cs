using Common;

namespace Mirad;

/// <summary>Logs the rebuilds of all graphics of a canvas while it is enabled.</summary>
[Needs(typeof(Canvas))]
public sealed class UIRebuildCheck : Behaviour
{
    private GraphicDirtyCheck[] m_graphicRebuildCheck = [];

    protected override void OnEnabled() =>
        m_graphicRebuildCheck = Array.ConvertAll(GetAllInChildren<Graphic>(),
            graphic => KivoUtils.RequireComponent<GraphicDirtyCheck>(graphic.GameObject));

    protected override void OnDisabled()
    {
        foreach (var check in m_graphicRebuildCheck) KivoUtils.DestroyObject(check);
        m_graphicRebuildCheck = [];
    }
}
