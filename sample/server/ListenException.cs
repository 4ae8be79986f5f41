using System.Net;
using System.Net.Sockets;

namespace Mirad.Sample;

/// <summary>A server can't listen on its port. The message tells the user what to do about it.</summary>
public sealed class ListenException(IPAddress address, int port, SocketError reason) : Exception(reason switch
{
    SocketError.AddressAlreadyInUse =>
        $"Port {port} is already in use, maybe by another sample/serve. End that program first; \"ss -ltnp\" lists it.",
    _ => $"Can't listen on port {port} of {address}: {reason}.",
});
