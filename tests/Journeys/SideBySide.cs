// A game without a GPU keeps two cores busy, and some journeys play two games. With more at once, pictures would come late.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.Collections, MaxThreads = 3)]
