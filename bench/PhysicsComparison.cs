using System.Numerics;
using KorvelEngine.Samples;
using Quorrin.Engine;

namespace Quorrin.Bench;

/// <summary>An island of still boxes in chunks, with rays, switched chunks and a crowd of moving things.</summary>
public sealed class PhysicsComparison : Comparison
{
    private const int Columns = 110;
    private const int Chunk = 10;

    private readonly List<SceneObject> _chunks = [];

    public override string Name => "physics";
    public override string Summary => "12,100 still boxes: making, switching, rays, and steps with 200 moving bodies";

    public override void Run(Figures figures)
    {
        Loop.Claim();
        _chunks.Clear();
        var loopBytes = BytesOf(() => Frames(100));
        figures.Add("make an island of 12,100 boxes, physics included", Milliseconds(MakeIsland), "ms");
        figures.Add("the first frame of the island", Milliseconds(() => Frames(1)), "ms", aim: 100);
        Frames(10);
        figures.Add("a frame over the resting island", Milliseconds(() => Frames(100)) * 10, "us", aim: 200);
        figures.Add("switch a chunk of 100 boxes off and on", Milliseconds(SwitchChunks) * 1000 / _chunks.Count, "us", aim: 1000);
        figures.Add("1,000 rays", Milliseconds(CastRays), "ms", aim: 4);

        AddCrowd();
        Frames(200);
        figures.Add("a step with 100 walkers and 100 crates", Milliseconds(() => Frames(100)) / 100, "ms", aim: 4);
        // The pools of the solver still grow now and then.
        figures.Add("memory taken in 100 steps", BytesOf(() => Frames(100)) - loopBytes, "bytes", aim: 5000);
        Loop.End();

        Loop.Claim();
        Scenes.Add<FirstSteps>("First Steps");
        Scenes.Load("First Steps");
        figures.Add("thirty seconds of the first scene", Milliseconds(() => Frames(1500)), "ms", aim: 3000);
        Loop.End();
    }

    private void MakeIsland()
    {
        SceneObject.Compose(() =>
        {
            for (var chunk = 0; chunk < Columns * Columns / (Chunk * Chunk); chunk++)
            {
                var corner = new Vector3(chunk % (Columns / Chunk), 0, chunk / (Columns / Chunk)) * Chunk;
                var holder = new SceneObject("chunk") { Position = corner };
                _chunks.Add(holder);
                for (var cell = 0; cell < Chunk * Chunk; cell++) AddCell(holder, cell);
            }
        });
        Quorrin.Engine.Physics.Ray(Vector3.Zero, Vector3.UnitY, out _);
    }

    private static void AddCell(SceneObject chunk, int cell)
    {
        var box = new SceneObject("cell", chunk) { Layer = Layers.Cells };
        box.Transform.LocalPosition = new Vector3(cell % Chunk, cell % 3 * 0.1f, cell / Chunk);
        box.Add<BoxCollider>();
    }

    private void SwitchChunks()
    {
        foreach (var chunk in _chunks) chunk.SetActive(false);
        Quorrin.Engine.Physics.Ray(Vector3.Zero, Vector3.UnitY, out _);
        foreach (var chunk in _chunks) chunk.SetActive(true);
        Quorrin.Engine.Physics.Ray(Vector3.Zero, Vector3.UnitY, out _);
    }

    private static void CastRays()
    {
        var hits = 0;
        for (var i = 0; i < 1000; i++)
        {
            var origin = new Vector3(20 + i * 7 % 70, 20, 20 + i * 13 % 70);
            if (Quorrin.Engine.Physics.Ray(origin, new Vector3(i % 5 - 2, -4, i % 3 - 1), out _)) hits++;
        }

        if (hits != 1000) throw new InvalidOperationException($"Only {hits} of 1,000 rays hit the island.");
    }

    private static void AddCrowd()
    {
        for (var i = 0; i < 100; i++)
        {
            var place = new Vector3(10 + i % 10 * 8, 1, 10 + i / 10 * 8);
            var walker = new SceneObject("walker") { Position = place };
            walker.Add<CapsuleCollider>().Center = Vector3.UnitY;
            walker.Add<Body>().IsUpright = true;
            walker.Add<Wanderer>();

            var crate = new SceneObject("crate") { Position = place + new Vector3(3, 1, 3) };
            crate.Add<BoxCollider>();
            crate.Add<Body>().NeverSleeps = true;
        }
    }

    private static void Frames(int count)
    {
        for (var i = 0; i < count; i++) Loop.Frame(Time.Step);
    }

    private static long BytesOf(Action work)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        work();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    private sealed class Wanderer : Script
    {
        private Body _body = null!;
        private float _turn;

        protected override void OnFirstFrame() => _body = Get<Body>()!;

        protected override void OnPhysicsStep()
        {
            _turn += Time.Step;
            var (z, x) = MathF.SinCos(_turn);
            _body.Velocity = new Vector3(3 * x, _body.Velocity.Y, 3 * z);
        }

        protected override void OnContactBegin(Contact contact) { }
    }
}
