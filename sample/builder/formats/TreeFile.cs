/*
 * Builds a tree from indented lines and writes it depth first. ReadRootNodes looks only at the
 * indentation and leaves the words of each line unread. Write reads them while it writes the node,
 * so the line is consumed and a node can be written only once. WriteChildren and Write call each
 * other down the tree, and all of them share _writer, which FromText creates anew with each
 * instance.
 */
namespace Mirad.Sample;

/// <summary>
/// A behaviour tree. A source has a line for each node, with its children indented below it. The top-level nodes are tried in turn until one
/// succeeds. "not" before a condition negates it.
/// </summary>
public sealed class TreeFile
{
    /// <summary>
    /// Written as numbers, from Selector as 1 to Action as 7, so the order is part of the format.
    /// </summary>
    private enum Kind { Selector = 1, Sequence, Decorator, Random, Parallel, Condition, Action }

    /// <param name="Values">The parameters: i is an integer, f a float, b "on" or nothing, t a word.</param>
    private sealed record NodeType(Kind Kind, int Subtype, string Values = "");

    private sealed record Node(TextFile.Line Line, int Depth)
    {
        public List<Node> Children { get; } = [];
    }

    /// <summary>
    /// The subtype of a condition or action is its place in the list, starting at 1: "HaveForce if"
    /// is condition 4 and takes an integer and a float. A name inserted in the middle would
    /// renumber those after it.
    /// </summary>
    private static readonly Dictionary<string, NodeType> NodeTypes = new([
        new("Selector", new(Kind.Selector, 0)), new("Sequence", new(Kind.Sequence, 0)), new("Random", new(Kind.Random, 0)),
        new("Parallel", new(Kind.Parallel, 0)), new("Until", new(Kind.Decorator, 0, "i")), new("Once", new(Kind.Decorator, 1)),
        .. Numbered(Kind.Condition, "TargetDis f", "OwnerDis f", "IsPause", "HaveForce if", "HaveFlag ii", "HaveCharacterType if",
            "CharacterType i", "AttackPos", "IsLocal", "OwnerIsBattle", "BossHPCheck i", "CollectionDis"),
        .. Numbered(Kind.Action, "AttackTarget", "FindAttackTarget", "FindPickTarget", "Idle", "MoveToOwnerPos", "MoveToTargetPos", "Wait f",
            "SetFlag iib", "SetTargetWithLocal", "Horn tt", "FindCollectionTarget", "MoveToCollectionPos", "Collection", "Revive",
            "FindAttackTarget_FirstBoss")]);

    private readonly DataWriter _writer = new();

    private static IEnumerable<KeyValuePair<string, NodeType>> Numbered(Kind kind, params string[] lines) =>
        lines.Select(nodeType => nodeType.Split(' '))
        .Select((words, i) => KeyValuePair.Create(words[0], new NodeType(kind, i + 1, words.ElementAtOrDefault(1) ?? "")));

    public static byte[] FromText(string file, string text)
    {
        var name = Path.GetFileNameWithoutExtension(file);
        if (!int.TryParse(name, out var id))
            throw new SourceException(file, 0, "the file is named by the number of its tree.");
        var tree = new TreeFile();
        tree.WritePosition();
        tree.WriteChildren(ReadRootNodes(file, text));
        // The number and the name follow the nodes. The name is kept as text, so "007" gives the
        // number 7 and the name "007".
        tree._writer.Write(id);
        tree._writer.Text(name);
        return tree._writer.ToArray();
    }

    private static List<Node> ReadRootNodes(string file, string text)
    {
        var rows = text.ReplaceLineEndings("\n").Split('\n');
        // The stack holds the path from an outermost node to the latest one. Nodes at the same or
        // a greater depth are removed before a new one finds its parent on top. With depths 0, 2,
        // 4, 2 the last line removes 4 and 2 and becomes the second child of the first.
        var (outermost, open) = (new List<Node>(), new Stack<Node>());
        foreach (var line in new TextFile(file, text).Lines())
        {
            // Line numbers start at 1, the rows at 0. Each whitespace character counts as one, so
            // a tab is as deep as a single space.
            var node = new Node(line, rows[line.Number - 1].TakeWhile(char.IsWhiteSpace).Count());
            while (open.Count > 0 && open.Peek().Depth >= node.Depth) open.Pop();
            (open.Count > 0 ? open.Peek().Children : outermost).Add(node);
            open.Push(node);
        }
        return outermost;
    }

    // The node's position in a graphical editor.
    private void WritePosition() => _writer.Floats(0, 0);

    private void WriteChildren(List<Node> children)
    {
        _writer.Write(children.Count);
        foreach (var child in children) Write(child);
    }

    private void Write(Node node)
    {
        var line = node.Line;
        var negated = line.TryTake("not");
        var name = line.OneOf("node", [.. NodeTypes.Keys]);
        var nodeType = NodeTypes[name];
        var isLeaf = nodeType.Kind is Kind.Condition or Kind.Action;
        // Conditions and actions must have no children, and all other kinds at least one.
        if (isLeaf != (node.Children.Count == 0))
            throw line.Error(isLeaf ? $"{name} can't have children." : $"{name} needs child nodes.");
        // Checking the name is enough, since the names that begin with "Have" are all conditions.
        // So the flag written below for conditions alone never loses a "not".
        if (negated && !name.StartsWith("Have"))
            throw line.Error("only the conditions that begin with \"Have\" can be negated.");

        _writer.Write((int)nodeType.Kind);
        _writer.Write(nodeType.Subtype);
        WritePosition();
        // A leaf has no count of children, not even 0. For other nodes the children come before
        // the node's own parameters: the number of "Until 3" stands after its whole subtree.
        if (!isLeaf) WriteChildren(node.Children);
        if (nodeType.Kind == Kind.Condition) _writer.Write(negated);
        foreach (var value in nodeType.Values) WriteValue(line, value);
        line.End();
    }

    private void WriteValue(TextFile.Line line, char value)
    {
        switch (value)
        {
            case 'i': _writer.Write(line.Integer("the value")); break;
            case 'f': _writer.Write(line.Float("the value")); break;
            // Without the word the value is false: "SetFlag 1 2" writes 1, 2, false.
            case 'b': _writer.Write(line.TryTake("on")); break;
            // Stands for t. A missing word is written as an empty text, so "Horn" alone is valid
            // and writes two of them.
            default: _writer.Text(line.IsEmpty ? "" : line.Word("a word")); break;
        }
    }
}
