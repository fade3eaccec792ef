using Framework;

namespace Game;

/// <summary>Runs the experiments once a start, after the progress has been loaded.</summary>
public sealed class ABTestManager : IManager
{
    readonly List<ABTest> currentTestLst = new(8);
    Action? complete;
    int count;

    public BoxABTest? boxABTest { get; private set; }
    public AIABTest? aiABTest { get; private set; }
    public BoxOutputABTest? boxOutputAbTest { get; private set; }

    public bool IsInitialized { get; private set; }
    public void Initialize() => IsInitialized = true;
    public void UnInitialize() => IsInitialized = false;
    public void OnAppFocus(bool focus, float time) { }

    /// <param name="complete">Called when every experiment has its group and its tables.</param>
    public void InitABTest(bool isOldUser, Action complete)
    {
        this.complete = complete;
        currentTestLst.Clear();
        currentTestLst.AddRange([boxABTest = new(), aiABTest = new(), boxOutputAbTest = new()]);
        count = currentTestLst.Count;
        foreach (var test in currentTestLst) test.Init(isOldUser, OnItemInited);
    }

    void OnItemInited()
    {
        if (--count == 0) complete?.Invoke();
    }

    /// <summary>The groups' numbers, such as "132".</summary>
    public string TestMark() => string.Concat(currentTestLst.Select(test => (int)test.testVal));

    /// <summary>The groups' names, each with "_" behind it.</summary>
    public string DebugMark() => string.Concat(currentTestLst.Select(test => test.testMark + "_"));
}
