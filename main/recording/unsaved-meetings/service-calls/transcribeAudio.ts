/*
 * Turns a sound file into a transcript in three steps: it asks the service for a pair of
 * addresses, puts the bytes at the upload address, and has the service transcribe from the read
 * address. Each step needs the one before, and the first failure is thrown and ends the run. No
 * time limit is set here, so the caller has to bound the wait.
 */
import { extname } from "node:path"
import type { Transcription } from "#shared/desktop/recording/transcription.ts"
import type { AudioClipTranscript } from "#shared/service/meetingNotes.ts"
import type { Fetch } from "../../../service/account/index.ts"
import {
  transcribeFromSignedUrlCall,
  uploadAudioUrlCall,
  type RecordingClient
} from "./meetingCalls.ts"

const mimeTypes: Readonly<Record<string, string>> = {
  ".m4a": "audio/mp4",
  ".mp3": "audio/mpeg",
  ".ogg": "audio/ogg",
  ".wav": "audio/wav",
  ".webm": "audio/webm"
}

export interface AudioClip {
  readonly filename: string
  readonly audioBuffer: Uint8Array
  readonly recordingId: string
}

export interface TranscriptionOptions {
  /** Tells the speakers apart. */
  readonly diarize?: boolean
  /** A step begins: the last one is over. */
  readonly onStep?: (step: "upload" | "inference") => void
}

/** The storage has not taken the sound. */
export class AudioUploadRefused extends Error {
  readonly status: number

  constructor(status: number, answer: string) {
    super(`Failed to upload audio: ${status} - ${answer}`)
    this.status = status
  }
}

/** Has a clip written down as a whole: the service reads it from its own storage. */
export async function transcribeAudioViaMainWithoutTimeout(
  client: RecordingClient,
  { filename, audioBuffer, recordingId }: AudioClip,
  fetch: Fetch,
  { diarize = true, onStep }: TranscriptionOptions = {}
): Promise<Transcription> {
  // "Talk.WAV" gives ".wav" and so audio/wav; an ending that isn't listed, such as ".flac", gives
  // the general type. The same value goes into the request for the addresses and into the upload.
  const mimeType = mimeTypes[extname(filename).toLowerCase()] ?? "application/octet-stream"
  const { uploadUrl, uploadHeaders, readUrl } = await uploadAudioUrlCall(client, {
    type: "audio",
    count: 1,
    includeReadUrl: true,
    mimeType
  })
  // Reported once the addresses are there, so a failure to get them comes before any step.
  onStep?.("upload")
  await uploadAudio(fetch, uploadUrl, uploadHeaders, audioBuffer, mimeType)
  onStep?.("inference")
  // Partial makes the compiler accept that fields may be missing, which the checks below handle:
  // no segments means an empty list, no transcript is an error.
  const answer: Partial<AudioClipTranscript> = await transcribeFromSignedUrlCall(client, {
    audioUrl: readUrl,
    recordingId,
    diarize
  })
  const { transcript, segments = [] } = answer
  // An empty transcript passes, as a clip may hold no words.
  if (transcript === undefined) {
    throw new Error("Unexpected response format: missing transcript")
  }
  return {
    transcript,
    segments: segments.map(({ speaker_id: speaker, text, start, end }) => ({
      text,
      start,
      end,
      speaker
    }))
  }
}

export async function uploadAudio(
  fetch: Fetch,
  uploadUrl: string,
  uploadHeaders: Readonly<Record<string, string>>,
  audioBuffer: Uint8Array,
  mimeType: string
): Promise<void> {
  // The content type comes after the spread and so wins over the same key in uploadHeaders. The
  // body is a copy of just the bytes this view covers, even if its buffer is larger.
  const answer = await fetch(uploadUrl, {
    method: "PUT",
    headers: { ...uploadHeaders, "content-type": mimeType },
    body: new Uint8Array(audioBuffer)
  })
  if (answer.ok) return
  throw new AudioUploadRefused(answer.status, await answer.text())
}
