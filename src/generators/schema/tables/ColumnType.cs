namespace Mirad.Schemas;

/// <summary>The encoding of a column's values. The numbers are those in the header of table files.</summary>
public enum ColumnType : short
{
    Flag = 1, I8 = 2, I16 = 3, I32 = 4, U32 = 5, F32 = 6, U64 = 7,
    Ascii = 8, Utf8 = 9,
    I8List = 10, I16List = 11, I32List = 12, F32List = 13, AsciiList = 14,
    I8Lists = 15, I16Lists = 16, I32Lists = 17, F32Lists = 18,
    U32List = 19, U32Lists = 20, U64List = 21, U64Lists = 22,
    TextLists = 23, Utf8List = 24,
}
