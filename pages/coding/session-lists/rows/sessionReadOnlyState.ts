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

/** One that only a newer version can write to is copied as it is stored. Any other lock keeps it from being opened. */
export const canForkSession = (readOnlyReason: string | null | undefined): boolean =>
  !readOnlyReason || readOnlyReason === "store_requires_newer_writer"
