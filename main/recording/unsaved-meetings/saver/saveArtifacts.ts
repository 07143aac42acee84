import type { UploadResult } from "#shared/desktop/storage-transfer/index.ts"
import { getErrorHttpStatus } from "#shared/helpers/retry/index.ts"
import type { RecordingArtifactUploadTarget } from "#shared/service/meetingNotes.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { RECORDING_ARTIFACT_PROFILE } from "../artifacts/profile.ts"
import type { SessionFile } from "../artifacts/readRecordingArtifactSessionFile.ts"
import type { RecordingArtifact } from "../artifacts/recordingArtifact.ts"
import { measureOggOpusFile } from "../ogg/readOgg.ts"
import {
  authorizeRecordingArtifactUploadUrlsCall,
  type RecordingClient
} from "../service-calls/meetingCalls.ts"
import { SaveFailure } from "./SaveFailure.ts"

const log = getLogger("recording")

/** The service will never take it: too large, or forbidden. */
const isFinalRefusal = (status: number | null): boolean =>
  status !== null && status >= 400 && status < 500 && ![401, 404, 408, 425, 429].includes(status)

export interface ArtifactSaving {
  readonly meetingId: string
  readonly client: RecordingClient
  readonly readRecordingArtifact: (filePath: string) => Promise<SessionFile>
  readonly upload: (target: RecordingArtifactUploadTarget, bytes: Buffer) => Promise<UploadResult>
  /** Keeps what is done, so that a later try doesn't do it again. */
  readonly keep: (artifact: RecordingArtifact) => void
}

/** Brings the sound of a meeting to the service, one file after the other. */
export async function saveArtifacts(
  artifacts: readonly RecordingArtifact[],
  saving: ArtifactSaving
): Promise<void> {
  for (const artifact of artifacts) {
    if (!artifact.upload && !artifact.isLeftOut) await saveArtifact(artifact, saving)
  }
}

async function saveArtifact(artifact: RecordingArtifact, saving: ArtifactSaving): Promise<void> {
  const { meetingId, readRecordingArtifact, keep } = saving
  const { channel } = artifact
  const file = await readRecordingArtifact(artifact.filePath)
  if (file.type === "rejected") {
    const { reason } = file
    // There was never any sound on this side.
    if (reason === "missing") return
    log.warn("unsaved_meeting_recording_artifact_unread", { meetingId, channel, reason })
    if (reason === "unreadable") {
      throw new SaveFailure("A sound file can't be read", { reason: "storage", isPassing: true })
    }
    keep({ ...artifact, isLeftOut: true })
    return
  }
  const finalized = measureOggOpusFile(file.bytes)
  if (!finalized) {
    log.warn("unsaved_meeting_recording_artifact_without_audio", { meetingId, channel })
    return
  }
  const { endedAtSeconds, sizeBytes } = finalized
  log.info("unsaved_meeting_recording_artifact_measured", { meetingId, channel, endedAtSeconds })
  const measured = { ...artifact, finalized }
  const target = await authorize(measured, sizeBytes, saving)
  const status = target && (await put(target, file.bytes, saving))
  if (target && status !== null && status < 300) {
    const { artifactId, storageUrl } = target
    keep({ ...measured, upload: { artifactId, storageUrl } })
    return
  }
  log.warn("unsaved_meeting_recording_artifact_refused", { meetingId, channel, status })
  keep({ ...measured, isLeftOut: true })
}

/** Null when the service refuses the file for good. */
async function authorize(
  { channel }: RecordingArtifact,
  sizeBytes: number,
  { client, meetingId }: ArtifactSaving
): Promise<RecordingArtifactUploadTarget | null> {
  const { format } = RECORDING_ARTIFACT_PROFILE
  try {
    const [target] = await authorizeRecordingArtifactUploadUrlsCall(client, {
      meetingId,
      artifactSegmentIndex: 0,
      artifacts: [{ channel, format, sizeBytes }]
    })
    if (target) return target
    throw new SaveFailure("The service named no place for a sound file", {
      reason: "storage",
      isPassing: true
    })
  } catch (error) {
    if (isFinalRefusal(getErrorHttpStatus(error))) return null
    throw error
  }
}

/** The answer's status. */
async function put(
  target: RecordingArtifactUploadTarget,
  bytes: Buffer,
  { upload }: ArtifactSaving
): Promise<number | null> {
  const result = await upload(target, bytes)
  if (result.type === "completed" && (result.status < 300 || isFinalRefusal(result.status))) {
    return result.status
  }
  throw new SaveFailure("A sound file could not be sent", { reason: "offline", isPassing: true })
}
