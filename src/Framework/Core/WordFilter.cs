namespace Framework;

/// <summary>Finds forbidden words in a text and can star them out. Upper case, blanks and "&amp;" in the text don't hide a word.</summary>
public sealed class WordFilter
{
    const int LongestWord = 21;
    static readonly HashSet<char> removeChars = [' ', '&'];

    // A tree of characters in one flat list; 0 is the root, and stands for "none" in the links.
    struct WordNode
    {
        public char word;
        public bool isEnd;
        public int firstChild, nextSibling;
    }

    readonly List<WordNode> nodes = [];

    /// <param name="words">Lower-case words, each followed by a comma.</param>
    public static WordFilter Create(string words)
    {
        var filter = new WordFilter();
        filter.InitSensitiveWords(words);
        return filter;
    }

    public bool InitSensitiveWords(string words)
    {
        Destroy();
        nodes.Add(new WordNode());
        foreach (string given in words.Split(',')[..^1]) // what follows the last comma is no word
        {
            string word = given;
            if (word.Length > LongestWord)
            {
                word = word[..LongestWord];
                Engine.Log.Error($"forbidden word cut: {word}");
            }
            if (word.Length > 0) Insert(word);
        }
        return true;
    }

    public void Destroy() => nodes.Clear();

    public bool HasSensitiveWords(string? text) =>
        !string.IsNullOrEmpty(text) && Find(StringHelper.ToLowerAndRemove(text, removeChars), 0, out _, out _);

    /// <summary>The text itself when it holds no forbidden word.</summary>
    public string? FilterSensitiveWords(string? text)
    {
        if (string.IsNullOrEmpty(text)) return text;
        string prepared = StringHelper.ToLowerAndRemove(text, removeChars);
        char[]? filtered = null;
        int at = 0, passed = 0; // position in the text, and how many characters of the prepared text lie before it
        for (int from = 0; Find(prepared, from, out int start, out int end); from = end)
        {
            filtered ??= text.ToCharArray();
            for (; passed < end; at++)
            {
                if (removeChars.Contains(text[at])) continue;
                if (passed >= start) filtered[at] = '*';
                passed++;
            }
        }
        return filtered == null ? text : new string(filtered);
    }

    // The first word that ends along a path wins.
    bool Find(string text, int from, out int start, out int end)
    {
        int node = 0;
        start = end = from;
        while (end < text.Length)
        {
            node = GetNode(node, text[end]);
            if (node == 0)
            {
                start++; // no word begins there
                end = start;
                continue;
            }
            end++;
            if (nodes[node].isEnd) return true;
        }
        return false;
    }

    int GetNode(int parent, char word)
    {
        if (nodes.Count == 0) return 0;
        int child = nodes[parent].firstChild;
        while (child != 0 && nodes[child].word != word) child = nodes[child].nextSibling;
        return child;
    }

    void Insert(ReadOnlySpan<char> word)
    {
        int at = 0;
        foreach (char c in word)
        {
            int child = GetNode(at, c);
            if (child == 0)
            {
                child = nodes.Count;
                nodes.Add(new WordNode { word = c, nextSibling = nodes[at].firstChild });
                nodes[at] = nodes[at] with { firstChild = child };
            }
            at = child;
        }
        nodes[at] = nodes[at] with { isEnd = true };
    }
}
