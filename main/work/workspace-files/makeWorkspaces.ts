/*
 * Keeps the one workspace that a session is in, with the stored view state of its files. A forked
 * fiber enters each folder the session moves to; until one is known, get asks the session itself.
 * Entering another folder fails the left effect of the one before, which ends the streams that
 * follow began there. Callers name a workspace by its key, and a key of an earlier folder fails
 * with workspace_changed.
 */
import { Deferred, Effect, Semaphore, Stream, SubscriptionRef } from "effect"
import { FilesError, type FilesViewState, type filesModule } from "#shared/desktop/modules/index.ts"
import type { ModuleScope } from "../modules/index.ts"
import { makeFilesViewStateStore } from "./view-state/makeFilesViewStateStore.ts"

/** A folder that a session works in. */
export interface Workspace {
  readonly key: string
  readonly folder: string
  readonly viewState: SubscriptionRef.SubscriptionRef<FilesViewState>
  readonly changeViewState: (
    change: (state: FilesViewState) => FilesViewState
  ) => Effect.Effect<void>
  /** Fails once the session works elsewhere. */
  readonly left: Effect.Effect<never, FilesError>
}

export type Workspaces = Effect.Success<ReturnType<typeof makeWorkspaces>>

/** Follows a session through its folders. */
export const makeWorkspaces = Effect.fnUntraced(function* ({
  session,
  storage
}: Pick<ModuleScope<typeof filesModule>, "session" | "storage">) {
  const current = yield* SubscriptionRef.make<Workspace | null>(null)
  // Both the forked fiber and get may enter a folder. One at a time, the second finds what the
  // first has opened instead of opening it again, and leave is not replaced halfway.
  const entering = yield* Semaphore.make(1)
  let leave: Effect.Effect<unknown> = Effect.void

  const open = Effect.fnUntraced(function* (folder: string): Effect.fn.Return<Workspace> {
    const store = makeFilesViewStateStore(folder, storage)
    const viewState = yield* SubscriptionRef.make(yield* store.read)
    const left = yield* Deferred.make<never, FilesError>()
    // The stored state has been read by now, so the old workspace is given up only when the new
    // one is ready to take its place.
    yield* leave
    leave = Deferred.fail(left, new FilesError({ code: "workspace_changed" }))
    const changeViewState = Effect.fnUntraced(function* (
      change: (state: FilesViewState) => FilesViewState
    ) {
      const before = SubscriptionRef.getUnsafe(viewState)
      const after = change(before)
      // A change that returns the very same object is none: nobody is told and nothing is written.
      // An equal copy would count as a change.
      if (after === before) return
      yield* SubscriptionRef.set(viewState, after)
      yield* store.write(after)
    })
    return {
      key: store.workspaceKey,
      folder,
      viewState,
      changeViewState,
      left: Deferred.await(left)
    }
  })

  const enter = (folder: string) =>
    entering.withPermit(
      Effect.gen(function* () {
        const known = SubscriptionRef.getUnsafe(current)
        // Told of the same folder again, the session keeps its workspace, and streams that follow
        // it go on.
        if (known?.folder === folder) return known
        const workspace = yield* open(folder)
        yield* SubscriptionRef.set(current, workspace)
        return workspace
      })
    )

  // If this ends with an error, the current workspace stays, and get goes on answering with it.
  yield* session.cwdChanges.pipe(
    Stream.runForEach(enter),
    Effect.catch((error) => Effect.logWarning("The session's folder is not followed", error)),
    Effect.forkScoped
  )

  const get = Effect.suspend((): Effect.Effect<Workspace, FilesError> => {
    const known = SubscriptionRef.getUnsafe(current)
    if (known) return Effect.succeed(known)
    return session.cwd.pipe(
      Effect.mapError(() => new FilesError({ code: "session_unavailable" })),
      // The session may have moved on meanwhile.
      Effect.flatMap((folder) => {
        const moved = SubscriptionRef.getUnsafe(current)
        return moved ? Effect.succeed(moved) : enter(folder)
      })
    )
  })

  /** The workspace with this key, while the session works in it. */
  const of = (key: string): Effect.Effect<Workspace, FilesError> =>
    Effect.filterOrFail(
      get,
      (workspace) => workspace.key === key,
      () => new FilesError({ code: "workspace_changed" })
    )

  return {
    get,
    of,
    /** This one and each further one. */
    changes: Stream.unwrap(
      Effect.as(
        get,
        Stream.filter(SubscriptionRef.changes(current), (known) => known !== null)
      )
    ),
    /** Follows something in a workspace until the session leaves it. */
    follow: <Value>(
      key: string,
      follow: (folder: string) => Stream.Stream<Value, FilesError>
    ): Stream.Stream<Value, FilesError> =>
      Stream.unwrap(
        Effect.map(of(key), ({ folder, left }) => Stream.interruptWhen(follow(folder), left))
      )
  }
})
