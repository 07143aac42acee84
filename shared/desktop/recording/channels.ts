/** Named channels between the main process and the pages that hear something, and that show what is recorded. */
export const RecordingChannels = {
  /** From the recorder window: sound of 16 bits a sample, as `SAMPLE_RATE` says. */
  SYSTEM_CHUNK: "recording:system-chunk",
  MIC_CHUNK: "recording:mic-chunk",
  /** From the recorder window: another microphone is open, or the same one again. */
  MIC_STREAM_STARTED: "recording:mic-stream-started",
  /** From the recorder window: its `WindowMicrophones`, whenever something about them has changed. */
  MICROPHONES: "recording:microphones",
  /** From the recorder window: a `CaptureReadiness`. */
  CAPTURE_READY: "recording:capture-ready",
  /** From the recorder window: why the speakers' sound can't be heard. */
  SYSTEM_CAPTURE_ERROR: "recording:system-capture-error",
  /** From the recorder window: what the user has chosen there, and of several meetings the event's id. */
  ACTION: "recording:action",
  /** To the recorder window: a `MicRequest`. */
  START_MIC_CAPTURE: "recording:start-mic-capture",
  /** To the recorder window: asks for `MICROPHONES`. */
  LIST_MICROPHONES: "recording:list-microphones",
  START_SYSTEM_CAPTURE: "recording:start-system-capture",
  STOP: "recording:stop",
  /** To the recorder window: a `PillState`. */
  STATE_CHANGE: "recording:state-change",
  /** To the recorder window: whole seconds. */
  DURATION_UPDATE: "recording:duration-update",
  /** To the recorder window: the levels of both sides. */
  AUDIO_LEVELS: "recording:audio-levels",
  /** To the recorder window: a `PromptContext`, or null. */
  PROMPT_CONTEXT: "recording:prompt-context",
  /** To the recorder window: whether the question's menu is open. */
  PROMPT_MENU_CHANGE: "recording:prompt-menu-change",
  /** To the recorder window: whether it is a small nub with cards. */
  REDESIGN_CHANGE: "recording:redesign-change",
  /** Event: the main process wants a clip transcribed. */
  TRANSCRIBE_REQUEST: "recording:transcribe-request",
  /** Request: the same clip, answered with a `TranscriptionAnswer`. */
  TRANSCRIBE_AUDIO: "recording:transcribe-audio",
  /** One way: a `TranscriptionResult`, exactly one for each event. */
  TRANSCRIBE_RESULT: "recording:transcribe-result"
} as const

export interface CaptureReadiness {
  readonly systemAudioAvailable: boolean
  readonly isPermissionDenied: boolean
}

/** What the recorder window can hear with, by the names that people know. */
export interface WindowMicrophones {
  readonly names: readonly string[]
  /** Null while none is open. */
  readonly active: string | null
}

export interface MicRequest {
  /** The most wanted first. Without any, the system's own. */
  readonly deviceNames: readonly string[]
  readonly reason: string
}
