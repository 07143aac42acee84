import { Effect, Option, Schema } from "effect"
import { resolve } from "node:path"
import { createFilesViewState, FilesViewState } from "#shared/desktop/modules/index.ts"
import type { ModuleStorage } from "../../modules/index.ts"

const decodeViews = Schema.decodeUnknownOption(Schema.Record(Schema.String, Schema.Json))
const decodeView = Schema.decodeUnknownOption(FilesViewState)
const encodeView = Schema.encodeSync(FilesViewState)

const viewsIn = (stored: unknown): Readonly<Record<string, Schema.Json>> =>
  Option.getOrElse(decodeViews(stored), () => ({}))

/** Names a folder to pages, and in what is stored. */
export const filesWorkspaceKey = (folder: string): string => resolve(folder)

/** How the tree of a folder was left. A session that comes back to one finds it so. */
export function makeFilesViewStateStore(folder: string, storage: ModuleStorage) {
  const workspaceKey = filesWorkspaceKey(folder)
  return {
    workspaceKey,
    read: Effect.map(storage.read, (stored) =>
      Option.getOrElse(decodeView(viewsIn(stored)[workspaceKey]), createFilesViewState)
    ),
    write: (state: FilesViewState): Effect.Effect<void> =>
      storage.update((stored) => ({ ...viewsIn(stored), [workspaceKey]: encodeView(state) }))
  }
}
