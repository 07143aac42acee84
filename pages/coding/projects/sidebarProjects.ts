/*
 * Remembers which sidebar projects are folded, as a list of closed ids in the page's storage. A
 * toggle reads the list, derives the next one and writes it, then fires a window event that
 * subscribers listen for along with the storage key.
 */
import { subscribeToStoredItem } from "../../base/stored/index.ts"
import { readStoredStringSet, writeStoredStringSet } from "./storedJson.ts"

export const CLOSED_SIDEBAR_PROJECT_IDS_STORAGE_KEY = "code-sidebar-closed-projects"
export const PROJECT_SIDEBAR_OPEN_STATE_EVENT = "oska:code-sidebar-projects"

type PageStorage = Pick<Storage, "getItem" | "setItem" | "removeItem">

/** A project is open until somebody folds it. */
export const isProjectSidebarOpen = (closedIds: readonly string[], projectId: string): boolean =>
  !closedIds.includes(projectId)

/** The same list when nothing changes. */
export function setProjectSidebarOpen(
  closedIds: readonly string[],
  projectId: string,
  isOpen: boolean
): readonly string[] {
  // The same array is a signal: persistProjectSidebarOpenState compares by identity to skip the
  // write.
  if (isProjectSidebarOpen(closedIds, projectId) === isOpen) return closedIds
  // Closing appends, and writeStoredStringSet keeps the last 200: with 201 ids, the project folded
  // longest ago counts as open again.
  return isOpen ? closedIds.filter((id) => id !== projectId) : [...closedIds, projectId]
}

/** False when it could not be kept. */
export function persistProjectSidebarOpenState(
  storage: PageStorage,
  closedIds: readonly string[],
  projectId: string,
  isOpen: boolean
): boolean {
  const next = setProjectSidebarOpen(closedIds, projectId, isOpen)
  if (next === closedIds) return true
  const isKept = writeStoredStringSet(storage, CLOSED_SIDEBAR_PROJECT_IDS_STORAGE_KEY, next)
  // The browser's storage event doesn't reach the window that wrote, so this one needs an event of
  // its own. After a failed write there is nothing new to read.
  if (isKept && typeof window !== "undefined") {
    window.dispatchEvent(new Event(PROJECT_SIDEBAR_OPEN_STATE_EVENT))
  }
  return isKept
}

export const readClosedSidebarProjectIds = (storage: Pick<Storage, "getItem">): readonly string[] =>
  readStoredStringSet(storage, CLOSED_SIDEBAR_PROJECT_IDS_STORAGE_KEY)

export function toggleStoredProjectSidebarOpenState(
  storage: PageStorage | null | undefined,
  projectId: string
): boolean {
  if (!storage) return false
  const closedIds = readClosedSidebarProjectIds(storage)
  const isOpen = isProjectSidebarOpen(closedIds, projectId)
  return persistProjectSidebarOpenState(storage, closedIds, projectId, !isOpen)
}

export const subscribeToStoredProjectSidebarOpenState = (onChange: () => void): (() => void) =>
  subscribeToStoredItem(
    { key: CLOSED_SIDEBAR_PROJECT_IDS_STORAGE_KEY, event: PROJECT_SIDEBAR_OPEN_STATE_EVENT },
    onChange
  )
