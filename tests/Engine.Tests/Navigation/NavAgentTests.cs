/*
 * Sends an agent to a goal straight behind a wall and checks at each step that it goes round.
 */
using System.Numerics;

namespace Engine.Tests.Navigation;

public class NavAgentTests : EngineTest
{
    [Fact]
    public void AnAgentWalksRoundAWall()
    {
        var wall = new SceneObject("wall") { LocalPosition = new(0, 1, 5) };
        wall.AddComponent<BoxCollider>().Size = new(6, 2, 1);
        var walker = new SceneObject("walker");
        var agent = walker.AddComponent<NavAgent>();
        agent.Speed = 4;
        agent.SetDestination(new(0, 0, 10));
        float widest = 0;
        // 600 steps at speed 4 allow for 40 units, far more than the detour needs, so an agent
        // that gets stuck fails below instead of looping forever.
        for (int i = 0; i < 600 && agent.HasPath; i++)
        {
            Runtime.Step();
            widest = MathF.Max(widest, MathF.Abs(walker.Position.X));
            // The wall covers x -3..3 and z 4.5..5.5. A step moves the walker about 0.07, too
            // little to jump across unnoticed.
            Assert.False(MathF.Abs(walker.Position.X) < 3 && MathF.Abs(walker.Position.Z - 5) < 0.5f, $"walks through the wall at {walker.Position}");
        }
        Assert.False(agent.HasPath);
        Assert.True((walker.Position - new Vector3(0, 0, 10)).Length() < 0.2f);
        Assert.True(widest > 3);
    }
}
