using System.Security.Cryptography;
using System.Text;

namespace Mirad.Sample;

/// <summary>Signs updates. The game accepts scripts over plain HTTP only with a valid signature.</summary>
internal static class Signature
{
    public const string Ending = ".sig";

    /// <param name="name">The file's name on the content server. It is signed too, so that files can't be swapped.</param>
    public static byte[] Of(string name, byte[] bytes, string key)
    {
        using var signer = Open(key);
        return signer.SignData([.. Encoding.UTF8.GetBytes(name + '\n'), .. bytes], HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence);
    }

    public static IEnumerable<KeyValuePair<string, byte[]>> OfScripts(IEnumerable<KeyValuePair<string, byte[]>> files, string key) =>
        [.. files.Where(file => file.Key.Split('/').Contains("Scripts", StringComparer.OrdinalIgnoreCase))
            .Select(file => KeyValuePair.Create(file.Key + Ending, Of(file.Key, file.Value, key)))];

    public static byte[] PublicKey(string key)
    {
        using var signer = Open(key);
        return Encoding.ASCII.GetBytes(signer.ExportSubjectPublicKeyInfoPem());
    }

    private static ECDsa Open(string key)
    {
        var signer = ECDsa.Create();
        try
        {
            signer.ImportFromPem(key);
            return signer;
        }
        catch (Exception e) when (e is ArgumentException or CryptographicException)
        {
            throw new SourceException("--key", 0, "the file must contain an elliptic-curve key in PEM format, without a password.");
        }
    }
}
