/** Named channels by which a page passes a sound clip to whoever writes down what is said in it. */
export const RecordingChannels = {
  /** Event: the main process wants a clip transcribed. */
  TRANSCRIBE_REQUEST: "recording:transcribe-request",
  /** Request: the same clip, answered with a `TranscriptionAnswer`. */
  TRANSCRIBE_AUDIO: "recording:transcribe-audio",
  /** One way: a `TranscriptionResult`, exactly one for each event. */
  TRANSCRIBE_RESULT: "recording:transcribe-result"
} as const
