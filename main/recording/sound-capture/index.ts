export { CaptureChannels, type CaptureHost } from "./channels/CaptureChannels.ts"
export type { RecorderWindowLink } from "./channels/RecorderWindowLink.ts"
export { computeChunkStats, type ChunkStats } from "./computeChunkStats.ts"
export { createHealthCheckInterval } from "./createHealthCheckInterval.ts"
export {
  compareMicApps,
  findMeetingApp,
  getMeetingApps,
  isBrowser,
  type MeetingApp,
  type MeetingAppOnMic,
  type MicAppChange
} from "./microphones/meetingApps.ts"
export { MicMonitor } from "./microphones/MicMonitor.ts"
export { requestMicAccess } from "./microphones/requestMicAccess.ts"
export type {
  AudioConsumer,
  CaptureCallbacks,
  CaptureResult,
  SoundCapture
} from "./SoundCapture.ts"
export { MIC_MISSING_MS } from "./sources/CaptureWatchdog.ts"
export { findAudioHelper } from "./sources/helperCommand.ts"
export { getAudioLevels } from "./streams/getAudioLevels.ts"
