import { z } from "zod"
import { DESKTOP_AUDIO_CHANNELS } from "./audioChannels.ts"

/** How a recording ended. */
export const recordingStatuses = [
  "success",
  "max_duration_reached",
  /** The service took no more sound for the transcript. */
  "rate_limited",
  /** It never really began. */
  "error"
] as const
export type RecordingStatus = (typeof recordingStatuses)[number]

export const transcriptSegmentSchema = z.object({
  segmentIndex: z.int().nonnegative(),
  startTime: z.number().nonnegative(),
  speakerKey: z.string(),
  text: z.string()
})

/** A sound file of one side, as it lies in the service's storage. */
export const recordingArtifactSchema = z.object({
  artifactId: z.string(),
  channel: z.enum(DESKTOP_AUDIO_CHANNELS),
  /** A recording is sent in one piece. */
  artifactSegmentIndex: z.literal(0),
  startedAtSeconds: z.literal(0),
  endedAtSeconds: z.number().positive(),
  storageUrl: z.string(),
  format: z.string(),
  sampleRate: z.int().positive(),
  bitrateKbps: z.number().positive(),
  sizeBytes: z.int().positive()
})
export type RecordingArtifactEntry = z.infer<typeof recordingArtifactSchema>
