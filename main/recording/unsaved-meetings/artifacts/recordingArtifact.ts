import { z } from "zod"
import { DESKTOP_AUDIO_CHANNELS } from "#shared/records/meetings/audioChannels.ts"
import type { RecordingArtifactEntry } from "#shared/records/meetings/recordedMeeting.ts"
import { RECORDING_ARTIFACT_PROFILE } from "./profile.ts"

/** The sound of one side, on its way from this disk to the service. */
export const recordingArtifactSchema = z.object({
  channel: z.enum(DESKTOP_AUDIO_CHANNELS),
  filePath: z.string(),
  /** Once the file is complete. */
  finalized: z
    .object({ endedAtSeconds: z.number().positive(), sizeBytes: z.int().positive() })
    .optional(),
  upload: z.object({ artifactId: z.string(), storageUrl: z.string() }).optional(),
  /** How often it could not be read, or was refused. */
  failureCount: z.int().optional(),
  /** Not sent: there is no sound, or nobody may read it. */
  isLeftOut: z.boolean().optional()
})
export type RecordingArtifact = z.infer<typeof recordingArtifactSchema>

/** What the service is told of the sound that it has. */
export const buildRecordingArtifacts = (
  artifacts: readonly RecordingArtifact[]
): readonly RecordingArtifactEntry[] =>
  artifacts.flatMap(({ channel, finalized, upload, isLeftOut }) => {
    if (!finalized || !upload || isLeftOut) return []
    const { format, sampleRate, bitrateKbps } = RECORDING_ARTIFACT_PROFILE
    return [
      {
        artifactId: upload.artifactId,
        channel,
        artifactSegmentIndex: 0,
        startedAtSeconds: 0,
        endedAtSeconds: finalized.endedAtSeconds,
        storageUrl: upload.storageUrl,
        format,
        sampleRate,
        bitrateKbps,
        sizeBytes: finalized.sizeBytes
      }
    ]
  })
