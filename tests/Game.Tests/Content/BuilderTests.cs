/*
 * Runs the content builder on a temporary folder to check when an asset is made again and what
 * window files turn into. The builder tests count calls of Make, while the window tests write
 * small sources and read back the XML that WindowStep makes. The folder lives as long as one test,
 * so what one Run leaves there is known to the next Run of the same test.
 */
using System.Text;
using ContentBuilder;
using ContentBuilder.Ui;

namespace Game.Tests.Content;

public sealed class BuilderTests : IDisposable
{
    readonly ContentFolders folders = new(Directory.CreateTempSubdirectory("builder").FullName);
    /// <summary>
    /// Counts how often the content was really made; Run itself returns the number of faults.
    /// </summary>
    int made;

    public void Dispose() => Directory.Delete(folders.Root, recursive: true);

    sealed class OneAsset(Asset asset) : IContentStep
    {
        public IEnumerable<Asset> Assets(ContentFolders folders) => [asset];
    }

    (string, byte[])[] Make(params byte[] bytes)
    {
        made++;
        return [("bytes", bytes)];
    }

    [Fact]
    public void AnAssetIsMadeAnewWhenWhatItIsMadeOfChanges()
    {
        string source = Path.Combine(folders.Root, "source");
        File.WriteAllText(source, "one");
        Func<int> recipe = () => 1;
        Assert.Equal(1, MadeBy(recipe));
        // A new write time alone must not cause work; the content of the source decides.
        File.SetLastWriteTimeUtc(source, DateTime.UnixEpoch);
        Assert.Equal(0, MadeBy(recipe));
        File.WriteAllText(source, "two");
        Assert.Equal(1, MadeBy(recipe));
        // A recipe counts by its code and by the values it has captured. Another lambda means new
        // work, the same one with number still 3 does not, and the same one with number at 4 does
        // again.
        Assert.Equal(1, MadeBy(() => 2));
        int number = 3;
        Func<int> given = () => number;
        Assert.Equal(1, MadeBy(given));
        Assert.Equal(0, MadeBy(given));
        number = 4;
        Assert.Equal(1, MadeBy(given));
        Assert.Equal(1, MadeBy(given, all: true));

        int MadeBy(Func<int> recipe, bool all = false)
        {
            made = 0;
            var asset = new Asset("bytes", "data/one.bytes", () => Make(File.ReadAllBytes(source)), [source], recipe);
            Assert.Equal(0, new Builder(folders, [new OneAsset(asset)], all: all).Run());
            return made;
        }
    }

    [Fact]
    public void WhatDidNotChangeIsStillChecked()
    {
        bool isSound = true;
        var asset = new Asset("bytes", "data/one.bytes", () => Make(1), Recipe: 1, Check: Check);
        Assert.Equal(0, Faults());
        isSound = false;
        Assert.Equal(1, Faults());
        // The second run found the fault without making the asset again, so the check does not
        // depend on new work.
        Assert.Equal(1, made);

        int Faults() => new Builder(folders, [new OneAsset(asset)]).Run();

        void Check()
        {
            if (!isSound) throw new ContentException("its class has changed");
        }
    }

    [Fact]
    public void AWindowNamesTextsByNumber()
    {
        Write("windows/styles.xml", "<styles />");
        Write("windows/ui_one.xml", "<window><text text=\"#10002\" /></window>");
        // There is no text 10002 yet, so the number can't be resolved and the build is refused.
        Assert.Throws<ContentException>(MadeWindow);
        Write("texts/LanguageConfig.ui.csv", "id,text\n10002,开战！");
        Assert.Contains("text=\"开战！\"", MadeWindow());
    }

    [Fact]
    public void APieceThatStretchesLeavesTheSizeOfItsStyleAside()
    {
        Write("windows/styles.xml", """<styles><style name="box"><rect size="{size=90 70}" /></style></styles>""");
        Write("windows/ui_one.xml", """<window><box /><box anchor="stretch" /><box anchor="stretch" size="8 9" /></window>""");
        // The plain box takes the default 90 70, the stretched one gets no size, and a size
        // written on the box itself stays even when it stretches.
        Assert.Equal("""<window><rect size="90 70" /><rect anchor="stretch" /><rect size="8 9" anchor="stretch" /></window>""", MadeWindow());
    }

    void Write(string file, string text)
    {
        string path = Path.Combine(folders.Content, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    string MadeWindow()
    {
        Directory.CreateDirectory(Path.Combine(folders.Content, "sprites"));
        // Single also shows that styles.xml, which lies in the same folder, does not become a
        // window.
        return Encoding.UTF8.GetString(new WindowStep().Assets(folders).Single().Make().Single().Bytes);
    }
}
