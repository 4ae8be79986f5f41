namespace Mirad;

public sealed partial class TextInLineImage
{
    /// <summary>An inline picture: an item's icon or a sprite.</summary>
    private sealed class SpriteTagInfo
    {
        /// <summary>The style for pictures that are centred on the letters; all others are on the baseline.</summary>
        public const int WithLetters = 1;

        public int _Style;

        /// <summary>The first vertex of its reserved space.</summary>
        public int _Offset;

        public RawImage? _Image;
        public Image? _SImage;
        private Vector3 _PosVector3;
        private bool _RefreshPos;

        private Graphic? Picture => _Image != null ? _Image : _SImage;

        public Vector2 GetSizeDelta() => Picture.OrNull()?.RectTransform.SizeDelta ?? Vector2.Zero;

        public void SetPositionBuff(Vector3 position) => (_PosVector3, _RefreshPos) = (position, true);

        public void SetPosition()
        {
            if (_RefreshPos && Picture != null) Picture.RectTransform.AnchoredPosition3D = _PosVector3;
            _RefreshPos = false;
        }
    }
}
