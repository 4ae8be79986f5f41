using System.Security.Cryptography;
using System.Text;
using Common;

namespace Tamsik.Update.Flow;

/// <summary>
/// Verifies that code was signed with the publisher's key. The signature of "a" is the file "a.sig": ECDSA with SHA-256 over
/// the file's name, a line break and its bytes. The name is signed too, so that a valid script can't replace another one.
/// </summary>
public static class CodeSignature
{
    public const string Extension = ".sig";

    /// <summary>The public key. It is only read from the package, which updates can't change.</summary>
    public const string KeyFile = "CodeKey.pem";

    /// <summary>True if the package has a public key to verify signatures with.</summary>
    public static bool HasKey => FileUtils.Exist(KeyPath);

    private static string KeyPath => $"{PathUtils.ASSETSBUNDLE_PATH}/{KeyFile}";

    /// <summary>True for HTTPS and loopback: the content can't be altered on the way.</summary>
    public static bool IsProtected(string address) => Uri.TryCreate(address, UriKind.Absolute, out var server)
        && (server.Scheme == Uri.UriSchemeHttps || server.Scheme == Uri.UriSchemeHttp && server.IsLoopback);

    /// <summary>True for files that contain code or say where code is loaded from.</summary>
    public static bool IsCode(string name) => IsLibrary(name) || Has(name, ".lua") || Has(name, "CDNSever")
        || VersionFileNames.PartsOf(name).Contains("Scripts", StringComparer.OrdinalIgnoreCase);

    /// <summary>Native code isn't sandboxed, so it needs a signature even over HTTPS.</summary>
    public static bool IsLibrary(string name) => VersionFileNames.PartsOf(name)[0].Equals("Libs", StringComparison.OrdinalIgnoreCase);

    public static bool IsSignature(string name) => name.EndsWith(Extension, StringComparison.Ordinal);

    /// <summary>The address of the signature that lies beside a file. A content network's key stays at the end.</summary>
    public static string AddressOf(string url) => url.IndexOf('?') is >= 0 and var key ? url.Insert(key, Extension) : url + Extension;

    /// <summary>False also when the file, its signature or the key is missing.</summary>
    /// <param name="name">The file's name on the content server.</param>
    public static bool Verify(string name, string file, string signatureFile)
    {
        if (!File.Exists(file) || !File.Exists(signatureFile) || !HasKey || FileUtils.OpenFile(KeyPath, out _) is not { } pem)
            return false;
        using var key = ECDsa.Create();
        key.ImportFromPem(Encoding.ASCII.GetString(pem));
        return key.VerifyHash(HashOf(name, file), File.ReadAllBytes(signatureFile), DSASignatureFormat.Rfc3279DerSequence);
    }

    private static bool Has(string name, string part) => name.Contains(part, StringComparison.OrdinalIgnoreCase);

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
