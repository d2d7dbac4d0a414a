/*
 * Compares pictures of the interface that were updated piece by piece with pictures painted
 * afresh, to find remains of earlier frames. One test makes random changes to a dozen cards and
 * checks after each of them; the other follows a single label through the hover movement of its
 * button. Both take pictures with InterfacePicture and hand them to LargestDifference, which
 * returns the worst deviation of a single byte.
 */
using System.Numerics;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.Engine.Tests.Interface;

public class PaintingTests
{
    // What is mended bit by bit has to look like what is painted all at once, whatever happened before.
    [Fact]
    public void Mending_leaves_no_traces()
    {
        using var world = new InterfaceWorld();
        Window.Size = new Vector2(480, 270);
        // All choices come from this one source in a fixed order, so adding or removing a draw
        // changes the rounds that follow.
        var chance = new Chance(7);
        var widgets = new List<Widget>();
        for (var i = 0; i < 12; i++) widgets.Add(AddSomething(world.Canvas, chance));

        for (var round = 0; round < 40; round++)
        {
            ChangeSomething(world, widgets, chance);
            world.Frame();
            var mended = InterfacePicture.Take(Color.White);

            // Going to another size and back makes the second picture a fresh one to measure the
            // mended one against. The picture taken in between is only painted, not looked at.
            Window.Size = new Vector2(490, 270);
            InterfacePicture.Take(Color.White);
            Window.Size = new Vector2(480, 270);
            var difference = LargestDifference(mended, InterfacePicture.Take(Color.White));
            Assert.True(difference < 24, $"Round {round} left something behind: {difference} of 255 in one pixel.");
        }
    }

    [Fact]
    public void The_name_below_a_button_is_whole_when_the_pointer_has_left()
    {
        using var world = new InterfaceWorld();
        var name = world.Canvas.AddButton("", icon: Icons.Hat).At(100, 100).AddNote("Hats").At(Spot.Bottom, 0, -26);
        name.Color = Color.Black;
        world.Frame();
        var before = InterfacePicture.Take(Color.White);

        // It is painted as a whole while the button is lifted.
        world.MoveTo(130, 130);
        world.Play(0.3f);
        // Changing the colour and painting, then changing it back and painting again, has the
        // label redrawn twice at its lifted place. Leftovers there would show once the button has
        // sunk back.
        name.Color = Color.White;
        InterfacePicture.Take(Color.White);
        name.Color = Color.Black;
        InterfacePicture.Take(Color.White);

        world.MoveTo(900, 900);
        world.Play(0.3f);
        // Nothing may differ here, unlike the random rounds with their limit of 24, because the
        // scene is back in the state of the first picture.
        Assert.Equal(0, LargestDifference(before, InterfacePicture.Take(Color.White)));
    }

    // Smooth edges may come out a shade lighter or darker where a mended place ends.
    private static int LargestDifference(byte[] one, byte[] other)
    {
        // The single & decodes both pictures even if the first fails, which the compiler needs to
        // treat b as assigned. The loop runs over the length of a, so both must have the same
        // size.
        Assert.True(PictureFile.TryDecode(one, out var a) & PictureFile.TryDecode(other, out var b));
        var largest = 0;
        for (var i = 0; i < a!.Bytes.Length; i++) largest = Math.Max(largest, Math.Abs(a.Bytes[i] - b!.Bytes[i]));
        return largest;
    }

    private static Widget AddSomething(Widget parent, Chance chance)
    {
        var card = parent.AddCard(chance.Range(200, 600), chance.Range(100, 500)).At(chance.Range(0, 1400), chance.Range(0, 700));
        card.AddLabel("Something", TextStyle.Heading2);
        card.AddButton("Press", kind: ButtonKind.Primary);
        return card;
    }

    private static void ChangeSomething(InterfaceWorld world, List<Widget> widgets, Chance chance)
    {
        var one = chance.Pick(widgets);
        switch (chance.Range(0, 8))
        {
            case 0: one.AnchoredPosition += new Vector2(chance.Range(-200, 200), 30); break;
            case 1: one.Object.SetActive(!one.Object.IsActive); break;
            case 2: one.Alpha = chance.Value; break;
            case 3: one.Object.MoveToLast(); break;
            // An earlier round may have switched the card off, so inactive labels have to be found
            // too.
            case 4: one.Object.GetBelow<Label>(inactiveToo: true)!.Text = $"{chance.Range(0, 100000)}"; break;
            case 5: one.Transform.Rotate(new Vector3(0, 0, 20)); break;
            case 6: one.Accent = Accent.Battle; break;
            default:
                // The destroyed card leaves the list before a new one joins, so later rounds pick
                // among twelve living cards.
                widgets.Remove(one);
                one.Object.Destroy();
                widgets.Add(AddSomething(world.Canvas, chance));
                break;
        }
    }
}
