/*
 * Maps each call of the git module to a reading or a change. Streams go through follow, which
 * gives them the folder for a workspace key; local changes, branches and comparisons then read
 * from that folder. View states live in the workspaces, and saving a file first resolves the
 * repository's root.
 */
import { Effect, Layer, Stream, SubscriptionRef } from "effect"
import { FilesError, GitError, GitRpcs, type GitViewState } from "#shared/desktop/modules/index.ts"
import type { DesktopApp } from "../../base/app/index.ts"
import type { Workspaces } from "../modules/index.ts"
import { workspaceItemHandlers } from "../workspace-files/index.ts"
import { makeBaseChanges } from "./comparison/makeBaseChanges.ts"
import type { Git } from "./makeGit.ts"
import { makeLocalChanges } from "./makeLocalChanges.ts"
import { lookEachTurn } from "./watch/lookEachTurn.ts"
import { saveWorkingFile } from "./working-files/saveWorkingFile.ts"

/** Answers the git module for a session. */
export const gitRpcs = Effect.fnUntraced(function* (
  git: Git,
  workspaces: Workspaces<GitViewState, GitError>
) {
  const { follow, changes: known } = workspaces
  // Made once for all calls, outside the handlers: made inside them, each caller would start its
  // own status readings.
  const local = yield* makeLocalChanges(
    git,
    Stream.map(known, ({ folder }) => folder)
  )
  const branches = makeBaseChanges(git)
  // Captured now and provided to the finished layer, so whoever builds that layer need not supply
  // these services again.
  const services = yield* Effect.context<DesktopApp>()

  // Asks git at each call and keeps nothing, since a repository may come or go between calls.
  // Having none is a failure here, so callers never handle a null root.
  const rootOf = Effect.fnUntraced(function* (
    workspaceKey: string
  ): Effect.fn.Return<string, GitError> {
    const repository = yield* git.findRepository((yield* workspaces.of(workspaceKey)).folder)
    return repository?.root ?? (yield* new GitError({ code: "workspace_unavailable" }))
  })

  return GitRpcs.toLayer({
    // Changes are named from the repository's root, and so are their files.
    ...workspaceItemHandlers(
      (workspaceKey) =>
        Effect.mapError(
          rootOf(workspaceKey),
          ({ code }) =>
            new FilesError({ code: code === "workspace_changed" ? code : "session_unavailable" })
        ),
      { namesGone: true }
    ),
    // A switch of workspace drops the view state stream of the one before. The key goes out with
    // each state, so a state can be matched to its workspace.
    Workspace: () =>
      Stream.switchMap(known, ({ key: workspaceKey, viewState }) =>
        Stream.map(SubscriptionRef.changes(viewState), (current) => ({
          workspaceKey,
          viewState: current
        }))
      ),
    SetViewState: ({ workspaceKey, viewState }) =>
      workspaces.changeViewState(workspaceKey, () => viewState),
    Changes: ({ workspaceKey }) => follow(workspaceKey, local.changes),
    Diff: ({ workspaceKey, group, path }) =>
      follow(workspaceKey, (folder) => local.diff(folder, group, path)),
    // A folder without a repository has an empty list of branches, not a failure.
    Branches: ({ workspaceKey }) =>
      follow(workspaceKey, (folder) =>
        git.followRepository(folder).pipe(
          lookEachTurn((repository) =>
            repository ? git.listBranches(repository.root) : Effect.succeed([])
          ),
          Stream.changes
        )
      ),
    Comparison: ({ workspaceKey, base }) =>
      follow(workspaceKey, (folder) => branches.comparison(folder, base)),
    ComparisonDiff: ({ workspaceKey, base, path }) =>
      follow(workspaceKey, (folder) => branches.diff(folder, base, path)),
    // The root is found first, so without a repository nothing gets as far as saving.
    SaveWorkingFile: ({ workspaceKey, ...edited }) =>
      Effect.flatMap(rootOf(workspaceKey), (root) => saveWorkingFile(root, edited))
  }).pipe(Layer.provide(Layer.succeedContext(services)))
})
