/*
 * Keeps an editable curve in two lists: the scripts on the child objects, and plain copies of
 * their positions and tensions. UpdateCurves fills the copies from the scripts and chooses the
 * interpolator for the mode. GetNode and GetPositionInternal read only the copies, so a moved,
 * added or removed object has no effect on them until UpdateCurves runs. InitData builds the whole
 * curve from a CurvesData.
 */
using System.Globalization;

namespace Curves3D;

/// <summary>A curve whose nodes are child objects, which can be moved to edit it.</summary>
public sealed class Curves : Behaviour
{
    public List<CurvesNodeScript> curvesNodesArray = [];
    public InterpolationMode interpolationMode;
    public bool perNodeTension;
    public float tension = HermiteInterpolator.DefaultTension;
    public bool autoClose;
    public Curve speedScale = CurvesData.EvenSpeed();

    private readonly List<CurveNode> curvesNodesInternal = [];
    private CurvesInterpolator curvesInterpolator = new HermiteInterpolator();

    public bool IsBezier => interpolationMode == InterpolationMode.Bezier;

    /// <summary>A Bezier curve is always shown open.</summary>
    public bool AutoClose => autoClose && !IsBezier;
    public bool HasNodes => curvesNodesInternal.Count > 0;
    /// <summary>
    /// A closed curve counts its first node again as its end, so 4 nodes give 5.
    /// </summary>
    public int ControlNodeCount => curvesNodesInternal.Count + (AutoClose ? 1 : 0);
    public int NodesPerSegment => IsBezier ? 3 : 1;
    /// <summary>
    /// The first node of the last segment: 2 for 4 nodes on an open Hermite curve, 3 for 7 nodes on
    /// a Bezier curve. It is negative when there are too few nodes for a segment.
    /// </summary>
    public int MaxNodeIndex => ControlNodeCount - 1 - NodesPerSegment;
    public CurvesNodeScript[] CurveNodes => [.. curvesNodesArray];

    public static int GetRelevantNodeCount(int count) => count;

    public static bool EnoughNodes(int count) => count > 1;

    protected override void OnEnabled() => UpdateCurves();

    /// <summary>Updates the nodes from the current positions of their objects, and renumbers them.</summary>
    public void UpdateCurves()
    {
        // An unknown mode keeps the previous interpolator.
        curvesInterpolator = CurvesInterpolator.For(interpolationMode) ?? curvesInterpolator;
        // With fewer than two entries the earlier copies stay. On an empty curve the first AddNode
        // therefore leaves HasNodes false, and the second copies both nodes.
        if (!EnoughNodes(curvesNodesArray.Count)) return;
        curvesNodesArray.RemoveAll(node => node == null);
        curvesNodesInternal.Clear();
        foreach (var node in curvesNodesArray)
        {
            // The count before adding is the new index, so the names run from 0 without gaps after
            // a removal.
            node.GameObject.Name = NameOfNode(curvesNodesInternal.Count);
            curvesNodesInternal.Add(new(node));
        }
    }

    public void InitData(CurvesData data)
    {
        (interpolationMode, perNodeTension, tension, autoClose) = (data.interpolationMode, data.perNodeTension, data.tension, data.autoClose);
        speedScale = data.speedScale;
        // This overload only creates the objects, so UpdateCurves must follow to fill the copies.
        AddNode(data.curvesNodesInternal);
        UpdateCurves();
    }

    /// <summary>Replaces the nodes, and creates an object for each new one. The old objects are kept.</summary>
    public void AddNode(List<CurveNode> nodes)
    {
        curvesNodesArray.Clear();
        foreach (var node in nodes) Append(node);
    }

    /// <summary>Adds a node at the origin.</summary>
    public GameObject AddNode()
    {
        var made = Append(new(Vector3.Zero, 1));
        UpdateCurves();
        return made;
    }

    /// <summary>
    /// Removes only the list entry. The child object remains, and so does the copy until the next
    /// UpdateCurves.
    /// </summary>
    public void RemoveNode(int index) => curvesNodesArray.RemoveAt(index);

    /// <summary>
    /// On a closed curve with 4 nodes, node 3 with offset 1 is node 0; on an open one it is node 3
    /// again. Throws if there are no copies.
    /// </summary>
    public CurveNode GetNode(int idxNode, int idxOffset) =>
        curvesNodesInternal[CurvesInterpolator.GetNodeIndex(AutoClose, curvesNodesInternal.Count, idxNode, idxOffset)];

    /// <summary>
    /// The 0 asks for the point itself and not for a derivative.
    /// </summary>
    public Vector3 GetPositionInternal(SegmentParameter at) =>
        curvesInterpolator.InterpolateVector(at.normalizedParam, at.normalizedIndex, AutoClose, curvesNodesInternal, 0, perNodeTension, tension);

    private GameObject Append(CurveNode node)
    {
        var made = new GameObject(NameOfNode(curvesNodesArray.Count));
        made.Transform.SetParent(Transform, keepWorld: false);
        var script = made.Add<CurvesNodeScript>();
        (script.Position, script.tension) = (node.Position, node.tension);
        curvesNodesArray.Add(script);
        return made;
    }

    private static string NameOfNode(int index) => index.ToString(CultureInfo.InvariantCulture);
}
