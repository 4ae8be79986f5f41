using System.Collections.Concurrent;
using System.Text;
using System.Text.Json;

namespace Mirad;

public static partial class WebTools
{
    private static PointSender? sp;

    /// <summary>Starts to send the points that players reach, where the version file asks for it and names a service.</summary>
    public static void InitPointerThread()
    {
        EndPointer();
        if (StoredSettings.GetText("IsEnablePoint", "true") == "true" && PlatformToGame.GetGameServerListURL() is { Length: > 0 } service)
            sp = new(service + "/point");
    }

    /// <summary>Points that are still waiting are lost.</summary>
    public static void EndPointer()
    {
        sp?.Stop();
        sp = null;
    }

    /// <summary>Notes that the player has come to this point. Never waits for the network.</summary>
    /// <param name="errorCode">0 when all went well.</param>
    public static void sendPointer(int pointtype, int errorCode, string exinfo) => sp?.Add(pointtype, errorCode, exinfo);

    /// <summary>Sends one point after the other on a thread of its own.</summary>
    private sealed class PointSender
    {
        private const int MaxTryCount = 10;
        private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(50);

        private readonly string _imei = PlatformToGame.getIMEI();
        private readonly string _version = PlatformToGame.getVersionName();
        private readonly CancellationTokenSource _stop = new();
        private readonly BlockingCollection<string> pointDatas = [];
        private readonly string _url;

        public PointSender(string url)
        {
            _url = url;
            new Thread(SendPointData) { IsBackground = true, Name = "Points" }.Start();
        }

        public void Add(int flowID, int errorcode, string exInfo) =>
            pointDatas.Add(JsonSerializer.Serialize(new { imei = _imei, version = _version, flowID, errorcode, exInfo = exInfo ?? "" }));

        public void Stop() => _stop.Cancel();

        private void SendPointData()
        {
            var retryCount = 0;
            try
            {
                foreach (var point in pointDatas.GetConsumingEnumerable(_stop.Token))
                {
                    try
                    {
                        using var request = new HttpRequestMessage(HttpMethod.Post, _url) { Content = new StringContent(point, Encoding.ASCII, "application/x-www-form-urlencoded") };
                        using var response = Client.Send(request, _stop.Token);
                        response.EnsureSuccessStatusCode();
                        retryCount = 0;
                    }
                    catch (Exception e) when (IsNoAnswer(e) && !_stop.IsCancellationRequested)
                    {
                        // All points share the tries: while the service is away, most of them are not worth more.
                        if (retryCount++ < MaxTryCount)
                            pointDatas.Add(point);
                        else
                        {
                            retryCount = 0;
                            Common.ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, $"A point was given up after {MaxTryCount} tries: {e}");
                        }
                    }
                    _stop.Token.WaitHandle.WaitOne(Pause);
                }
            }
            catch (OperationCanceledException) { }
        }
    }
}
