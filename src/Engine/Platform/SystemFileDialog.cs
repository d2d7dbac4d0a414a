/*
 * Opens SDL's save or open dialog and passes the outcome to the request. Show returns before the
 * player has chosen, so what the dialog needs is kept in unmanaged memory and behind a GCHandle
 * until SDL calls Finish, which frees it.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Quorrin.Engine;

/// <summary>The dialog of the player's own desktop.</summary>
internal static unsafe class SystemFileDialog
{
    public static void Show(FileRequest request)
    {
        var filter = (SDL_DialogFileFilter*)NativeMemory.AllocZeroed((nuint)sizeof(SDL_DialogFileFilter));
        filter->name = (byte*)Marshal.StringToCoTaskMemUTF8(request.Filter.Name);
        // Endings png and jpg become png;jpg, the form that SDL expects.
        filter->pattern = (byte*)Marshal.StringToCoTaskMemUTF8(string.Join(';', request.Filter.Endings));
        var waiting = new Waiting(request, (nint)filter);
        // Keeps the record alive while only native code refers to it.
        var handle = GCHandle.ToIntPtr(GCHandle.Alloc(waiting));

        var start = Path.Combine(request.Folder, request.Name);
        if (request.IsSaving) SDL_ShowSaveFileDialog(&Finish, handle, Window.Handle, filter, 1, start);
        else SDL_ShowOpenFileDialog(&Finish, handle, Window.Handle, filter, 1, start, false);
    }

    // Some systems call from a thread of their own.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Finish(nint data, byte** files, int chosenFilter)
    {
        var handle = GCHandle.FromIntPtr(data);
        var waiting = (Waiting)handle.Target!;
        handle.Free();

        var filter = (SDL_DialogFileFilter*)waiting.Filter;
        Marshal.FreeCoTaskMem((nint)filter->name);
        Marshal.FreeCoTaskMem((nint)filter->pattern);
        NativeMemory.Free(filter);

        // Null files mean that the dialog failed; a list that starts with null means that nothing
        // was chosen, and answers null. Only the first path is read.
        if (files == null) FileDialogs.ShowFallback(waiting.Request, SDL_GetError() ?? "no reason given");
        else waiting.Request.Answer(*files == null ? null : Marshal.PtrToStringUTF8((nint)(*files)));
    }

    private sealed record Waiting(FileRequest Request, nint Filter);
}
