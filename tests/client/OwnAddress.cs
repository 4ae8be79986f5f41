using System.Net;

namespace Mirad.Tests;

/// <summary>
/// This process's own loopback address. At the common one, a test that runs beside it may get a port before a server that was told to use it.
/// </summary>
internal static class OwnAddress
{
    public static readonly IPAddress Value =
        new([127, (byte)(64 + (Environment.ProcessId >> 16)), (byte)(Environment.ProcessId >> 8), (byte)Environment.ProcessId]);
}
