/*
 * Checks how services derived from Singleton live across scenes and where they are placed. Each
 * test opens a GameWorld of its own, builds scene objects that carry services, and then asks
 * Singleton.Get or Find which component is left. The nested classes are minimal services plus
 * Roof, a plain Script that makes an object more than a home for services.
 */
using KorvelEngine;
using Quorrin.Game.Tests.Core;

namespace Quorrin.Game.Tests.Master;

public class SingletonTests
{
    [Fact]
    public void A_service_outlives_its_scene_and_learns_from_those_that_come_later()
    {
        using var world = new GameWorld();
        var post = Singleton.Get<Post>();
        post.stamp = "fish";

        world.Enter(extras: () =>
        {
            // The newcomers carry different values, so the result shows whose won: the hour ends
            // as 0, the second one's untouched default, and not as the 9 of the first. Openings
            // stays at 1, since the survivor is not woken again.
            new SceneObject("A second post office").Add<Post>(other =>
            {
                other.stamp = null;
                other.opening_hour = 9;
            });
            new SceneObject("A post office with a roof").Add<Post>(other => other.stamp = "kitten").Object.Add<Roof>();
        });

        Assert.Same(post, Find.All<Post>().Single());
        Assert.Equal(("kitten", 0, 1), (post.stamp, post.opening_hour, post.Openings));
        // An object that held nothing but the surplus service goes with it, while the one that
        // also has a Roof stays and loses just its Post.
        Assert.Null(Find.Object("A second post office"));
        Assert.NotNull(Find.Object("A post office with a roof"));
    }

    [Fact]
    public void A_service_that_stands_among_other_things_moves_to_a_place_of_its_own()
    {
        using var world = new GameWorld();
        var built = new SceneObject("House").Add<Roof>().Object.Add<Post>(post => post.stamp = "boat");

        var post = Singleton.Get<Post>();
        Assert.True(built == null);
        Assert.Equal(("boat", "Singletons"), (post.stamp, post.Name));
        Assert.Same(post.Object, Singleton.Get<Bakery>().Object);

        // With a Roof on it the shared object no longer holds services alone, so the next service
        // asked for gets another object.
        post.Object.Add<Roof>();
        Assert.NotSame(post.Object, Singleton.Get<Ferry>().Object);
    }

    [Theory]
    [InlineData(typeof(Singleton), "Provided type is abstract")]
    [InlineData(typeof(Roof), "Provided type is not a singleton")]
    public void Only_services_can_be_asked_for(Type type, string message)
    {
        using var world = new GameWorld();
        // StartsWith leaves room for the parameter name that ArgumentException appends to its
        // message when it has one.
        Assert.StartsWith(message, Assert.Throws<ArgumentException>(() => Singleton.Get(type)).Message);
    }

    private class Post : Singleton
    {
        public string? stamp;
        public int opening_hour;

        public int Openings { get; private set; }

        protected override void OnAwake() => Openings++;
    }

    private class Bakery : Singleton;

    private class Ferry : Singleton;

    private class Roof : Script;
}
