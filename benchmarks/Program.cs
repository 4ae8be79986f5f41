using Mirad.Benchmarks;

// Without names all of them run. A word that ends in .png is the file for a picture, where there is one to take.
var picture = args.FirstOrDefault(arg => arg.EndsWith(".png"));
var chosen = args.Where(arg => arg != picture).ToArray();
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

// These print for themselves.
(string Name, Action Run)[] scenes =
[
    ("crowd", () => CrowdBenchmark.Run(picture)),
    ("looks", () => Looks.Run(picture)),
    ("field", () => FieldBenchmark.Run(picture)),
    ("overhead", () => OverheadBenchmark.Run(picture)),
    ("arrival", ArrivalBenchmark.Run),
];

if (comparisons.Any(c => Chosen(c.Name)))
    Comparison.PrintHeader();
foreach (var (name, figures) in comparisons)
    if (Chosen(name))
        foreach (var (figure, ours, peer) in figures())
            Comparison.Print(figure, ours, peer);
foreach (var (name, run) in scenes)
    if (Chosen(name))
        run();
