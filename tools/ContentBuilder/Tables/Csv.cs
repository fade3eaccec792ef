using System.Text;

namespace ContentBuilder.Tables;

/// <summary>
/// Comma-separated values. A cell in quotes may hold anything, a cell that begins with a bracket ends with its own bracket,
/// so lists need no quotes. Lines that begin with # are comments.
/// </summary>
static class Csv
{
    public static IEnumerable<List<string>> Read(string text)
    {
        int at = text.StartsWith('\uFEFF') ? 1 : 0;
        while (at < text.Length)
        {
            if (text[at] is '\r' or '\n')
            {
                at++;
                continue;
            }
            if (text[at] == '#')
            {
                at = text.IndexOf('\n', at);
                if (at < 0) yield break;
                continue;
            }
            var cells = new List<string> { Cell(text, ref at) };
            while (at < text.Length && text[at] == ',')
            {
                at++;
                cells.Add(Cell(text, ref at));
            }
            if (cells.Any(cell => cell.Length > 0)) yield return cells;
        }
    }

    // Ends before the comma or the line's end.
    static string Cell(string text, ref int at)
    {
        var cell = new StringBuilder();
        bool quoted = false, inList = at < text.Length && text[at] == '[';
        for (int depth = 0; at < text.Length; at++)
        {
            char c = text[at];
            if (c == '"')
            {
                if (quoted && at + 1 < text.Length && text[at + 1] == '"') at++;
                else
                {
                    quoted = !quoted;
                    continue;
                }
            }
            else if (!quoted)
            {
                if (c is '\r' or '\n' || c == ',' && depth == 0) break;
                if (inList && c == '[') depth++;
                if (inList && c == ']') depth--;
            }
            cell.Append(c);
        }
        return cell.ToString().Trim();
    }
}
