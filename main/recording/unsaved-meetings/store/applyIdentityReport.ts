import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import type { MeetingOwner } from "./unsavedMeeting.ts"

/** Whose meeting is being recorded, and in which sign-in they were seen last. */
export interface RecordingOwner extends MeetingOwner {
  readonly sessionVersion: string | null
}

/** Who is there now. A sign-in's version counts anew in each run of the app. */
export interface IdentityReport extends AccountIdentity {
  readonly sessionVersion: string
}

export interface AppliedReport {
  readonly owner: RecordingOwner
  /** Somebody else has signed in. */
  readonly isAnotherUser: boolean
}

export function applyIdentityReport(owner: RecordingOwner, report: IdentityReport): AppliedReport {
  const { userId, sessionVersion } = report
  if (owner.userId === null) {
    const isSameSession = owner.sessionVersion === sessionVersion
    return { owner: isSameSession ? { ...owner, userId } : owner, isAnotherUser: false }
  }
  if (owner.userId !== userId) return { owner, isAnotherUser: true }
  return { owner: { ...owner, sessionVersion }, isAnotherUser: false }
}

/** Whether the owner is signed in, with the organization and workspace open in which the meeting was recorded. */
export const isSameMeetingOwner = (
  owner: MeetingOwner,
  identity: AccountIdentity | null
): identity is AccountIdentity =>
  identity !== null &&
  owner.userId === identity.userId &&
  owner.organizationId === identity.organizationId &&
  owner.workspaceId === identity.workspaceId
