namespace KorvelEngine.Game;

/// <summary>The outcome of a request to a server: either a result, or an error.</summary>
public sealed class ResultWrapper<T>(T? result, Exception? exception)
{
    public T? Result { get; } = result;

    /// <summary>Null when all went well. <see cref="MasterServerError.Explain"/> has words for the player.</summary>
    public Exception? Exception { get; } = exception;

    public void Deconstruct(out T? result, out Exception? error)
    {
        result = Result;
        error = Exception;
    }
}

/// <summary>The callback of a request. One of the two is null. Called on the main thread.</summary>
public delegate void Finish<in T>(T? reply, Exception? error);
