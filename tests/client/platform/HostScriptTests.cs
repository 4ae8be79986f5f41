/*
 * Runs short Lua calls against the bound platform, web and loader functions and checks how their
 * arguments arrive. One theory compares the arguments that ScriptedHost recorded, joined with "|";
 * the others look at what the call returns to the script or at the error it raises. The scripted
 * host goes in after the script world and is disposed before it.
 */
using Xunit;

namespace Mirad.Tests;

/// <summary>The overloads with which scripts call the host application and the loaders.</summary>
[Collection("game")]
public sealed class HostScriptTests : IDisposable
{
    private readonly ScriptWorld _world = new();
    private readonly ScriptedHost _host = new();

    public void Dispose()
    {
        _host.Dispose();
        _world.Dispose();
    }

    /// <summary>
    /// Pay hands the note over before the currency, which is RMB if the script names none. A nil
    /// number becomes 0. The flag 65537 is 65536 + 1 and arrives as 1, its high bits lost, while 1
    /// &lt;&lt; 40 keeps all its digits.
    /// </summary>
    [Theory]
    [InlineData("PlatformInterface.Pay('7', 'Gems', 'once', 2, 1.5, '')", "doSdkPay", "7|Gems|once|2|1.5||RMB")]
    [InlineData("PlatformInterface.Pay('7', 'Gems', 'once', 2, 1.5, 'EUR', 'note')", "doSdkPay", "7|Gems|once|2|1.5|note|EUR")]
    [InlineData("PlatformInterface.ZelmFBURLShare('there')", "ZelmFBURLShare", "there|||")]
    [InlineData("PlatformInterface.ZelmCafeHome('home', 'picture')", "ZelmCafeHome", "home|picture|")]
    [InlineData("PlatformInterface.SetRoleInfo('Ilka', '5')", "SetRoleInfo", "Ilka|5")]
    [InlineData("PlatformInterface.SetRoleInfo('Ilka', '5', 'mage', 1, 2, 3, 1 << 40)", "SetRoleInfo", "Ilka|5|mage|1|2|3|1099511627776")]
    [InlineData("PlatformInterface.SetOtherRoleInfo('Owls', '9', 100, nil)", "SetOtherRoleInfo", "Owls|9|100|0")]
    [InlineData("PlatformToGame.setPushFlag(65537, true)", "setPushFlag", "1|True")]
    [InlineData("PlatformToGame.installPackage(5)", "installPackage", "5")]
    public void A_script_call_is_passed_to_the_host_with_its_default_values(string script, string method, string arguments)
    {
        _world.Run(script);
        Assert.Equal([arguments], _host.CallsOf(method));
    }

    /// <summary>
    /// MakeUInt32ToUInt64High keeps the low 32 bits and moves them up: (1 &lt;&lt; 32) + 1 becomes
    /// 1 and then 1 &lt;&lt; 32. For 1 &lt;&lt; 31 the result would be 1 &lt;&lt; 63, beyond a
    /// long, so the script gets long.MaxValue.
    /// </summary>
    [Theory]
    [InlineData("PlatformInterface.getVaskiToken()", null)]
    [InlineData("PlatformInterface.IOSGetAddressInfo('there')", "")]
    [InlineData("PlatformToGame.JumpToAPPStore()", null)]
    [InlineData("type(PlatformToGame.GetMemoryUsage())", "string")]
    [InlineData("WebTools.getYYBLoginType()", null)]
    [InlineData("WebTools.sendPointer(7)", null)]
    [InlineData("WebTools.LoadLocalLoginInfos()", null)]
    [InlineData("GameResourceVersion.Instance:LoadFile()", false)]
    [InlineData("ResourcesManager.MakeUInt32ToUInt64High((1 << 32) + 1)", 1L << 32)]
    [InlineData("ResourcesManager.MakeUInt32ToUInt64High(1 << 31)", long.MaxValue)]
    [InlineData("TextureLoader.AsyncLoadTexture('Textures/png/missing')", false)]
    [InlineData("TextureLoader.SyncloadTexture('Textures/png/missing', nil)", null)]
    [InlineData("TextureLoader.UnloadTexture(nil)", null)]
    [InlineData("SFXManager.Instance:StopSound(nil)", null)]
    public void Scripts_may_leave_out_optional_arguments(string call, object? answer) => Assert.Equal(answer, _world.Run($"return ({call})")[0]);

    /// <summary>
    /// If the call succeeds, pcall returns just true, select(2) yields nothing and the test fails.
    /// </summary>
    [Theory]
    [InlineData("PlatformInterface.Pay('7', 'Gems', 'once', 2, 1.5)", "PlatformInterface.Pay")]
    [InlineData("PlatformInterface.GetPayList()", "PlatformInterface.GetPayList")]
    [InlineData("PlatformToGame.installPackage()", "PlatformToGame.installPackage")]
    [InlineData("WebTools.sendPointer(7, 0, '', 1)", "WebTools.sendPointer")]
    public void A_wrong_number_of_arguments_is_a_script_error(string call, string name) =>
        Assert.Contains(name, (string?)_world.Run($"return select(2, pcall(function() {call} end))").FirstOrDefault());
}
