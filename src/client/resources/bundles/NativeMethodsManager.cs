namespace Mirad;

/// <summary>Decompresses bundles for those who put them into the data folder. The answer is 0 when the file has been written to its end. Any
/// thread.</summary>
public static class NativeMethodsManager
{
    private const int Written = 0, Failed = 1;

    public static int AB_Decompress(string inputFilePath, string outputFilePath, out long outFileSize) =>
        Answer(AssetBundleHandler.DecompressBundle(inputFilePath, outputFilePath), outputFilePath, out outFileSize);

    public static int AB_DecompressByte(byte[] data, int dataLength, string outputFilePath, out long outFileSize) =>
        Answer(AssetBundleHandler.DecompressBundle(new MemoryStream(data, 0, dataLength), outputFilePath), outputFilePath, out outFileSize);

    private static int Answer(bool isWritten, string file, out long size)
    {
        size = isWritten ? new FileInfo(file).Length : 0;
        return isWritten ? Written : Failed;
    }
}
