using System.Security.Cryptography;
using System.Text;
using Common;

namespace Tamsik.Update.Flow;

/// <summary>
/// Proves that code comes from the makers of the game, whatever way it took. The signature of "a" is the file "a.sig": ECDSA with SHA-256 over
/// the file's name, a line break and its bytes. The name is signed so that one good script cannot be passed off as another.
/// </summary>
public static class CodeSignature
{
    public const string Extension = ".sig";

    // Only ever read from the package, where no update reaches it.
    private const string KeyFile = "CodeKey.pem";

    /// <summary>Whether this package can tell what its makers have signed.</summary>
    public static bool HasKey => FileUtils.Exist(KeyPath);

    private static string KeyPath => $"{PathUtils.ASSETSBUNDLE_PATH}/{KeyFile}";

    /// <summary>Whether nobody between here and that server can change what it says.</summary>
    public static bool IsProtected(string address) => Uri.TryCreate(address, UriKind.Absolute, out var server)
        && (server.Scheme == Uri.UriSchemeHttps || server.Scheme == Uri.UriSchemeHttp && server.IsLoopback);

    /// <summary>Whether a file of an update decides what the game runs, or where it takes that from.</summary>
    public static bool IsCode(string name) => IsLibrary(name) || Has(name, "Scripts") || Has(name, ".lua") || Has(name, "CDNSever");

    /// <summary>Runs without any limits, and needs its signature however safe its way was.</summary>
    public static bool IsLibrary(string name) => Has(name, "Libs/");

    public static bool IsSignature(string name) => name.EndsWith(Extension, StringComparison.Ordinal);

    /// <summary>False also when the file, its signature or the key is missing.</summary>
    /// <param name="name">Under which the content server offers the file.</param>
    public static bool Verify(string name, string file, string signatureFile)
    {
        if (!File.Exists(file) || !File.Exists(signatureFile) || !HasKey || FileUtils.OpenFile(KeyPath, out _) is not { } pem)
            return false;
        using var key = ECDsa.Create();
        key.ImportFromPem(Encoding.ASCII.GetString(pem));
        return key.VerifyHash(HashOf(name, file), File.ReadAllBytes(signatureFile), DSASignatureFormat.Rfc3279DerSequence);
    }

    private static bool Has(string name, string part) => name.Replace('\\', '/').Contains(part, StringComparison.OrdinalIgnoreCase);

    private static byte[] HashOf(string name, string file)
    {
        using var sum = SHA256.Create();
        using (var summed = new CryptoStream(Stream.Null, sum, CryptoStreamMode.Write))
        using (var content = File.OpenRead(file))
        {
            summed.Write(Encoding.UTF8.GetBytes(name + '\n'));
            content.CopyTo(summed);
        }
        return sum.Hash!;
    }
}
