namespace ContentBuilder.Pictures;

/// <summary>
/// The picture of the program's file, in all sizes that content/pictures has of it: a file of Windows' own kind. Elsewhere the game's window
/// shows the largest.
/// </summary>
static class IconWriter
{
    public static void Write(ContentFolders folders)
    {
        var pictures = PictureStep.Pictures(folders, carried: true)
            .Where(picture => picture.Path.Contains("/icon-")).Select(picture => picture.Make()[0].Bytes).ToList();
        var file = new MemoryStream();
        var to = new BinaryWriter(file);
        foreach (int head in (int[])[0, 1, pictures.Count]) to.Write((short)head);
        int place = 6 + (16 * pictures.Count);
        foreach (var png in pictures)
        {
            to.Write([png[19], png[23], 0, 0, 1, 0, 32, 0]); // width and height, 256 as 0; 32 bits a pixel
            to.Write(png.Length);
            to.Write(place);
            place += png.Length;
        }
        foreach (var png in pictures) to.Write(png);
        ResourceListWriter.WriteChanged(Path.Combine(folders.Output, "icon.ico"), file.ToArray());
        ResourceListWriter.WriteChanged(Path.Combine(folders.Output, "icon.png"), pictures.MaxBy(static png => png.Length) ?? []);
    }
}
