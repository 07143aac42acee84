/*
 * Turns a folder of this machine into a project. The returned action asks the given chooser for a
 * path, has the service create the project, puts it into the query cache and only then hands it to
 * the caller. A cancelled choice ends quietly, while a failure is logged and shown as a toast
 * instead of reaching whoever called.
 */
import { useState } from "react"
import { getLocalFolderMentionLabel } from "#shared/helpers/local-folders/index.ts"
import type { Project } from "#shared/service/code/projects.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { readRefusal } from "../../../coding/failures/index.ts"
import { addProjectToCache } from "../../../coding/projects/index.ts"
import { useCodeTRPCClient } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"

/** Gives null when the user picks none. */
export type ChooseFolder = () => Promise<string | null>

export interface AddFolder {
  /** Asks for a folder, which then is a project. Null where pages can't reach this machine. */
  readonly addFolder: (() => Promise<void>) | null
  readonly isAdding: boolean
}

export function useAddFolder(
  choose: ChooseFolder | null,
  onAdded: (project: Project) => void
): AddFolder {
  const t = useTranslations("Code.home")
  const { projects } = useCodeTRPCClient()
  const [isAdding, setIsAdding] = useState(false)
  // Stands below the hooks, so that their order holds when the chooser comes or goes between
  // renders.
  if (!choose) return { addFolder: null, isAdding: false }

  const addFolder = async (): Promise<void> => {
    // The dialog of the system stands there already.
    if (isAdding) return
    setIsAdding(true)
    try {
      const rootPath = await choose()
      if (rootPath === null) return
      const name = getLocalFolderMentionLabel(rootPath)
      const project = await projects.createLocal.mutate({ rootPath, name })
      addProjectToCache(queryClient, project)
      onAdded(project)
    } catch (error) {
      logFailure("A folder could not become a project", { error })
      // Only this code gets its own text. A chooser or an `onAdded` that throws ends in
      // "folder_failed" as well.
      const isRuntimeMissing = readRefusal(error)["code"] === "SERVICE_UNAVAILABLE"
      toast.error(t(isRuntimeMissing ? "no_runtime" : "folder_failed"))
    } finally {
      // Runs after the early return for a cancelled choice too, or no folder could be added
      // afterwards.
      setIsAdding(false)
    }
  }
  return { addFolder, isAdding }
}
