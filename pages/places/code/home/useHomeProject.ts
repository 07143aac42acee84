import { useState } from "react"
import type { Project } from "#shared/service/code/projects.ts"
import { useHasLastedFor } from "../../../base/wake/index.ts"
import {
  getWritableProjectSelection,
  useGetSystemDefaultProject,
  useListProjects,
  useSelectedProjectId
} from "../../../coding/projects/index.ts"
import { useHasCodeFeature } from "../../../coding/session-lists/index.ts"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import { extractProcedureErrorDetails } from "../../../service/query/index.ts"

export interface HomeProject {
  /** Where the next session begins. Undefined while that is not decided, and where there is none. */
  readonly project: Project | undefined
  readonly isDeciding: boolean
  /** For sessions without a project. Undefined where there are none. */
  readonly defaultProject: Project | undefined
  readonly list: ReturnType<typeof useListProjects>
  /** Null for none. */
  readonly chooseProject: (projectId: string | null) => void
}

/** The cloud may be far away, and the folders of this machine are here. */
const PATIENCE_MS = 1000

/** The project that was chosen last, else sessions without one, else the first there is. */
export function useHomeProject(): HomeProject {
  const { selectedProjectId, isHydrated, selectProject, clearSelectedProject } =
    useSelectedProjectId()
  const list = useListProjects()
  const byDefault = useGetSystemDefaultProject({
    enabled: useHasCodeFeature("create-projectless-sessions")
  })
  const projects = list.data ?? []
  const known = byDefault.data ? [byDefault.data, ...projects] : projects
  const listed = known.find(({ id }) => id === selectedProjectId)
  // It may stand on a page that nobody has read yet.
  const further = useCodeQuery(
    (code) => code.projects.byId.queryOptions({ id: selectedProjectId ?? "" }),
    {
      isEnabled: selectedProjectId !== null && !list.isLoading && !listed
    }
  )
  const isGone = extractProcedureErrorDetails(further.error)?.code === "NOT_FOUND"
  const selectedProject =
    listed ?? (selectedProjectId === null || isGone ? undefined : further.data)

  // What answers late must not change the place of a message that is being written.
  const [shownId, setShownId] = useState<string | null>(null)
  const shownProject = known.find(({ id }) => id === shownId)
  const project = getWritableProjectSelection({
    selectedProject: selectedProject ?? shownProject,
    defaultProject: byDefault.data,
    projects
  })
  const isDefaultLate = useHasLastedFor(byDefault.isLoading, PATIENCE_MS)
  const isReading =
    list.isLoading ||
    // What was chosen is in a folder, or would have been found. A message must not go somewhere else.
    (list.foldersMissing === "coming" && (!project || (further.isError && !isGone))) ||
    further.isLoading ||
    (byDefault.isLoading && !(isDefaultLate && project))
  const isChosen = project !== undefined && [selectedProjectId, shownId].includes(project.id)
  const isDecided = isHydrated && (isChosen || !isReading)
  if (isDecided && project && project.id !== shownId) setShownId(project.id)

  return {
    project: isDecided ? project : undefined,
    isDeciding: !isDecided,
    defaultProject: byDefault.data,
    list,
    chooseProject(projectId) {
      setShownId(projectId)
      if (projectId === null) clearSelectedProject()
      else selectProject(projectId)
    }
  }
}
