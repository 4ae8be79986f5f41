/*
 * Ties one bubble on the screen to its owner in the world. The manager calls Initialize, assigns
 * owner, code and time, writes the text and sets the head position; Update then follows the owner
 * until the time is over. Free empties the bubble and moves it off the screen but keeps its object
 * for the next speaker, with code 0 marking it as available. UnInitialize destroys the object.
 */
using Common;

namespace Mirad;

public sealed partial class PopDialogManager
{
    /// <summary>A speech bubble. While unused, it is off the screen.</summary>
    public sealed class EntryPopText
    {
        public RectTransform? transform;
        public Image? textBg;
        public Text? value;
        public ulong code;
        public GameObject? owner;

        /// <summary>Seconds left.</summary>
        public float time;

        /// <summary>The offset of the bubble from the owner's feet.</summary>
        public Vector3 headPosition;

        public bool isFree => code == 0;

        public void Initialize()
        {
            code = 0;
            Create();
        }

        public void Create()
        {
            var bubble = SinglePanelManger.Instance.popDialogPanel.OrNull()?.CreatePopText();
            // Without the panel, transform stays null, by which AddBubble recognises the failure
            // and discards the entry.
            if (bubble == null) return;
            transform = (RectTransform)bubble.Transform;
            textBg = transform.At<Image>("TextBg");
            value = transform.At<Text>("Value");
            Free();
        }

        /// <summary>True when its time is over.</summary>
        public bool Update(float dt)
        {
            time -= dt;
            if (time < 0) Free();
            else UpdatePopTextPosition();
            return isFree;
        }

        /// <summary>Moves the bubble to its owner, and hides it while the owner isn't visible.</summary>
        public void UpdatePopTextPosition()
        {
            if (owner == null)
            {
                // The owner is gone: the next Update takes the time below zero and frees the
                // bubble.
                time = 0;
                return;
            }
            var (ui, camera) = (UIManager.Instance, CameraManager.Instance.mainCamera);
            // Without a camera the bubble stays where it is, but its time runs on.
            if (camera == null || transform == null || ui.GetCameraUI(UIManager.LayerUI_1) is not { } uiCamera) return;
            var seen = camera.WorldToViewport(owner.Transform.Position + headPosition);
            // Viewport coordinates run from 0 to 1 across the screen. The depth check is needed as
            // well, because a point behind the camera can also project into that range.
            if (seen.x is < 0 or > 1 || seen.y is < 0 or > 1 || seen.z <= camera.Near)
            {
                transform.AnchoredPosition3D = ImpossiblePosition;
                return;
            }
            var place = KivoUtils.UIFixedPostion(uiCamera.ViewportToScreen(seen));
            transform.AnchoredPosition3D = ui.IsFullScreen ? new(place.x * ui.ScreenAdjustor, place.y * ui.ScreenAdjustor, place.z) : place;
        }

        public void Free()
        {
            (code, owner, time) = (0, null, 0);
            if (value == null) return;
            value.Value = "";
            transform!.AnchoredPosition3D = ImpossiblePosition;
            textBg!.GameObject.SetActive(false);
        }

        public void UnInitialize()
        {
            if (transform == null) return;
            transform.SetParent(null);
            KivoUtils.DestroyObject(transform.GameObject);
            transform = null;
        }

        /// <summary>Sets the text, resizes the bubble and returns the number of lines.</summary>
        internal int Write(string content, Color color)
        {
            (value!.Value, value.Color) = (content, color);
            textBg!.GameObject.SetActive(true);
            // The width stays fixed and only the height follows the text, so the content must be
            // assigned before PreferredHeight is read.
            var size = new Vector2(value.RectTransform.SizeDelta.x, value.PreferredHeight);
            value.RectTransform.SizeDelta = size;
            textBg.RectTransform.SizeDelta = size + new Vector2(DefaultContentWidth, DefaultContentHeight);
            // A text 450 wide in a field 200 wide gives 2.25, rounded up to 3 lines; an empty one
            // counts as 1. The manager raises the bubble by half a line for each.
            return Math.Max(1, (int)MathF.Ceiling(value.PreferredWidth / size.x));
        }
    }
}
