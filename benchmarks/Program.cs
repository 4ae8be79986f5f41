using Mirad.Benchmarks;

// Without a name all of them run. A second word names the file for a picture, where there is one to take.
var chosen = args.Length > 0 ? args[0] : "";
(string Name, Action Run)[] all =
[
    ("crowd", () => CrowdBenchmark.Run(args.Length > 1 ? args[1] : null)),
    ("looks", () => Looks.Run(args.Length > 1 ? args[1] : null)),
];
foreach (var (name, run) in all)
    if (chosen == "" || chosen == name) run();
