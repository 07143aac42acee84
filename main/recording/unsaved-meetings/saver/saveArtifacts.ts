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

/** These may pass: the service doesn't know the meeting yet, or still waits for what an earlier run has announced. */
const passingRefusals: ReadonlySet<number> = new Set([404, 409])
/** Of the storage: what it says to an address that has run out. */
const outdatedStatuses: ReadonlySet<number | null> = new Set([400, 403])
/** For most of an hour. Then the words go without the sound: people need their notes. */
const MAX_FAILURES = 20

const isRefusal = (status: number | null): status is number =>
  status !== null && status >= 400 && status < 500 && ![401, 408, 425, 429].includes(status)

/** The service doesn't take a sound file: it is too large, or forbidden. */
class SoundRefused extends Error {
  readonly status: number

  constructor(status: number, cause?: unknown) {
    super(`The service refused a sound file with ${status}`, { cause })
    this.status = status
  }
}

export interface ArtifactSaving {
  readonly meetingId: string
  /** Without any, the sound is all that there is of the meeting, and nothing is saved without it. */
  readonly hasWords: boolean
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
  const { meetingId, readRecordingArtifact } = saving
  const { channel } = artifact
  const file = await readRecordingArtifact(artifact.filePath)
  if (file.type === "rejected") {
    const { reason } = file
    // There was never any sound on this side.
    if (reason === "missing") return
    log.warn("unsaved_meeting_recording_artifact_unread", { meetingId, channel, reason })
    const failure = new SaveFailure("A sound file can't be read", {
      reason: "storage",
      isPassing: reason === "unreadable"
    })
    settleFailure(artifact, failure, saving)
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
  try {
    saving.keep({ ...measured, upload: await send(measured, sizeBytes, file.bytes, saving) })
  } catch (error) {
    if (!(error instanceof SoundRefused)) throw error
    const { status, message, cause } = error
    log.warn("unsaved_meeting_recording_artifact_refused", { meetingId, channel, status })
    const isPassing = passingRefusals.has(status)
    settleFailure(
      measured,
      new SaveFailure(message, { reason: "refused", isPassing, cause }),
      saving
    )
  }
}

/** Has the meeting wait for its sound, or go without it. */
function settleFailure(
  artifact: RecordingArtifact,
  failure: SaveFailure,
  { keep, hasWords }: ArtifactSaving
): void {
  const failureCount = (artifact.failureCount ?? 0) + 1
  const isLeftOut = hasWords && (!failure.isPassing || failureCount >= MAX_FAILURES)
  keep({ ...artifact, failureCount, isLeftOut })
  if (!isLeftOut) throw failure
}

async function send(
  artifact: RecordingArtifact,
  sizeBytes: number,
  bytes: Buffer,
  saving: ArtifactSaving
): Promise<NonNullable<RecordingArtifact["upload"]>> {
  const put = async () => {
    const target = await authorize(artifact, sizeBytes, saving)
    const result = await saving.upload(target, bytes)
    return { target, status: result.type === "completed" ? result.status : null }
  }
  const first = await put()
  // An address is good for minutes, and a laptop that was closed after the meeting has slept for longer.
  const { target, status } = outdatedStatuses.has(first.status) ? await put() : first
  if (isRefusal(status)) throw new SoundRefused(status)
  if (status === null || status >= 300) {
    throw new SaveFailure("A sound file could not be sent", { reason: "offline", isPassing: true })
  }
  const { artifactId, storageUrl } = target
  return { artifactId, storageUrl }
}

async function authorize(
  { channel }: RecordingArtifact,
  sizeBytes: number,
  { client, meetingId }: ArtifactSaving
): Promise<RecordingArtifactUploadTarget> {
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
    const status = getErrorHttpStatus(error)
    throw isRefusal(status) ? new SoundRefused(status, error) : error
  }
}
