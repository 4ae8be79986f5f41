namespace ZuzOzidi;

public enum VFXState { Invalid = 0, New = 1, Playing = 2, Stoped = 3, Finished = 4 }

/// <summary>Is notified of the state changes of one effect.</summary>
public interface IVFXStateListener
{
    void VFX_StateChanged(uint id, VFXState now, VFXState before);
    void VFX_OnUnlink(uint id);
    void VFX_OnLink(uint id);
}
