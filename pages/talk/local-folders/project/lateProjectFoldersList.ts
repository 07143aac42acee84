/*
 * Loads the project's folder list by dynamic import, not with its importers.
 */
import { createLateComponent } from "../../../base/design-system/index.ts"

export const ProjectFoldersList = createLateComponent<{ readonly projectId: string }>(
  async () => (await import("./ProjectFoldersList.tsx")).ProjectFoldersList
)
