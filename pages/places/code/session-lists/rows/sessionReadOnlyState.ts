import type { Project } from "#shared/service/code/projects.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"

export interface SessionReadOnlyInputs {
  readonly project: Project | undefined
  readonly session: Pick<CodeSession, "isArchived" | "readOnlyReason"> | undefined
  readonly canUseSessionArchiving: boolean
}

/** Whether a session can still be changed, and if not, what stands in the way. */
export interface SessionReadOnlyState {
  readonly isProjectReadOnly: boolean
  readonly isArchived: boolean
  readonly lockedReason: string | null
  readonly canFork: boolean
  readonly canChange: boolean
}

export function sessionReadOnlyState({
  project,
  session,
  canUseSessionArchiving
}: SessionReadOnlyInputs): SessionReadOnlyState {
  const isProjectReadOnly = project !== undefined && isReadOnlyProject(project)
  const isArchived = canUseSessionArchiving && session?.isArchived === true
  const lockedReason = session?.readOnlyReason ?? null
  return {
    isProjectReadOnly,
    isArchived,
    lockedReason,
    canFork: canForkSession(lockedReason),
    canChange: project !== undefined && !isProjectReadOnly && !isArchived && lockedReason === null
  }
}

/** Folders of this machine are the user's own, whatever their project in the cloud allows. */
export const isReadOnlyProject = (project: Project): boolean =>
  project.kind === "cloud" && project.isReadOnly

/** Whoever may not write in a session can write in a copy, if this version can read it at all. */
export const canForkSession = (readOnlyReason: string | null | undefined): boolean =>
  readOnlyReason !== "store_requires_newer_writer"
