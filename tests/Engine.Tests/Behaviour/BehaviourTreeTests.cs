/*
 * Checks how a behaviour tree runs its tasks, and that it refuses broken text. Grow turns a text
 * into a living tree by way of a bundle and a prefab; the test tasks write their starts, ends and
 * results into a shared diary, which the tests compare after a number of steps. One step of the
 * engine is one tick of the tree.
 */
using System.Text;

namespace Engine.Tests.Behaviour;

public class BehaviourTreeTests : EngineTest
{
    /// <summary>
    /// Static because the tasks are made from the text and the tests never hold them; Grow empties
    /// it for each tree.
    /// </summary>
    static readonly List<string> diary = [];

    sealed class Act : ActionTask
    {
        /// <summary>
        /// The text sets these by name, as in "Act fails=1"; these are the values without it.
        /// </summary>
        readonly SharedFloat ticks = 1, fails = 0;
        float left;

        protected override void OnStart()
        {
            left = ticks;
            diary.Add("start");
        }

        /// <summary>
        /// With ticks=1 the task ends in its first update; with ticks=2 it is running once and then
        /// ends.
        /// </summary>
        protected override TaskStatus OnUpdate() => --left > 0 ? TaskStatus.Running : fails > 0 ? TaskStatus.Failure : TaskStatus.Success;
        protected override void OnEnd() => diary.Add("end");
    }

    sealed class ThreeTimes : DecoratorTask
    {
        int runs;
        protected override void OnStart() => runs = 0;
        protected override bool CanExecute() => runs < 3;

        protected override void OnChildExecuted(TaskStatus status)
        {
            runs++;
            diary.Add(status.ToString());
        }
    }

    static BehaviourTree Grow(string text)
    {
        // Must come before the tree is read, so that names such as Act are found in this assembly.
        KnownTypes.Register(typeof(BehaviourTreeTests).Assembly);
        diary.Clear();
        string file = Path.GetTempFileName();
        Bundle.Write(file, [("behaviour", "data/behaviours/test.prefab", [("tree.txt", Encoding.UTF8.GetBytes(text))])]);
        var bundle = Bundle.Open(file);
        File.Delete(file);
        return ((Prefab)bundle.Main!).Instantiate().GetComponent<BehaviourTree>()!;
    }

    [Fact]
    public void AFinishedPassStartsAgainAtTheNextTick()
    {
        Grow("""
            Repeat
              Selector
                Act fails=1      # tried first
                Act ticks=2
            """);
        // The first Act fails at once and the second starts in the same tick. It ends in the next,
        // and only the third tick begins a new pass, adding three more entries: 4 + 3 = 7.
        Runtime.Step();
        Assert.Equal(["start", "end", "start"], diary);
        Runtime.Step();
        Assert.Equal(["start", "end", "start", "end"], diary);
        Runtime.Step();
        Assert.Equal(7, diary.Count);
    }

    [Fact]
    public void ADecoratorRunsItsChildAgainWithinOneTick()
    {
        Grow("""
            Repeat
              ThreeTimes
                Act fails=1
            """);
        Runtime.Step();
        Assert.Equal(3, diary.Count(d => d == "Failure"));
    }

    [Fact]
    public void ATimeLimitAbortsAndATreeThatIsSwitchedOffEndsItsTasks()
    {
        var tree = Grow("""
            Repeat
              Sequence
                TimeLimit seconds=0.05
                  Act ticks=100
                Wait seconds=0.1
            """);
        // The limit of 0.05 seconds is 3 steps, far fewer than 100 ticks, yet the aborted task
        // still gets its OnEnd.
        Runtime.Steps(4);
        Assert.Equal(["start", "end"], diary);
        Runtime.Steps(6);
        Assert.Equal("start", diary[^1]);
        // The running Act must be ended by the switch itself, as no step follows.
        tree.Enabled = false;
        Assert.Equal("end", diary[^1]);
    }

    /// <summary>
    /// An unknown task, an unknown setting and a child indented too far, each in the second line.
    /// </summary>
    [Theory]
    [InlineData("Selector\n  Nonsense")]
    [InlineData("Repeat\n  Act speed=3")]
    [InlineData("Repeat\n      Act")]
    public void BrokenTreesAreRefusedWithTheirLine(string text) =>
        Assert.Contains("line 2", Assert.Throws<InvalidDataException>(() => BehaviourTree.Parse(text, "test")).Message);
}
