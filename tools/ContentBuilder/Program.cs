using ContentBuilder;

string root = args.Length > 0 ? args[0] : Directory.GetCurrentDirectory();
IContentStep[] steps = [];
return new Builder(new ContentFolders(Path.GetFullPath(root)), steps).Run() == 0 ? 0 : 1;
