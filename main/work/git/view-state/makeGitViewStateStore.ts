/*
 * Keeps the view states of all folders in one stored record, with an entry for each resolved
 * folder path. Reading falls back to a fresh view state when the record or the entry does not
 * decode.
 */
import { Effect, Option, Schema } from "effect"
import { resolve } from "node:path"
import { createGitViewState, GitViewState } from "#shared/desktop/modules/index.ts"
import type { ModuleStorage } from "../../modules/index.ts"

/**
 * The entries stay plain JSON here, so one that no longer fits the view's schema does not spoil
 * the others.
 */
const StoredViews = Schema.Record(Schema.String, Schema.Json)

const decodeViews = Schema.decodeUnknownOption(StoredViews)
const decodeView = Schema.decodeUnknownOption(GitViewState)

/**
 * "/a/b/" and "/a/./b" both give "/a/b". Links are not followed.
 */
export const gitWorkspaceKey = (workingDirectory: string): string => resolve(workingDirectory)

/** How the changes of each folder were looked at: a session may come back to one. */
export function makeGitViewStateStore(workingDirectory: string, storage: ModuleStorage) {
  const workspaceKey = gitWorkspaceKey(workingDirectory)
  return {
    workspaceKey,
    read: Effect.map(storage.read, (stored): GitViewState =>
      decodeViews(stored).pipe(
        Option.flatMap((views) => decodeView(views[workspaceKey])),
        Option.getOrElse(createGitViewState)
      )
    ),
    // Copies the other folders' entries and replaces its own; a record that does not decode starts
    // again from an empty one.
    write: (state: GitViewState) =>
      storage.update((stored) => ({
        ...Option.getOrElse(decodeViews(stored), () => ({})),
        [workspaceKey]: Schema.encodeSync(GitViewState)(state)
      }))
  }
}
