/*
 * Both entry points let AssetBundleHandler write the output file, then pass its bool to Answer,
 * which turns it into a status code and a size.
 */
namespace Mirad;

/// <summary>Decompresses bundles into the data folder. Returns 0 if the file was written completely. Thread-safe.</summary>
public static class NativeMethodsManager
{
    private const int Written = 0, Failed = 1;

    public static int AB_Decompress(string inputFilePath, string outputFilePath, out long outFileSize) =>
        Answer(AssetBundleHandler.DecompressBundle(inputFilePath, outputFilePath), outputFilePath, out outFileSize);

    /// <summary>
    /// Only the first dataLength bytes are read; a length beyond the array throws instead of
    /// returning 1.
    /// </summary>
    public static int AB_DecompressByte(byte[] data, int dataLength, string outputFilePath, out long outFileSize) =>
        Answer(AssetBundleHandler.DecompressBundle(new MemoryStream(data, 0, dataLength), outputFilePath), outputFilePath, out outFileSize);

    private static int Answer(bool isWritten, string file, out long size)
    {
        // Measured on disk after decompression; a failure gives 0 without looking for the file.
        size = isWritten ? new FileInfo(file).Length : 0;
        return isWritten ? Written : Failed;
    }
}
