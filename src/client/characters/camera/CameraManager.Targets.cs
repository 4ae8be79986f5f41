/*
 * Points the camera control at a character or a plain transform and gives it the view that the
 * map's data asks for. Each way of choosing a target ends in the overload for transforms, which
 * forgets the followed character; the overload for characters then notes it again. From then on
 * Update has FollowNewBody compare that note with the character's present body. Without a camera
 * control nothing here moves the camera.
 */
using VeRazov;

namespace Mirad;

/// <summary>The target that the camera follows, and the view of it on each map.</summary>
public sealed partial class CameraManager
{
    /// <summary>
    /// Zero while the camera follows a plain transform. A followed character's code is copied here
    /// so that FollowNewBody notices when the object has got another code.
    /// </summary>
    private ulong m_cameraTarget;
    private Character? _followed;
    /// <summary>
    /// The body itself, not its p_m_origin child; with the child, the comparison in FollowNewBody
    /// would find a new body every time.
    /// </summary>
    private Transform? _followedBody;

    /// <summary>The code of the character that the camera follows.</summary>
    public ulong GetCameraTarget() => m_cameraTarget;

    public Transform? GetCameraTargetTransfrom() => m_cameraControl == null ? null : m_cameraControl.FollowTarget;

    public void SetFollowDefaultTarget(bool immediate) => SetCameraTarget(GameSceneManager.Instance.localPlayer, immediate);

    public void ResetCameraTarget()
    {
        SetFollowDefaultTarget(true);
        if (m_cameraControl != null) m_cameraControl.SetFollowDistanceScale(1);
    }

    /// <param name="immediate">Moves the camera now instead of in the next frame.</param>
    public void SetCameraTarget(Character? target, bool immediate)
    {
        if (target == null) return;
        // This call clears _followed and m_cameraTarget, so the character must be noted after it.
        SetCameraTarget(BodyOf(target), target.cameraOffY, immediate);
        (_followed, m_cameraTarget) = (target, target.code);
    }

    private static Transform? BodyOf(Character target)
    {
        // A mount whose skin is still missing doesn't count: the rider's own transform serves
        // until FollowNewBody finds the skin.
        var mount = target.MountState > 0 ? target.MountSkin : null;
        return mount != null ? mount : target.transform;
    }

    // Clothes, shapes, mounts and levels of detail bring another body, and the old one goes to its pool.
    private void FollowNewBody()
    {
        if (_followed is not { } target) return;
        // With another code the object no longer stands for the character that was chosen, so the
        // camera returns to the local player.
        if (target.code != m_cameraTarget) ResetCameraTarget();
        else if (BodyOf(target) is { } body && body != _followedBody) Follow(body);
    }

    /// <summary>
    /// Needs m_cameraControl: SetCameraTarget checks it itself, and Update checks it before
    /// FollowNewBody.
    /// </summary>
    private void Follow(Transform body)
    {
        _followedBody = body;
        var middle = body.Find("p_m_origin");
        m_cameraControl!.SetFollowTarget(middle != null ? middle : body);
    }

    public void SetCameraTarget(Transform? target, float height, bool immediate)
    {
        if (m_cameraControl == null || target == null) return;
        (_followed, m_cameraTarget) = (null, 0);
        Follow(target);
        m_cameraControl.SkipFirstSmooth = true;
        m_cameraControl.SetTargetOffsetY(m_cameraControl.GetTargetOffsetY() + height);
        m_cameraControl.SetMotion_Off(CAMERA_MOTION.ANIMATION_CURVE);
        m_cameraControl.SetMotion_Off(CAMERA_MOTION.ANIMATION_FOLLOW);
        m_cameraControl.SetMotion_On(CAMERA_MOTION.SIMPLE_FOLLOW);
        if (immediate) m_cameraControl.ImpletmentUpdate(Clock.Delta);
        if (!ClientProxy.UseSkillEditor && GameSceneManager.Instance.localPlayer is { } player
            && player.gameObject.OrNull()?.ActiveInHierarchy == true)
            player.actionCmdController?.ResetAction();
    }

    /// <summary>Applies the map's view, with the changes for dragons, mounts and wings.</summary>
    public void SetCameraControl(CameraControlModifyType type, float seconds)
    {
        var scene = GameSceneManager.Instance;
        if (m_cameraControl == null || scene.mapsettingData is not { } map || scene.localPlayer is not { } player)
            return;
        if (BackmapNewData.Get(map.MapAi) is not { } more) return;

        var (pitch, distance, height) = ((float)map.CameraPitch, map.CameraDistance, map.CameraTargetOffy);
        // A case whose condition fails, such as OnMount without mount data, leaves the map's plain
        // view. With a map distance of 10, 2 more from the map's mount value and 1 from the mount
        // itself, the camera ends up 13 away.
        switch (type)
        {
            case CameraControlModifyType.OnDragon when player.TransformID != 0 && TransformModelData.Get((int)player.TransformID) is { } dragon:
                Add(more.CameraPitch_Dragon + dragon.CameraPitch, more.CameraDistance_Dragon + dragon.CameraDistance,
                    more.CameraYoff_Dragon + dragon.CameraYoff);
                break;
            case CameraControlModifyType.OnMount when player.MountBaseData is { } mount:
                Add(more.CameraPitch_Mount + mount.CameraPitch, more.CameraDistance_Mount + mount.CameraDistance,
                    more.CameraYoff_Mount + mount.CameraYoff);
                break;
            case CameraControlModifyType.EquipWing when player.IsFly:
                Add(more.CameraPitch_Wing, more.CameraDistance_Wing, more.CameraYoff_Wing);
                break;
        }
        m_cameraControl.Clear();
        m_cameraControl.SetTargetOffsetY(height);
        m_cameraControl.SetCameraInterpolateInfo(distance, pitch, map.CameraYaw, seconds);

        void Add(float morePitch, float moreDistance, float moreHeight)
        {
            pitch += morePitch;
            distance += moreDistance;
            height += moreHeight;
        }
    }

    public void SetSmoothEndCallBack(Action? ended)
    {
        if (m_cameraControl != null) m_cameraControl.SetSmoothEndCallBack(ended);
    }
}
