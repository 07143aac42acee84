/*
 * Turns a workspace key and a path into a path on the disk, then hands it to the caller, to an
 * editor or to the desktop. Each request that names an item first asks `folderOf` for its folder,
 * so nothing is looked up once that fails. Opening goes through `findItem`, while telling the path
 * and revealing go through `findItemItself`.
 */
import { Effect } from "effect"
import { lstat } from "node:fs/promises"
import { pathToFileURL } from "node:url"
import type { EditorId } from "#shared/desktop/links/index.ts"
import { FilesError } from "#shared/desktop/modules/index.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { findInstalledEditors, openInEditor } from "../../desktop/shell/index.ts"
import { attempt } from "./paths/attempt.ts"
import { findItem, findItemItself, findPlace, type WorkspaceItem } from "./paths/findItem.ts"

interface AskedItem {
  readonly workspaceKey: string
  readonly path: string
}

/**
 * Answers `WorkspaceItemRpcs` for a module that shows items of a folder. `folderOf` gives the folder of a key
 * for as long as the session works there. `namesGone`: an item that was deleted still has the path that it had.
 */
export function workspaceItemHandlers(
  folderOf: (workspaceKey: string) => Effect.Effect<string, FilesError>,
  { namesGone = false } = {}
) {
  const findPath = (
    { workspaceKey, path }: AskedItem,
    findIn: (folder: string, path: string) => Promise<string>
  ) => Effect.flatMap(folderOf(workspaceKey), (folder) => attempt(() => findIn(folder, path)))
  // Looks up the path, then checks that something is there: `lstat` rejects for a missing item. It
  // doesn't follow links, so a link whose target is gone still counts as there.
  const find = (
    asked: AskedItem,
    findIn: (folder: string, path: string) => Promise<WorkspaceItem>
  ) =>
    findPath(asked, async (folder, path) => {
      const item = await findIn(folder, path)
      await lstat(item.path)
      return item.path
    })

  return {
    // Just these two codes mean that the item is gone; other failures reach the caller. With
    // `namesGone` the path then comes from `findPlace`, without the `lstat` check, else the answer
    // is null.
    WorkspaceItemPath: (item: AskedItem) =>
      find(item, findItemItself).pipe(
        Effect.catchIf(
          ({ code }) => code === "not_found" || code === "not_directory",
          () => (namesGone ? findPath(item, findPlace) : Effect.succeed(null))
        ),
        Effect.map((path) => (path === null ? null : { url: pathToFileURL(path), path }))
      ),
    InstalledEditors: () => findInstalledEditors,
    OpenWorkspaceItemInEditor: Effect.fnUntraced(function* ({
      editor,
      ...item
    }: AskedItem & { readonly editor: EditorId }) {
      return yield* openInEditor(editor, { path: yield* find(item, findItem), lines: null })
    }),
    OpenWorkspaceItem: Effect.fnUntraced(function* (item: AskedItem) {
      // A failed lookup stays an error; only a rejected `files.open` becomes "no_application".
      const path = yield* find(item, findItem)
      const { files } = yield* DesktopApp
      return yield* Effect.match(
        Effect.tryPromise(() => files.open(path)),
        { onSuccess: () => "opened" as const, onFailure: () => "no_application" as const }
      )
    }),
    RevealWorkspaceItem: Effect.fnUntraced(function* (item: AskedItem) {
      const path = yield* find(item, findItemItself)
      const { files } = yield* DesktopApp
      yield* Effect.tryPromise({
        try: () => files.reveal(path),
        catch: () => new FilesError({ code: "action_failed" })
      })
    })
  }
}
