using Quorrin.Engine;

namespace KorvelEngine.Game;

// What turns a request that may throw into a result, a log line and a call on the main thread.
public partial class SingletonMasterClient
{
    /// <summary>Never fails. A <paramref name="finish"/> that throws on success is called again, with its own error.</summary>
    public static Task<ResultWrapper<T>> RunTask<T>(Task<T?> task, Finish<T>? finish = null) => Detach(async () =>
    {
        ResultWrapper<T> answer;
        try
        {
            answer = new(await task, null);
        }
        catch (Exception error)
        {
            answer = new(default, error);
        }

        Deliver(answer, finish);
        return answer;
    });

    /// <summary>Gives null when all went well.</summary>
    public static Task<Exception?> RunTask(Task task, Action<Exception?>? finish = null) => Detach(async () =>
    {
        Exception? failure = null;
        try
        {
            await task;
        }
        catch (Exception error)
        {
            failure = error;
        }

        Deliver(new ResultWrapper<object>(null, failure), finish == null ? null : (_, error) => finish(error));
        return failure;
    });

    /// <summary>Gives the default after a failure, which is logged.</summary>
    public static async Task<T?> RunTaskAwaitable<T>(Task<T?> task) => (await RunTask(task)).Result;

    public static Task RunTaskAwaitable(Task task) => RunTask(task);

    /// <summary>The action runs on the thread pool, <paramref name="finish"/> on the main thread.</summary>
    public static void Run(Func<Task> action, Action<Exception?>? finish = null) => _ = RunTask(Task.Run(action), finish);

    /// <inheritdoc cref="Run(Func{Task}, Action{Exception})"/>
    public static void Run<T>(Func<Task<T?>> action, Finish<T>? finish = null) => _ = RunTask(Task.Run(action), finish);

    // A reply may change who is signed in, so it is processed even when the screen that sent the request has gone, and its routine with
    // it.
    private static Task<T> Detach<T>(Func<Task<T>> work)
    {
        Task<T> task = null!;
        Routine.Start(async () =>
        {
            task = work();

            // Its error is for whoever awaits the task.
            await ((Task)task).ConfigureAwait(ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing);
        });
        return task;
    }

    private static void Deliver<T>(ResultWrapper<T> answer, Finish<T>? finish)
    {
        // A cancelled request is no error. All are cancelled when the game ends.
        // A refusal is play, and its stack would only hide the true errors.
        if (MasterServerError.IsRefusal(answer.Exception)) Log.Error($"The master server says no: {answer.Exception!.Message}");
        else if (answer.Exception is not (null or OperationCanceledException)) Log.Exception(answer.Exception);
        if (finish == null || Call(finish, answer.Result, answer.Exception) is not { } fault) return;

        if (answer.Exception == null) Call(finish, default, fault);
    }

    /// <summary>Logs and returns what the handler throws.</summary>
    private static Exception? Call<T>(Finish<T> finish, T? reply, Exception? error)
    {
        try
        {
            finish(reply, error);
            return null;
        }
        catch (Exception fault)
        {
            Log.Exception(fault);
            return fault;
        }
    }
}
