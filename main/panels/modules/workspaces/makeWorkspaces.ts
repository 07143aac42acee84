import { Deferred, Effect, Semaphore, Stream, SubscriptionRef } from "effect"
import type { ModuleScope, ModuleStorage } from "../OskaModuleHost.ts"
import type { ViewStateStore } from "./makeViewStateStore.ts"

/** A folder that a session works in, and how a module shows it. */
export interface Workspace<ViewState, Failure> {
  readonly key: string
  readonly folder: string
  readonly viewState: SubscriptionRef.SubscriptionRef<ViewState>
  readonly changeViewState: (change: (state: ViewState) => ViewState) => Effect.Effect<void>
  /** Fails once the session works elsewhere. */
  readonly left: Effect.Effect<never, Failure>
}

export interface WorkspacesOptions<ViewState, Failure> {
  readonly makeStore: (folder: string, storage: ModuleStorage) => ViewStateStore<ViewState>
  /** In the module's own words: the session has no folder here, or works in another one by now. */
  readonly failures: { readonly unavailable: Failure; readonly changed: Failure }
}

export type Workspaces<ViewState, Failure> = Effect.Success<
  ReturnType<typeof makeWorkspaces<ViewState, Failure>>
>

/** Follows a session through its folders. */
export const makeWorkspaces = Effect.fnUntraced(function* <ViewState, Failure>(
  { session, storage }: Pick<ModuleScope, "session" | "storage">,
  { makeStore, failures }: WorkspacesOptions<ViewState, Failure>
) {
  type Known = Workspace<ViewState, Failure>
  const current = yield* SubscriptionRef.make<Known | null>(null)
  const entering = yield* Semaphore.make(1)
  let leave: Effect.Effect<unknown> = Effect.void

  const open = Effect.fnUntraced(function* (folder: string): Effect.fn.Return<Known> {
    const store = makeStore(folder, storage)
    const viewState = yield* SubscriptionRef.make(yield* store.read)
    const left = yield* Deferred.make<never, Failure>()
    yield* leave
    leave = Deferred.fail(left, failures.changed)
    const changeViewState = Effect.fnUntraced(function* (change: (state: ViewState) => ViewState) {
      const before = SubscriptionRef.getUnsafe(viewState)
      const after = change(before)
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

  const enter = (folder: string, isMove: boolean) =>
    entering.withPermit(
      Effect.gen(function* () {
        const known = SubscriptionRef.getUnsafe(current)
        // Whoever asked where the session works may hear it after the session has moved on.
        if (known && (known.folder === folder || !isMove)) return known
        const workspace = yield* open(folder)
        yield* SubscriptionRef.set(current, workspace)
        return workspace
      })
    )

  yield* session.cwdChanges.pipe(
    Stream.runForEach((folder) => enter(folder, true)),
    Effect.catch((error) => Effect.logWarning("The session's folder is not followed", error)),
    Effect.forkScoped
  )

  const get = Effect.suspend((): Effect.Effect<Known, Failure> => {
    const known = SubscriptionRef.getUnsafe(current)
    if (known) return Effect.succeed(known)
    return session.cwd.pipe(
      Effect.mapError(() => failures.unavailable),
      Effect.flatMap((folder) => enter(folder, false))
    )
  })

  /** The workspace with this key, while the session works in it. */
  const of = (key: string): Effect.Effect<Known, Failure> =>
    Effect.filterOrFail(
      get,
      (workspace) => workspace.key === key,
      () => failures.changed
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
      follow: (folder: string) => Stream.Stream<Value, Failure>
    ): Stream.Stream<Value, Failure> =>
      Stream.unwrap(
        Effect.map(of(key), ({ folder, left }) => Stream.interruptWhen(follow(folder), left))
      ),
    /** Does nothing when the session has left the folder: it was meant for that one. */
    changeViewState: (key: string, change: (state: ViewState) => ViewState): Effect.Effect<void> =>
      of(key).pipe(
        Effect.flatMap(({ changeViewState }) => changeViewState(change)),
        Effect.catch(() => Effect.void)
      )
  }
})
