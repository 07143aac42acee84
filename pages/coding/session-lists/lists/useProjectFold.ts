/*
 * Reads whether a project is folded out from local storage and writes changes back there, so views
 * of the same project agree.
 */
import { useSyncExternalStore } from "react"
import {
  isProjectSidebarOpen,
  persistProjectSidebarOpenState,
  readClosedSidebarProjectIds,
  subscribeToStoredProjectSidebarOpenState
} from "../../projects/index.ts"

/** Whether the sidebar shows a project's sessions, and how to change that. */
export function useProjectFold(projectId: string) {
  const isOpen = useSyncExternalStore(subscribeToStoredProjectSidebarOpenState, () =>
    isProjectSidebarOpen(readClosedSidebarProjectIds(localStorage), projectId)
  )
  const onOpenChange = (isOpen: boolean): void => {
    // Read anew at each change, so that folds stored since the last render are kept.
    const closedIds = readClosedSidebarProjectIds(localStorage)
    persistProjectSidebarOpenState(localStorage, closedIds, projectId, isOpen)
  }
  return { isOpen, onOpenChange }
}
