import type { UnsavedMeeting } from "../unsaved-meetings/index.ts"
import type { ActiveRecording } from "./ActiveRecording.ts"

/** What is known of a meeting now, for the disk. */
export const describeMeeting = (
  meeting: UnsavedMeeting,
  recording: ActiveRecording
): UnsavedMeeting => ({
  ...meeting,
  owner: toStoredOwner(recording),
  title: recording.pendingTitle,
  generateTitle: !recording.titleEdited,
  checkpointedAt: new Date().toISOString(),
  transcript: [...(recording.liveStream?.getTranscript() ?? [])]
})

export const toStoredOwner = ({ owner }: ActiveRecording): UnsavedMeeting["owner"] => ({
  userId: owner.userId,
  organizationId: owner.organizationId,
  workspaceId: owner.workspaceId
})
