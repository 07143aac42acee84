/** What a recording does, as every window is told. */
export const recorderStates = [
  "starting",
  "recording",
  "paused",
  /** The user is asked whether the meeting is over. Nothing is recorded meanwhile. */
  "auto_end_confirmation",
  /** The sound is kept, and its words wait for the connection. */
  "reconnecting",
  "stopping",
  /** The service is asked for the last words. */
  "finalizing",
  "saving",
  "success",
  "max_duration_reached",
  "rate_limited",
  "error"
] as const
export type RecorderState = (typeof recorderStates)[number]

/** What the small window shows: a recording, or the question whether to begin one. */
export type PillState =
  | RecorderState
  /** The words are written down only afterwards. */
  | "live_transcript_unavailable"
  /** One side was not heard. */
  | "audio_missing"
  | "prompt"

/** Whether the words arrive while they are spoken. */
export type LiveStreamState =
  | { readonly status: "connecting" | "connected" | "ended" }
  /** In milliseconds since 1970. */
  | { readonly status: "reconnecting"; readonly outageStartedAtMs: number }
  /** Null when there was never a connection. */
  | { readonly status: "unavailable"; readonly outageStartedAtMs: number | null }

/** How loud a side was in the latest moment: from 0 to 1 in equal slices of it. */
export type AudioLevels = readonly number[]

/** Slices of one moment. */
export const NUM_BANDS = 12

/** Why a recording is offered. */
export type PromptContext =
  | {
      readonly trigger: "mic"
      /** The program that listens. */
      readonly appName: string
      readonly appIcon?: string
      readonly meeting?: PromptedMeeting
      readonly offersMeetingChoices?: boolean
      /** What the call can be, where the calendar has several meetings for it. */
      readonly meetingChoices?: readonly MeetingChoice[]
    }
  | {
      readonly trigger: "calendar"
      readonly meeting: PromptedMeeting
      readonly offersMeetingChoices?: boolean
    }

export interface MeetingChoice {
  readonly calendarEventId: string
  /** Null or empty where the event has none. */
  readonly title: string | null
}

export interface PromptedMeeting {
  readonly title: string
  /** Null where the link tells nothing. */
  readonly meetingProvider: string | null
}
