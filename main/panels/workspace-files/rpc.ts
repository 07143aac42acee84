/*
 * Connects the requests of pages to the work on files. Requests about a workspace carry its key,
 * which is turned into a folder here, so pages never choose the root themselves. Reads and
 * searches go through follow, the reads as streams that emit again after changes, while saving
 * runs once.
 */
import { Effect, Layer, Stream, SubscriptionRef } from "effect"
import {
  FilesError,
  FilesRpcs,
  revealPathInFilesViewState,
  updateFilesViewState,
  type FilesViewState
} from "#shared/desktop/modules/index.ts"
import type { DesktopApp } from "../../base/app/index.ts"
import type { Workspaces } from "../modules/index.ts"
import { isSameContent, readContent } from "./content/readContent.ts"
import { saveText } from "./content/saveText.ts"
import { followItem } from "./followItem.ts"
import { findLinkedItem } from "./links/findLinkedItem.ts"
import { followLinkedFile } from "./links/followLinkedFile.ts"
import { makeOpenFileLink, showFileLink } from "./links/makeOpenFileLink.ts"
import { attempt } from "./paths/attempt.ts"
import { makeFileSearch } from "./search/makeFileSearch.ts"
import { isSameListing, readFolder } from "./tree/readFolder.ts"
import { workspaceItemHandlers } from "./workspaceItemHandlers.ts"

export type FilesWorkspaces = Workspaces<FilesViewState, FilesError>

/** Answers the files module for a session. */
export const filesRpcs = Effect.fnUntraced(function* (workspaces: FilesWorkspaces) {
  const { follow } = workspaces
  const folderOf = (key: string) => Effect.map(workspaces.of(key), ({ folder }) => folder)
  const search = yield* makeFileSearch
  // Captured now and provided to the whole layer below, so handlers that need DesktopApp do not
  // ask their callers for it.
  const services = yield* Effect.context<DesktopApp>()
  // One instance for all requests, since it remembers which links are being opened.
  const openFileLink = makeOpenFileLink()

  return FilesRpcs.toLayer({
    ...workspaceItemHandlers(folderOf),
    // Switching drops the old workspace's view state when another arrives, so a page never gets
    // states of both mixed. The current state is emitted first, without waiting for an update.
    Workspace: () =>
      Stream.switchMap(workspaces.changes, ({ key: workspaceKey, folder, viewState }) =>
        Stream.map(SubscriptionRef.changes(viewState), (current) => ({
          workspaceKey,
          folder,
          viewState: current
        }))
      ),
    UpdateViewState: ({ workspaceKey, update }) =>
      workspaces.changeViewState(workspaceKey, (state) => updateFilesViewState(state, update)),
    // Entries are watched too, because a folder's listing changes when something comes or goes in
    // it. A folder that vanishes after the first read shows as empty until it returns.
    Folder: ({ workspaceKey, path }) =>
      follow(workspaceKey, (folder) =>
        followItem({
          folder,
          path,
          withEntries: true,
          read: () => readFolder(folder, path),
          lost: { entries: [], isTruncated: false },
          isSame: isSameListing
        })
      ),
    // Once read, a file that disappears becomes "Unsupported" and the stream goes on; one that
    // cannot be read at first fails.
    File: ({ workspaceKey, path, as }) =>
      follow(workspaceKey, (folder) =>
        followItem({
          folder,
          path,
          read: () => readContent(folder, path, as),
          lost: { _tag: "Unsupported" },
          isSame: isSameContent
        })
      ),
    // The key only selects the folder. What remains is the edit, with the digest that saveText
    // uses to notice a conflict.
    SaveFile: ({ workspaceKey, ...edited }) =>
      Effect.flatMap(folderOf(workspaceKey), (folder) => saveText(folder, edited)),
    SearchNames: ({ workspaceKey, text }) =>
      follow(workspaceKey, (folder) => search.names(folder, text)),
    SearchContent: ({ workspaceKey, text }) =>
      follow(workspaceKey, (folder) => search.content(folder, text)),
    RevealFile: ({ url }) => revealFile(workspaces, url),
    // This and the next two take no key: they work on files of the machine, in the workspace or
    // not.
    LinkedFile: ({ url, as }) => followLinkedFile(url, as),
    OpenFileLink: ({ url, target }) => openFileLink(url, target),
    ShowFileLink: ({ url }) => showFileLink(url)
  }).pipe(Layer.provide(Layer.succeedContext(services)))
})

/** Finds the file that a link means, and shows it in the tree. */
export const revealFile = Effect.fnUntraced(function* (
  { get }: Pick<FilesWorkspaces, "get">,
  url: URL
) {
  // Key, folder and changeViewState come from one read, so the file is looked up and revealed in
  // the same workspace.
  const { key: workspaceKey, folder, changeViewState } = yield* get
  const link = yield* attempt(() => findLinkedItem(folder, url))
  if (link.type === "missing") return yield* new FilesError({ code: "not_found" })
  // Also covers folders and addresses that name no file, not just paths outside.
  if (link.type === "blocked") return yield* new FilesError({ code: "outside_workspace" })
  const { path, lines } = link
  // The path has its links resolved: if "inside" leads to "src", a link to inside/a.ts reveals
  // src/a.ts.
  yield* changeViewState((state) => revealPathInFilesViewState(state, path))
  return { workspaceKey, path, lines }
})
