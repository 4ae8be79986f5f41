namespace Mirad;

/// <summary>The byte order of numbers.</summary>
public enum EndianType { BigEndian, LittleEndian }
