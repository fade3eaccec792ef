using ContentBuilder;
using ContentBuilder.Effects;
using ContentBuilder.Models;
using ContentBuilder.Pictures;
using ContentBuilder.Sounds;
using ContentBuilder.Tables;
using ContentBuilder.Ui;

// "--complete" also refuses content that asks for assets which nobody has made yet.
bool complete = args.Contains("--complete");
string root = args.FirstOrDefault(arg => arg != "--complete") ?? Directory.GetCurrentDirectory();
var tables = new TableStep();
IContentStep[] steps = [new ModelStep(), new AnimationStep(), new AtlasStep(), new WindowStep(), new SoundStep(), new EffectStep(), new MaterialStep(), new PictureStep(), tables, new MapStep(tables)];
return new Builder(new ContentFolders(Path.GetFullPath(root)), steps, complete).Run() == 0 ? 0 : 1;
