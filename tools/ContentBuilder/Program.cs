using ContentBuilder;
using ContentBuilder.Behaviours;
using ContentBuilder.Effects;
using ContentBuilder.Models;
using ContentBuilder.Pictures;
using ContentBuilder.Sounds;
using ContentBuilder.Tables;
using ContentBuilder.Ui;
using Engine.Platform;
using Framework;

// "--picture ui_main main.png [Show]", last, saves how a window looks after it was built and, if named, one of its clips;
// "--picture cars/normal_1 car.png [90]" how a model looks, turned by so many degrees.
int picture = Array.IndexOf(args, "--picture");
string[] wanted = picture < 0 ? [] : args[(picture + 1)..];
if (picture >= 0) args = args[..picture];
// "--complete" also refuses content that asks for assets which nobody has made yet.
bool complete = args.Contains("--complete");
// "--all" makes everything anew, whatever has changed.
bool all = args.Contains("--all");
// "--release=1.2.0" is for players: the game has that version, and neither a log nor any switch for developers.
string? release = args.FirstOrDefault(arg => arg.StartsWith("--release="))?["--release=".Length..];
bool hasThreeNumbers = Version.TryParse(release, out var version) && version is { Build: >= 0, Revision: < 0 };
if (release != null && !hasThreeNumbers)
{
    Console.Error.WriteLine($"a version has three numbers, as 1.2.0; this one is \"{release}\"");
    return 1;
}
string root = args.FirstOrDefault(arg => !arg.StartsWith("--")) ?? Directory.GetCurrentDirectory();
var tables = new TableStep();
// What takes longest comes first, so that nothing waits for it at the end.
IContentStep[] steps =
[
    new SoundStep(), new WindowStep(), new ModelStep(), new AnimationStep(), new PictureStep(), new AtlasStep(),
    new EffectStep(), new MaterialStep(), new BehaviourStep(), tables, new MapStep(tables),
];
var folders = new ContentFolders(Path.GetFullPath(root));
int faults = new Builder(folders, steps, complete, all).Run();
if (release != null)
{
    Folders.Shipped = folders.Output;
    Setting.LoadConfig();
    Setting.SetPackageInfo(Setting.config.channelId, release, isTest: false);
    // ./play then takes its content for old, and sets the switches back.
    string stamp = Path.Combine(folders.Root, "build", "game", ".built");
    if (File.Exists(stamp)) File.Delete(stamp);
}
if (wanted is [var name, var file, ..])
{
    float turn = float.TryParse(wanted.ElementAtOrDefault(2), out float degrees) ? degrees : 30;
    if (!PictureStep.SaveModel(folders, name, file, turn)) WindowPicture.Save(folders, name, file, wanted.ElementAtOrDefault(2));
}
return faults == 0 ? 0 : 1;
