namespace Mirad;

/// <summary>Whether a number comes with its high byte first, or with its low one.</summary>
public enum EndianType { BigEndian, LittleEndian }
