/*
 * Asks the platform for a host's addresses as text split by bars, and returns them parsed only if
 * the family ends up as IPv6.
 */
using System.Net;
using System.Net.Sockets;

namespace Mirad;

/// <summary>Resolves a server's addresses in IPv6-only networks.</summary>
public static class IosIpv6Adapter
{
    /// <summary>Null if the host name can be used directly.</summary>
    public static IPAddress[]? IpAddressConvert(string hostIp, out AddressFamily family)
    {
        var response = PlatformInterface.IOSGetAddressInfo(hostIp);
        Log.Info("IOSGetAddressInfo: " + response);
        family = AddressFamily.InterNetwork;
        if (response.StartsWith("ERROR", StringComparison.Ordinal)) return null;
        var addresses = new List<IPAddress>();
        foreach (var word in response.Split('|', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            // The last family word wins, wherever it stands. Any other word must be a valid
            // address, because Parse throws a FormatException otherwise.
            if (word is "ipv4" or "ipv6")
                family = word == "ipv6" ? AddressFamily.InterNetworkV6 : AddressFamily.InterNetwork;
            else
                addresses.Add(IPAddress.Parse(word));
        }
        // IPv4 addresses are parsed too, but then dropped.
        return family == AddressFamily.InterNetworkV6 ? [.. addresses] : null;
    }
}
