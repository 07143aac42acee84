/** What somebody said without a pause, as the notes of a meeting keep it. */
export interface TranscriptEntry {
  /** Who speaks: one of the two channels, or one of the speakers that the service tells apart. */
  readonly speakerId: string
  /** The name that the user gave this speaker. */
  readonly speakerName: string | null
  readonly content: string
  /** Seconds from the meeting's beginning. */
  readonly startTime: number
  readonly endTime: number
}

/** A passage of the transcript that the summary rests on. A link to `citation:KEY` names it. */
export interface SummaryCitation {
  readonly key: number
  /** Seconds from the meeting's beginning. */
  readonly startTime: number
  readonly endTime: number
  readonly excerpt: string
}
