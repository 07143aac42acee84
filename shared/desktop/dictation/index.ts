export { DictationChannels, type DictatedSound, type DictationAPI } from "./channels.ts"
export { listMicrophones } from "./listMicrophones.ts"
export {
  type AudioInput,
  type CaptureFailure,
  type DictationCommand,
  type DictationOutcome,
  type DictationSnapshot,
  type DictationSurface,
  hasEnded,
  isBusy,
  isIdle,
  isRecording,
  isTranscribed,
  isTranscribing,
  type RecentDictation
} from "./dictation.ts"
