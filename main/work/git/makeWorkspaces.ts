/*
 * Keeps the workspace that a session is in now in one ref, and gives it out only to callers that
 * name its key. A background fiber turns the session's folder changes into workspaces, and the
 * first caller does the same if the ref is still empty. Lookups, followed streams and view-state
 * updates all compare their key with the ref, so work begun for one folder does not carry over to
 * the next.
 */
import { Effect, Stream, SubscriptionRef } from "effect"
import { GitError, type gitModule, type GitViewState } from "#shared/desktop/modules/index.ts"
import type { ModuleScope } from "../modules/index.ts"
import { makeGitViewStateStore } from "./view-state/makeGitViewStateStore.ts"

/** A folder that a session works in. */
export interface Workspace {
  readonly workspaceKey: string
  readonly folder: string
  readonly viewState: GitViewState
}

export type Workspaces = Effect.Success<ReturnType<typeof makeWorkspaces>>

/** Follows a session through its folders. */
export const makeWorkspaces = Effect.fnUntraced(function* ({
  session,
  storage
}: Pick<ModuleScope<typeof gitModule>, "session" | "storage">) {
  const current = yield* SubscriptionRef.make<Workspace | null>(null)

  const enter = Effect.fnUntraced(function* (folder: string): Effect.fn.Return<Workspace> {
    const { workspaceKey, read } = makeGitViewStateStore(folder, storage)
    const known = SubscriptionRef.getUnsafe(current)
    // The same folder again keeps the object in the ref. A view state set meanwhile is not
    // replaced by a stored one, and the listeners hear of no change.
    if (known?.workspaceKey === workspaceKey) return known
    const workspace = { workspaceKey, folder, viewState: yield* read }
    // Set only after the stored view is read, so a workspace in the ref has its view state. Until
    // then the earlier key still counts.
    yield* SubscriptionRef.set(current, workspace)
    return workspace
  })
  // Runs until the surrounding scope closes. A failure ends the following with a warning, and the
  // last workspace stays in the ref.
  yield* session.cwdChanges.pipe(
    Stream.runForEach(enter),
    Effect.catch((error) => Effect.logWarning("The session's folder is not followed", error)),
    Effect.forkScoped
  )

  // Suspended, so that the ref is looked at on each run and not once when this is built.
  const get = Effect.suspend((): Effect.Effect<Workspace, GitError> => {
    const known = SubscriptionRef.getUnsafe(current)
    if (known) return Effect.succeed(known)
    return session.cwd.pipe(
      Effect.mapError(() => new GitError({ code: "workspace_unavailable" })),
      // The session may have moved on meanwhile.
      Effect.flatMap((folder) => {
        const moved = SubscriptionRef.getUnsafe(current)
        return moved ? Effect.succeed(moved) : enter(folder)
      })
    )
  })

  /** The workspace with this key, while the session works in it. */
  const of = (key: string): Effect.Effect<Workspace, GitError> =>
    Effect.filterOrFail(
      get,
      ({ workspaceKey }) => workspaceKey === key,
      () => new GitError({ code: "workspace_changed" })
    )

  /** This one and each further one. */
  const changes = Stream.unwrap(
    Effect.as(
      get,
      Stream.filter(SubscriptionRef.changes(current), (known) => known !== null)
    )
  )

  return {
    of,
    changes,
    /** Follows something in a workspace until the session leaves it. */
    follow: <Value>(
      key: string,
      follow: (folder: string) => Stream.Stream<Value, GitError>
    ): Stream.Stream<Value, GitError> =>
      Stream.unwrap(
        Effect.map(of(key), ({ folder }) => {
          // The check runs for the present workspace and for each later value of the ref. While
          // "/a" is followed, a new view state for "/a" passes; a move to "/b" makes the check
          // fail with "workspace_changed", and that failure ends the followed stream.
          const left = Stream.runForEach(changes, () => of(key))
          return Stream.interruptWhen(follow(folder), left)
        })
      ),
    // The ref changes first, then the storage. The key is compared again inside the update, since
    // the session may move between the lookup and the update; the write still goes to the entry of
    // the folder that was looked up.
    setViewState: (key: string, viewState: GitViewState): Effect.Effect<void> =>
      of(key).pipe(
        Effect.flatMap(({ folder }) =>
          Effect.andThen(
            SubscriptionRef.update(current, (now) =>
              now?.workspaceKey === key ? { ...now, viewState } : now
            ),
            makeGitViewStateStore(folder, storage).write(viewState)
          )
        ),
        // It was meant for a folder that the session has left.
        Effect.catch(() => Effect.void)
      )
  }
})
