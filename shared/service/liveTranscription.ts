import { z } from "zod"
import { DESKTOP_AUDIO_CHANNELS } from "../records/meetings/audioChannels.ts"

/** Below the address that `client.env` names for it. */
export const LIVE_TRANSCRIPTION_PATH = "/meetings/transcription"

/** The service takes no more sound of this account for a while. */
export const RATE_LIMIT_CODE = "rate_limit_reached"

const channel = z.enum(DESKTOP_AUDIO_CHANNELS)

const clientMessage = z.discriminatedUnion("type", [
  /** The first one of each connection. A meeting that was under way before goes on. */
  z.object({
    type: z.literal("meeting.start"),
    meetingId: z.uuid(),
    recordingSessionId: z.uuid(),
    startedAtMs: z.number(),
    sampleRate: z.int(),
    /** Of each chunk: its number times this is its place in the recording. */
    chunkDurationMs: z.number()
  }),
  z.object({
    type: z.literal("audio.chunk"),
    channel,
    /** Samples of 16 bits, little-endian, for one ear, as base64. */
    data: z.base64(),
    sequenceNumber: z.int().nonnegative()
  }),
  z.object({
    type: z.literal("meeting.end"),
    recordingSessionId: z.uuid(),
    endedAtMs: z.number()
  })
])
export type LiveTranscriptionClientMessage = z.infer<typeof clientMessage>

const delta = z.object({
  type: z.literal("transcription.delta"),
  channel,
  text: z.string(),
  /** What is said without a break, by one person. Its words come in pieces. */
  utteranceId: z.string(),
  /** Seconds from the beginning of the recording. */
  startSeconds: z.number().nonnegative(),
  endSeconds: z.number().nonnegative(),
  /** Where the service tells several voices apart. */
  speakerId: z.int().nonnegative().nullable(),
  /** The text takes the place of all that was heard of this utterance. */
  isCorrection: z.boolean()
})
export type TranscriptionDelta = z.infer<typeof delta>

const serviceMessage = z.discriminatedUnion("type", [
  z.object({ type: z.literal("ping") }),
  z.object({ type: z.literal("meeting.ready") }),
  delta,
  z.object({
    type: z.literal("meeting.done"),
    status: z.enum(["success", "error"]),
    /** For diagnostics alone. */
    segmentSummary: z.record(z.string(), z.unknown()).optional()
  }),
  z.object({
    type: z.literal("error"),
    code: z.union([z.string(), z.number()]).nullable(),
    message: z.string()
  })
])
export type LiveTranscriptionServiceMessage = z.infer<typeof serviceMessage>

export const liveTranscriptionMessages = { client: clientMessage, service: serviceMessage }
