import { SAMPLE_RATE } from "#shared/records/meetings/audioChannels.ts"

const RECORDING_ARTIFACT_FRAME_DURATION_MS = 20
const RECORDING_ARTIFACT_FORMAT = "ogg_opus"
const RECORDING_ARTIFACT_CHANNEL_COUNT = 1
const RECORDING_ARTIFACT_BITRATE_KBPS = 24
/** Of the encoder's modes, the one for voices. */
const RECORDING_ARTIFACT_OPUS_APPLICATION = 2048
/** Higher ones take half as much time again, and nobody hears it. */
const RECORDING_ARTIFACT_OPUS_COMPLEXITY = 5
/** Twice the longest meeting. */
export const RECORDING_ARTIFACT_MAX_FILE_BYTES = 128 * 1024 * 1024

/** How the sound of a meeting is written. */
export const RECORDING_ARTIFACT_PROFILE = {
  format: RECORDING_ARTIFACT_FORMAT,
  sampleRate: SAMPLE_RATE,
  channelCount: RECORDING_ARTIFACT_CHANNEL_COUNT,
  bitrateKbps: RECORDING_ARTIFACT_BITRATE_KBPS,
  opusApplication: RECORDING_ARTIFACT_OPUS_APPLICATION,
  frameDurationMs: RECORDING_ARTIFACT_FRAME_DURATION_MS,
  complexity: RECORDING_ARTIFACT_OPUS_COMPLEXITY,
  maxFileBytes: RECORDING_ARTIFACT_MAX_FILE_BYTES
} as const
