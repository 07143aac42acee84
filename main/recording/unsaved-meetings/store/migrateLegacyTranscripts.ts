/*
 * Reads a JSON file of transcripts, turns each entry that fits the schema into an unsaved meeting
 * and hands it to the store. The file goes only when the store has accepted them all; otherwise it
 * stays as it was. Entries that don't fit are dropped before the counting, so they don't hold the
 * file back. Whatever throws on the way ends in a logged warning, so the caller never sees a
 * failure.
 */
import { existsSync, readFileSync, rmSync } from "node:fs"
import { z } from "zod"
import { getLogger } from "../../../base/telemetry/index.ts"
import { describeRecordingArtifactError } from "../artifact-encoder/describeRecordingArtifactError.ts"
import { safeJSONParse } from "./safeJSONParse.ts"
import { unsavedMeetingSchema, type UnsavedMeeting } from "./unsavedMeeting.ts"
import type { UnsavedMeetings } from "./UnsavedMeetings.ts"

const log = getLogger("recording")

const legacyTranscriptSchema = unsavedMeetingSchema
  .pick({ id: true, owner: true, title: true, status: true, transcript: true })
  .extend({ startedAt: z.string().optional(), endedAt: z.string() })
type LegacyTranscript = z.infer<typeof legacyTranscriptSchema>

const legacyFileSchema = z.object({ transcripts: z.record(z.string(), z.unknown()) })

/** Earlier versions kept the words of meetings alone, in a file of their own: takes over what waits there. */
export function migrateLegacyTranscripts(
  store: Pick<UnsavedMeetings, "saveUnsavedMeeting">,
  path: string
): void {
  try {
    if (!existsSync(path)) return
    const savedAt = new Date().toISOString()
    const meetings = parseLegacyTranscripts(readFileSync(path, "utf8")).map((transcript) =>
      toUnsavedMeeting(transcript, savedAt)
    )
    // The filter runs for its side effect: a refused meeting doesn't keep the later ones from
    // being tried. Those already accepted are handed over again, under the same id, when the file
    // is read anew.
    const saved = meetings.filter((meeting) => store.saveUnsavedMeeting(meeting))
    // The next start tries again.
    if (saved.length < meetings.length) return
    rmSync(path)
    log.info("Moved the legacy meeting transcripts", { meetings: meetings.length })
  } catch (error) {
    log.warn("Failed to move the legacy meeting transcripts", {
      error: describeRecordingArtifactError(error)
    })
  }
}

function parseLegacyTranscripts(text: string): readonly LegacyTranscript[] {
  const { transcripts = {} } = safeJSONParse(text, legacyFileSchema).data ?? {}
  return Object.values(transcripts).flatMap(
    (transcript) => legacyTranscriptSchema.safeParse(transcript).data ?? []
  )
}

/**
 * A start that is absent or empty becomes the time of the move, since the store's schema needs
 * one.
 */
const toUnsavedMeeting = (
  { startedAt = "", ...meeting }: LegacyTranscript,
  savedAt: string
): UnsavedMeeting => ({
  ...meeting,
  generateTitle: meeting.title === null,
  startedAt: startedAt || savedAt,
  checkpointedAt: savedAt,
  recordingArtifacts: []
})
