import type { VoiceInputServiceMessage } from "#shared/service/voiceInput.ts"

export interface RealtimeTranscription {
  /** All that was heard up to now. */
  readonly transcript: string
  /** The service listens. */
  readonly isReady: boolean
}

export interface RealtimeStep {
  readonly data: RealtimeTranscription
  /** The transcript is whole, and was put right. */
  readonly done: boolean
}

/** What a message of the service changes. */
export function rttReducer(
  data: RealtimeTranscription,
  message: VoiceInputServiceMessage
): RealtimeStep {
  switch (message.type) {
    case "session.created":
    case "session.updated":
      return { data: { ...data, isReady: true }, done: false }
    case "transcription.text.delta":
      return { data: { transcript: data.transcript + message.text, isReady: true }, done: false }
    case "transcription.done":
      return { data: { transcript: message.text, isReady: true }, done: true }
    case "error":
      throw new Error(message.error.message)
    default:
      return { data, done: false }
  }
}
