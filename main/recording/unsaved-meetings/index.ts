export { forkUtilityProcessChannel } from "./artifacts/encoderChannel.ts"
export {
  getSessionFolder,
  getSessionsFolder,
  prepareUnsavedMeetingsFolder
} from "./artifacts/folders.ts"
export { readRecordingArtifactSessionFile } from "./artifacts/readRecordingArtifactSessionFile.ts"
export type { RecordingArtifact } from "./artifacts/recordingArtifact.ts"
export { RecordingArtifactSession } from "./artifacts/RecordingArtifactSession.ts"
export { UnwrittenSound } from "./artifacts/UnwrittenSound.ts"
export {
  UnsavedMeetingSaver,
  type SavedMeeting,
  type SaverDependencies
} from "./saver/UnsavedMeetingSaver.ts"
export {
  createRecordingProcedureClient,
  type NamedOwner,
  type RecordingClient,
  type RecordingTrainingConsent
} from "./service-calls/meetingCalls.ts"
export { MeetingService } from "./service-calls/MeetingService.ts"
export { withOperationTimeout } from "./service-calls/operationTimeout.ts"
export {
  type AudioClip,
  AudioUploadRefused,
  transcribeAudioViaMainWithoutTimeout
} from "./service-calls/transcribeAudio.ts"
export { toDesktopApiError } from "./service-calls/toDesktopApiError.ts"
export {
  applyIdentityReport,
  isSameMeetingOwner,
  type IdentityReport,
  type RecordingOwner
} from "./store/applyIdentityReport.ts"
export { migrateLegacyTranscripts } from "./store/migrateLegacyTranscripts.ts"
export type { UnsavedMeeting } from "./store/unsavedMeeting.ts"
export { UnsavedMeetings } from "./store/UnsavedMeetings.ts"
