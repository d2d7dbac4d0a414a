/*
 * Checks how skinned meshes are drawn, bounded and darkened underneath. AddBone and Wear build a
 * body out of child objects, in which a box of 0.8 hangs wholly on one named bone and so appears
 * where that bone stands. The tests then move bones or change parts and read single pixels back
 * through Studio, or read Bounds where nothing has to be drawn. Bones are added before the parts,
 * since Wear binds a part as soon as it has made it.
 */
using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.Engine.Tests;

public class SkinnedTests
{
    private static readonly Color s_red = new(0.9f, 0.1f, 0.1f), s_blue = new(0.1f, 0.1f, 0.9f);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Clothes_follow_the_body_and_every_part_keeps_its_colour_and_its_switch(bool skinsOnGpu)
    {
        using var studio = new Studio();
        // Has to come after the studio, whose constructor sets SkinsOnGpu itself, here to false.
        GraphicsDevice.Current!.SkinsOnGpu = skinsOnGpu;
        var body = new SceneObject("body");
        var (left, right) = (AddBone(body, "Left", -1), AddBone(body, "Right", 1));
        var skin = Wear(body, "Left", s_red);
        var coat = Wear(body, "Right", s_blue);
        Assert.True(IsRed(studio.ColorAt(left.Position)) && IsBlue(studio.ColorAt(right.Position)));

        right.Position = new Vector3(1, 1.5f, 0);
        Assert.True(IsBlue(studio.ColorAt(right.Position)));
        // The box reaches 0.4 from its bone, now from y 1.1 to 1.9, so its old place has to be
        // empty.
        Assert.False(IsBlue(studio.ColorAt(new Vector3(1, 0, 0))));

        coat.Object.SetActive(false);
        Assert.False(IsBlue(studio.ColorAt(right.Position)));

        coat.Object.SetActive(true);
        coat.Material.Color = s_red;
        // Red times this tint is (0.09, 0.1, 0.1), which IsRed turns down. The coat, red by now,
        // must not take on the tint of its neighbour.
        skin.Tint = new Color(0.1f, 1, 1);
        Assert.True(IsRed(studio.ColorAt(right.Position)));
        Assert.False(IsRed(studio.ColorAt(left.Position)));

        coat.Material.MainTexture = new Texture(new Picture(2, 2, Color.White));
        coat.Material.Color = s_blue;
        Assert.True(IsBlue(studio.ColorAt(right.Position)));

        body.DestroyNow();
        // The place is written out in numbers because the bone is a child of the body and goes
        // with it.
        Assert.False(IsBlue(studio.ColorAt(new Vector3(1, 1.5f, 0))));
    }

    [Fact]
    public void A_piece_beside_the_skeleton_is_drawn_and_shows_the_mesh_and_material_that_it_gets_later()
    {
        using var studio = new Studio();
        var body = new SceneObject("body");
        var skeleton = new SceneObject("Root", body);
        var (left, right) = (AddBone(skeleton, "Left", -1), AddBone(skeleton, "Right", 1));
        var hair = Wear(body, "Left", s_red);
        var coat = Wear(body, "Right", s_blue);
        // Wear has bound the coat to the body already. This binds it anew from Root, which is a
        // sibling of the coat's object and not its parent.
        coat.BindTo(skeleton.Transform);
        Assert.True(IsBlue(studio.ColorAt(right.Position)));

        hair.Material = coat.Material;
        Assert.True(IsBlue(studio.ColorAt(left.Position)));

        var tall = Shapes.Box(0.8f);
        // Half the height becomes 0.4 * 4 = 1.6, so a point one metre above the bone is covered
        // only if the new mesh is drawn. The old skin fits, as both boxes have equally many
        // points.
        tall.Points = [.. tall.Points.Select(point => point * new Vector3(1, 4, 1))];
        tall.Skin = hair.Mesh!.Skin;
        hair.Mesh = tall;
        Assert.True(IsBlue(studio.ColorAt(left.Position + Vector3.UnitY)));
    }

