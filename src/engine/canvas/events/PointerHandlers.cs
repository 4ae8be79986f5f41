namespace Mirad.Engine;

/// <summary>Base of the interfaces that a component implements to receive events from the <see cref="EventSystem"/>.</summary>
public interface IUiEventHandler;

public interface IPointerEnter : IUiEventHandler { void OnPointerEnter(PointerEvent e); }

public interface IPointerExit : IUiEventHandler { void OnPointerExit(PointerEvent e); }

public interface IPointerDown : IUiEventHandler { void OnPointerDown(PointerEvent e); }

public interface IPointerUp : IUiEventHandler { void OnPointerUp(PointerEvent e); }

/// <summary>The finger was pressed and released over the same object without a drag.</summary>
public interface IPointerClick : IUiEventHandler { void OnPointerClick(PointerEvent e); }

/// <summary>A finger was pressed on something that can be dragged; it may never move.</summary>
public interface IPotentialDrag : IUiEventHandler { void OnPotentialDrag(PointerEvent e); }

public interface IBeginDrag : IUiEventHandler { void OnBeginDrag(PointerEvent e); }

public interface IDrag : IUiEventHandler
{
    void OnDrag(PointerEvent e);

    /// <summary>Asked when a finger is pressed. If false, the drag goes to the next object around that takes it.</summary>
    bool TakesDrag => true;
}

public interface IEndDrag : IUiEventHandler { void OnEndDrag(PointerEvent e); }

/// <summary>Something was dropped on this object.</summary>
public interface IDrop : IUiEventHandler { void OnDrop(PointerEvent e); }

public interface IScroll : IUiEventHandler { void OnScroll(PointerEvent e); }

public interface ISelect : IUiEventHandler { void OnSelect(); }

public interface IDeselect : IUiEventHandler { void OnDeselect(); }

/// <summary>Called every frame on the selected object.</summary>
public interface IUpdateSelected : IUiEventHandler { void OnUpdateSelected(); }

public interface ISubmit : IUiEventHandler { void OnSubmit(); }
