import { EventEmitter } from "node:events"

/** What a recording tells those who ask the user about it. */
export interface RecordingEvents {
  "phase-change": [status: string]
  "inactivity-detected": [
    warning: {
      readonly occurrence: number
      readonly hasTranscript: boolean
      readonly warningMs: number
      readonly autoStopMs: number
    }
  ]
  "inactivity-timeout": [timeout: { readonly autoStopMs: number }]
  /** Somebody speaks again. */
  "transcript-resumed": []
  /** Nobody could tell any more whether somebody speaks. */
  "inactivity-interrupted": []
  "max-duration-approaching": []
}

export type RecordingEmitter = EventEmitter<RecordingEvents>

export const createRecordingEvents = (): RecordingEmitter => new EventEmitter<RecordingEvents>()
