using System.Net;
using System.Net.Sockets;

namespace Mirad;

/// <summary>Finds the addresses of a server in networks that know only the longer kind.</summary>
public static class IosIpv6Adapter
{
    /// <summary>Null when the name itself will do.</summary>
    public static IPAddress[]? IpAddressConvert(string hostIp, out AddressFamily family)
    {
        var answer = PlatformInterface.IOSGetAddressInfo(hostIp);
        Log.Info("IOSGetAddressInfo: " + answer);
        family = AddressFamily.InterNetwork;
        if (answer.StartsWith("ERROR", StringComparison.Ordinal)) return null;
        var addresses = new List<IPAddress>();
        foreach (var word in answer.Split('|', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            if (word is "ipv4" or "ipv6")
                family = word == "ipv6" ? AddressFamily.InterNetworkV6 : AddressFamily.InterNetwork;
            else
                addresses.Add(IPAddress.Parse(word));
        }
        return family == AddressFamily.InterNetworkV6 ? [.. addresses] : null;
    }
}