    [Fact]
    public void Bounds_follow_the_bones_and_a_missing_bone_counts_as_the_renderer_itself()
    {
        using var world = new TestWorld();
        var body = new SceneObject("body");
        var bone = AddBone(body, "Left", 0);
        var part = Wear(body, "Left", s_red);

        bone.Position = new Vector3(0, 50, 0);
        Assert.True(part.Bounds.Contains(bone.Position));
        Assert.False(part.Bounds.Contains(Vector3.Zero));

        part.Bones = [null];
        Assert.True(part.Bounds.Contains(part.Position));
    }

    [Theory]
    [InlineData("Low")]
    [InlineData("Ultra")]
    public void The_dark_spot_below_somebody_reaches_the_edge_that_they_stand_on_but_no_shoe_and_no_ledge_in_a_cliff(string level)
    {
        using var studio = new Studio(size: 400);
        // Shadows and occlusion would darken the stone as well and blur what the spot does.
        Cameras.Quality = Quality.Named(level)!.Value with { HasShadows = false, HasOcclusion = false };
        Scenery.Main.Air.SunDirection = Vector3.UnitY;
        var stone = new Color(0.5f, 0.5f, 0.5f);
        // The top of this box is the ground at y 0, and its front at z 0 is the cliff. The ledge
        // sticks out of it to z -0.05, with its top at y -0.5.
        studio.AddBox(new Vector3(0, -10, 10), stone, size: 20);
        studio.AddBox(new Vector3(0, -1, 0.45f), stone);   // a ledge, 5 cm deep
        studio.Camera.IsOrthographic = false;
        studio.Camera.FieldOfView = 24;
        studio.Camera.Transform.SetPose(new Vector3(0, 3, -4), Angles.FromEuler(35, 0, 0));

        var person = new SceneObject("person");
        var bone = AddBone(person, "Body", 0);
        var body = Wear(person, "Body", stone);
        body.Mesh!.Footprint = new Bounds(new(-0.6f, 0, -0.1f), new(0.6f, 0.8f, 1.1f));
        // Divides the green with the body's shadow by the green without it, so the light and the
        // colour of the stone cancel out: 1 means no spot, and less means darker.
        float ShareAt(float y, float z)
        {
            body.CastsShadows = true;
            var dark = studio.ColorAt(new Vector3(0, y, z)).G;
            body.CastsShadows = false;
            return dark / studio.ColorAt(new Vector3(0, y, z)).G;
        }

        bone.Position = new Vector3(0, 0.4f, 0.46f);
        // The box begins at z 0.06, so this is open ground, 3 cm from the edge.
        Assert.InRange(ShareAt(0, 0.03f), 0, 0.9f);
        Assert.InRange(ShareAt(-0.5f, -0.025f), 0.98f, 1.02f);

        // On stairs shoes are as low as the ground, since the body follows a slope.
        bone.Position = new Vector3(0, -0.39f, 0.46f);
        // The box now ends at y 0.01, so this point lies on its top, one centimetre above the
        // ground.
        Assert.InRange(ShareAt(0.01f, 0.3f), 0.98f, 1.02f);
    }

    private static Transform AddBone(SceneObject body, string name, float x) =>
        new SceneObject(name, body) { Position = new Vector3(x, 0, 0) }.Transform;

    /// <summary>
    /// Each point has bone 0 with weight 1, so it follows the named bone alone, and the identity as
    /// bind pose centres the box on that bone.
    /// </summary>
    private static SkinnedRenderer Wear(SceneObject body, string bone, Color color)
    {
        var box = Shapes.Box(0.8f);
        box.Skin = new Skin
        {
            BoneNames = [bone],
            BindPoses = [Matrix4x4.Identity],
            Bones = new uint[box.Points.Length],
            Weights = [.. Enumerable.Repeat(Vector4.UnitX, box.Points.Length)],
        };
        var part = new SceneObject("part", body).Add<SkinnedRenderer>();
        part.Mesh = box;
        part.Material = new Material("part") { Color = color };
        part.BindTo(body.Transform);
        return part;
    }

    /// <summary>
    /// Ratios leave room for the light. The comparisons are strict, so black and grey are neither
    /// red nor blue.
    /// </summary>
    private static bool IsRed(Color color) => color.R > color.G * 1.5f && color.R > color.B * 1.5f;
    private static bool IsBlue(Color color) => color.B > color.R * 1.5f && color.B > color.G * 1.3f;
}
