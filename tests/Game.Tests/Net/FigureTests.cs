using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Quorrin.Engine.Animation;

namespace Quorrin.Game.Tests.Net;

public class FigureTests
{
    // Layer 0, then Speed as 1 and Wave as 2.
    private static readonly AnimationPlan s_plan = MakePlan();

    [Fact]
    public void What_a_figure_does_is_told_once()
    {
        using var world = new NetworkWorld();
        using var ana = new FarSide(world);
        var figure = Add(world, isOurs: true);
        ana.Hear(7, "02");

        figure.Animator!.Set("Speed", 0.0005f);
        figure.Animator.Set("Wave", true);
        Assert.Equal("0201", ana.Hear(7).Hex);
        var state = ana.Hear(7).Hex;
        Assert.StartsWith("00" + Hex(NameHash.Of("Waving")), state);
        figure.SetTrigger("Jump");
        Assert.Equal("FF" + Hex(NameHash.Of("Jump")), ana.Hear(7).Hex);
    }

    [Fact]
    public void Copies_do_the_same()
    {
        using var world = new NetworkWorld();
        using var ana = new FarSide(world);
        var figure = Add(world, isOurs: false);

        ana.Say(7, new Bytes([9]));                                             // no such thing
        ana.Say(7, new Bytes([1, .. BitConverter.GetBytes(float.NaN)]));
        ana.Say(7, new Bytes([0, .. BitConverter.GetBytes(NameHash.Of("Waving"))]));
        ana.Say(7, new Bytes([1, .. BitConverter.GetBytes(2.5f)]));
        world.PlayUntil(() => figure.Animator!.Get("Speed") == 2.5f, "the speed");
        Assert.Equal(NameHash.Of("Waving"), figure.Animator!.GetNextState(0).Hash);
    }

    private static NetworkAnimator Add(NetworkWorld world, bool isOurs)
    {
        var figure = new SceneObject("Figure");
        figure.Add<Animator>().Plan = s_plan;
        var added = figure.Add<NetworkAnimator>(animator => (animator.NetworkIDSerialized, animator.Authority) = (7, isOurs));
        world.Frame();
        return added;
    }

    private static AnimationPlan MakePlan()
    {
        var plan = new AnimationPlan().Number("Speed").Trigger("Jump").Flag("Wave");
        var body = plan.AddLayer("Body");
        body.Add("Standing").ChangeTo(body.Add("Waving")).When("Wave");
        return plan;
    }

    private static string Hex(int number) => Convert.ToHexString(BitConverter.GetBytes(number));

    private sealed class Bytes(byte[] bytes) : ComponentMessage
    {
        public override void Write(Writer writer) => writer.WriteBytes(bytes);
    }
}
