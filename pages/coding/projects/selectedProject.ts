/*
 * Keeps one chosen project id per user, workspace and organization in a synced store, for React
 * components to read and change. The hook takes the three ids from the signed-in session, so a
 * change of any of them leads to another entry. While isHydrated is false, a null id does not yet
 * mean that nothing was chosen.
 */
import { useCallback } from "react"
import { defineLocalSyncedStore } from "#shared/desktop/synced-store/index.ts"
import { useLocalSyncedStore } from "../../base/desktop-api/index.ts"
import { useAuthenticatedSession } from "../../service/account/index.ts"

interface SelectedProjectScope {
  readonly organizationId: string
  readonly workspaceId: string
  /** Two people may work in one workspace on the same machine. */
  readonly userId: string
}

/** The project that new sessions begin in. */
export const selectedProjectStore = defineLocalSyncedStore<
  string | null,
  readonly [SelectedProjectScope]
>({
  key: "code-selected-project",
  // Ids o1, w1 and u1 give the scope o1/w1/u1.
  scopeKey: ({ organizationId, workspaceId, userId }) =>
    [organizationId, workspaceId, userId].join("/"),
  defaultValue: null,
  // Null is the default and not a valid stored value: clearing removes the entry instead of
  // writing null.
  isValue: (stored) => typeof stored === "string"
})

export interface SelectedProject {
  readonly selectedProjectId: string | null
  /** False until the main process has told what is stored. */
  readonly isHydrated: boolean
  readonly selectProject: (projectId: string) => void
  readonly clearSelectedProject: () => void
}

export function useSelectedProjectId(): SelectedProject {
  const { organization, workspace, user } = useAuthenticatedSession().session
  const { value, isHydrated, setItem, removeItem } = useLocalSyncedStore(selectedProjectStore, {
    organizationId: organization.id,
    workspaceId: workspace.id,
    userId: user.id
  })
  return {
    selectedProjectId: value,
    isHydrated,
    selectProject: useCallback((projectId: string) => setItem(projectId), [setItem]),
    clearSelectedProject: removeItem
  }
}
