using Mirad.Benchmarks;

// Without names, all benchmarks run. An argument that ends in .png is the output file of those that render a picture.
const string WithoutHeader = "--rows";
var picture = args.FirstOrDefault(arg => arg.EndsWith(".png"));
var chosen = args.Where(arg => arg != picture && arg != WithoutHeader).ToArray();
bool Chosen(string name) => chosen.Length == 0 || chosen.Contains(name);

(string Name, Func<IEnumerable<(string Name, Action Ours, Action Peer)>> Figures)[] comparisons =
[
    ("scripts", ScriptSpeed.All),
    ("frame", FrameSpeed.All),
    ("rays", RaySpeed.All),
    ("clone", CloneSpeed.All),
    ("poses", PoseSpeed.All),
    ("interface", InterfaceSpeed.All),
    ("session", SessionSpeed.All),
    ("messages", MessageSpeed.All),
    ("tables", TableSpeed.All),
    ("stream", FrameCutting.All),
    ("pools", PoolSpeed.All),
    ("log", LogSpeed.All),
    ("routes", RouteSpeed.All),
    ("fight", FightSpeed.All),
    ("transfer", TransferSpeed.All),
    ("walk", WalkSpeed.All),
];

// These print their own results.
(string Name, Action Run)[] scenes =
[
    ("crowd", () => CrowdBenchmark.Run(picture)),
    ("looks", () => Looks.Run(picture)),
    ("field", () => FieldBenchmark.Run(picture)),
    ("overhead", () => OverheadBenchmark.Run(picture)),
    ("arrival", ArrivalBenchmark.Run),
];

string[] names = [.. comparisons.Select(c => c.Name).Concat(scenes.Select(s => s.Name)).Where(Chosen)];
if (!args.Contains(WithoutHeader) && comparisons.Any(c => Chosen(c.Name))) Comparison.PrintHeader();
if (names.Length != 1) return names.Select(RunAlone).DefaultIfEmpty(2).Max();

foreach (var (figure, ours, peer) in comparisons.Where(c => Chosen(c.Name)).SelectMany(c => c.Figures()))
    Comparison.Print(figure, ours, peer);
foreach (var scene in scenes.Where(s => Chosen(s.Name))) scene.Run();
return 0;

// The game's managers are process-wide, so each benchmark runs in its own process.
int RunAlone(string name)
{
    using var child = System.Diagnostics.Process.Start(Environment.ProcessPath!, [name, WithoutHeader, .. args.Where(arg => arg == picture)]);
    child.WaitForExit();
    return child.ExitCode;
}
