/*
 * Joins a game session to a Wire that plays the server on a loopback port, for derived tests to
 * drive by hand. Connect opens the socket; ConnectWithKeys also sends the greeting with both
 * header keys and waits until the session has taken it. Session.Update runs here just when Pump
 * calls it, so a test decides when frames pass.
 */
using System.Diagnostics;
using Network;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>A session and the server's end of its connection.</summary>
public abstract class SessionTest : GameTest
{
    private const float FrameTime = 0.02f;

    private protected Wire Server { get; } = new();
    protected Networker Session { get; } = new();

    protected SessionTest()
    {
        Session.Initialize();
        Session.m_port = Server.Port;
    }

    protected void Connect()
    {
        Session.AsyncConnect(Wire.Patience);
        Server.Accept();
        PumpUntil(() => Session.isConnected);
    }

    protected void ConnectWithKeys(ushort commandKey = 0x1234, ushort lengthKey = 0x5678)
    {
        Connect();
        Server.Greet(commandKey, lengthKey);
        PumpUntil(() => Session.m_gameSeverMsgInited);
    }

    protected void Pump(int frames = 1)
    {
        for (var i = 0; i < frames; i++) Session.Update(FrameTime);
    }

    /// <summary>
    /// Checks the condition before each frame, so no frame runs if it already holds.
    /// </summary>
    protected void PumpUntil(Func<bool> done)
    {
        for (var started = Stopwatch.StartNew(); !done(); Thread.Yield())
        {
            Assert.True(started.ElapsedMilliseconds < Wire.Patience, "It took too long.");
            Pump();
        }
    }

    public override void Dispose()
    {
        Session.Uninitialize();
        Server.Dispose();
        // The session tells of each connection that a test cuts.
        Errors.RemoveAll(error => error.Contains("Connection reset by peer"));
        base.Dispose();
    }
}
