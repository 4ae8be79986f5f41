namespace Mirad.Engine;

/// <summary>Sets alpha, touches and interactivity for everything below its object.</summary>
[Needs(typeof(RectTransform))]
public sealed class CanvasGroup : Behaviour
{
    private float _alpha = 1;
    private bool _blocksHits = true;
    private bool _interactable = true;

    /// <summary>Multiplies the alpha of everything below.</summary>
    public float Alpha
    {
        get => _alpha;
        set
        {
            if (_alpha == value) return;
            _alpha = value;
            Canvas.MarkTreeDirty(Transform);
        }
    }

    /// <summary>When false, touches pass through everything below.</summary>
    public bool BlocksHits
    {
        get => _blocksHits;
        set
        {
            if (_blocksHits == value) return;
            _blocksHits = value;
            Canvas.MarkTreeDirty(Transform);
        }
    }

    /// <summary>When false, controls below don't react.</summary>
    public bool Interactable
    {
        get => _interactable;
        set
        {
            if (_interactable == value) return;
            _interactable = value;
            foreach (var control in GameObject.GetAllInChildren<Selectable>(false)) control.ShowState();
        }
    }

    /// <summary>True if all groups from here upwards allow input.</summary>
    internal static bool AllowsInput(Transform? transform)
    {
        for (; transform != null; transform = transform.Parent)
        {
            var group = transform.GameObject.Get<CanvasGroup>();
            if (group != null && group.Enabled && !group.Interactable) return false;
        }
        return true;
    }

    protected override void OnEnabled() => Canvas.MarkTreeDirty(Transform);

    protected override void OnDisabled() => Canvas.MarkTreeDirty(Transform);
}
