/*
 * Reports how much storage is in use, clears away leftover worktrees and hands imports on to their
 * job. Reading or refreshing the usage also adds "storage" to what the caller follows.
 */
import { rm } from "node:fs/promises"
import { join } from "node:path"
import type { storageMethods } from "#shared/desktop/agent-runtime/storage.ts"
import { listWorktreeFolders, worktreeId } from "../machine/measureStorage.ts"
import { readWorktreeState, removeWorktree } from "../machine/worktrees.ts"
import { readImportJob, startImport } from "../sessions/importSessions.ts"
import type { HandlersOf } from "./Handlers.ts"

export const storageHandlers: HandlersOf<typeof storageMethods> = {
  "storage/usage/read": (_, { storage }, { follows }) => {
    follows.add("storage")
    return storage.read()
  },
  "storage/usage/refresh": ({ waitForSessionIds }, { storage }, { follows }) => {
    follows.add("storage")
    // Only whether `waitForSessionIds` was sent matters here, not which ids it holds.
    return { scanId: storage.refresh(waitForSessionIds !== undefined) }
  },
  "storage/leftovers/remove": async (
    { worktreeIds, folderIds, withChanges = false },
    { home, store, storage }
  ) => {
    const removed: string[] = []
    const kept: { id: string; reason: "uncommitted" }[] = []
    // Goes through the folders on disk and compares their ids, so no path is ever built from the
    // request and an unknown id does nothing.
    for (const path of listWorktreeFolders(join(home, "worktrees"))) {
      const id = worktreeId(path)
      const isWanted = worktreeIds.includes(id) || folderIds.includes(id)
      // A wanted folder that still has users is skipped and appears in neither list.
      if (!isWanted || store.usersOf(path).length > 0) continue
      const state = await readWorktreeState(path)
      // Git knows what would be lost. What it no longer knows goes as its owner has asked.
      const isOurs = state === "broken" || state === "unknown"
      if (isOurs) await rm(path, { recursive: true, force: true })
      if (isOurs || (await removeWorktree(path, withChanges))) removed.push(id)
      else kept.push({ id, reason: "uncommitted" })
    }
    // Runs after the loop, so the new scan starts when the folders are gone.
    storage.refresh(true)
    return { removed, kept }
  },
  "imports/start": ({ harnesses }, runtime) => ({ job: startImport(runtime, harnesses) }),
  "imports/read": (_, { store }) => readImportJob(store)
}
