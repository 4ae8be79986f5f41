namespace Mirad;

/// <summary>How a mesh layer's texture is animated: scrolling, playing the cells of a sheet, showing one cell, or scrolling one.</summary>
public enum TextureAnimType { TAT_NONE = 0, TAT_UVANIM = 1, TAT_SHEET = 2, TAT_CUSTOM_SHEET = 3, TAT_UVANIM_AND_SHEET = 4 }
