namespace Mirad;

/// <summary>The camera of a panel that shows the player with a dragon. It has a pose for the player alone, and one for both.</summary>
public sealed class DragonCameraMove : Behaviour
{
    private const int DefaultMilliseconds = 800;

    public Vector3 mBeforePos = new(32.39001f, 1.589996f, 0.7000122f), mAfterPos = new(33.44f, 2.2f, 1.7f);
    public Quaternion mBeforeR = Quaternion.Euler(-10.543f, 0, 0), mAfterR = Quaternion.Euler(-5, 0, 0.35f);
    /// <summary>Start moving from one pose to the other. Only set by the panel's template.</summary>
    public bool begin;
    public bool bPlayReverse;

    private float mTransTime = DefaultMilliseconds / 1000f, goneTime;
    private Transform? mCameraTrans;

    // Not only at the first frame: scripts choose a pose as soon as they have opened the panel.
    protected override void OnCreated()
    {
        if (LuaCallCS.GetGlobalSetupTextParam2("Godrotate") is [[var x, var y, var z, ..], not null, ..])
            mBeforeR = Quaternion.Euler(new Vector3(x, y, z) / 1000);
        mTransTime = LuaCallCS.GetGlobalSetupParam("Godshexiang", DefaultMilliseconds) / 1000f;
        if (Get<Camera>() is not { } camera) return;
        mCameraTrans = camera.Transform;
        // Keeps the horizontal field of view on narrow screens.
        camera.FieldOfView *= Math.Max(1, 2 - UIManager.Instance.GetCanvasScaleFactor());
    }

    public void SetOriginTrans()
    {
        begin = false;
        Pose(0);
    }

    public void SetAfterTans()
    {
        begin = false;
        Pose(1);
    }

    public void StartTrans(bool dragonActive)
    {
        if (mCameraTrans != null && mCameraTrans.Rotation != (dragonActive ? mAfterR : mBeforeR))
            Pose(dragonActive ? 1 : 0);
    }

    protected override void OnFrame()
    {
        if (!begin) return;
        goneTime += Clock.Delta;
        var done = goneTime < mTransTime ? goneTime / mTransTime : 1;
        Pose(bPlayReverse ? 1 - done : done);
        if (goneTime >= mTransTime) (begin, goneTime) = (false, 0);
    }

    private void Pose(float after)
    {
        if (mCameraTrans == null) return;
        mCameraTrans.LocalPosition = Vector3.Lerp(mBeforePos, mAfterPos, after);
        mCameraTrans.Rotation = Quaternion.Lerp(mBeforeR, mAfterR, after);
    }
}
