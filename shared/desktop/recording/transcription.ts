/*
 * Describes a transcribed clip as its whole text with timed segments, and the two forms in which
 * its outcome, good or bad, is passed on.
 */
import type { DesktopApiError } from "../desktop-api/DesktopApiError.ts"

export interface TranscriptSegment {
  readonly text: string
  /** Seconds from the beginning of the clip. */
  readonly start: number
  readonly end: number
  readonly speaker: string
}

export interface Transcription {
  readonly transcript: string
  readonly segments: readonly TranscriptSegment[]
}

export type TranscriptionAnswer =
  | { readonly type: "error"; readonly error: DesktopApiError }
  | { readonly type: "success"; readonly data: Transcription }

/**
 * The text lies beside the flag here, not under `data`.
 */
export type TranscriptionResult =
  | ({ readonly success: true } & Transcription)
  | { readonly success: false; readonly error: string }
