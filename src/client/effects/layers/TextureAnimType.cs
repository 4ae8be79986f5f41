namespace Mirad;

/// <summary>How the picture of a mesh layer moves: it scrolls, it runs through the cells of a sheet, it shows one cell, or it scrolls one.</summary>
public enum TextureAnimType { TAT_NONE = 0, TAT_UVANIM = 1, TAT_SHEET = 2, TAT_CUSTOM_SHEET = 3, TAT_UVANIM_AND_SHEET = 4 }
