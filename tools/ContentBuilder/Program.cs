using ContentBuilder;
using ContentBuilder.Models;
using ContentBuilder.Sounds;
using ContentBuilder.Ui;

string root = args.Length > 0 ? args[0] : Directory.GetCurrentDirectory();
IContentStep[] steps = [new ModelStep(), new AnimationStep(), new AtlasStep(), new WindowStep(), new SoundStep()];
return new Builder(new ContentFolders(Path.GetFullPath(root)), steps).Run() == 0 ? 0 : 1;
