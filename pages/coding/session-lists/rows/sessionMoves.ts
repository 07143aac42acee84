import type { Project } from "#shared/service/code/projects.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"

// What works on this machine needs a folder here, and what works in the cloud a project that may change.

/** Over a target only the types of what is dragged can be read, not the data. */
const LOCAL_SESSION_DRAG_TYPE = "application/x-wendle-local-session"
const CLOUD_SESSION_DRAG_TYPE = "application/x-wendle-cloud-session"

const getSessionDragType = ({ currentHostKind }: CodeSession): string =>
  currentHostKind === "local" ? LOCAL_SESSION_DRAG_TYPE : CLOUD_SESSION_DRAG_TYPE

/** Takes a session along, and nothing else: the browser would add the address of its link. */
export function putSessionInDrag(dataTransfer: DataTransfer, session: CodeSession): void {
  dataTransfer.clearData()
  dataTransfer.setData(getSessionDragType(session), session.id)
  dataTransfer.effectAllowed = "move"
}

/** Null for a project that takes none. */
export function getProjectDragType(project: Project): string | null {
  if (project.kind === "local") return LOCAL_SESSION_DRAG_TYPE
  return project.isReadOnly ? null : CLOUD_SESSION_DRAG_TYPE
}

/** To which projects a session could move. */
export const getOtherProjects = (
  projects: readonly Project[],
  session: CodeSession
): readonly Project[] =>
  projects.filter(
    (project) =>
      project.id !== session.projectId &&
      getProjectDragType(project) === getSessionDragType(session)
  )
