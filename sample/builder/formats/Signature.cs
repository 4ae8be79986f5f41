using System.Security.Cryptography;
using System.Text;

namespace Mirad.Sample;

/// <summary>Proves to the game who has made an update. Over plain HTTP it takes no script without.</summary>
internal static class Signature
{
    public const string Ending = ".sig";

    /// <param name="name">Under which the content server offers the bytes. It is signed too, so that none passes for another.</param>
    public static byte[] Of(string name, byte[] bytes, string key)
    {
        using var signer = Open(key);
        return signer.SignData([.. Encoding.UTF8.GetBytes(name + '\n'), .. bytes], HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence);
    }

    public static IEnumerable<KeyValuePair<string, byte[]>> OfScripts(IEnumerable<KeyValuePair<string, byte[]>> files, string key) =>
        [.. files.Where(file => file.Key.StartsWith("Scripts/"))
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
            throw new SourceException("--key", 0, "the file holds no key of an elliptic curve in PEM, or one with a password.");
        }
    }
}
