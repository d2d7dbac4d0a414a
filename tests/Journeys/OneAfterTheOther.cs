// Each journey wants the machine for itself, or pictures would come late.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
