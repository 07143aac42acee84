import { Predicate, Schema } from "effect"

/** Why the overlay hears nothing. */
const captureFailures = ["refused", "no_microphone", "failed"] as const

const dictationOutcomes = [
  /** The text stands where the keyboard was at the press. */
  "pasted",
  /** The text is on the clipboard. */
  "copied",
  /** The text is in the history alone. */
  "kept",
  /** Nobody said a word. */
  "silent",
  /** The sound is in the history, and can be tried again. */
  "not_transcribed",
  ...captureFailures
] as const

const OfSession = { sessionId: Schema.String }

/** What the overlay shows. */
export const DictationSurface = Schema.Union([
  Schema.TaggedStruct("Idle", {}),
  Schema.TaggedStruct("Recording", {
    ...OfSession,
    /** In milliseconds since 1970. Null until the microphone is open. */
    startedAtMs: Schema.NullOr(Schema.Number)
  }),
  Schema.TaggedStruct("Transcribing", {
    ...OfSession,
    /** The last of the sound is still on its way from the overlay. */
    awaitsClip: Schema.Boolean
  }),
  /** For a moment. The next dictation need not wait for its end. */
  Schema.TaggedStruct("Ended", { ...OfSession, outcome: Schema.Literals(dictationOutcomes) })
])
export type DictationSurface = typeof DictationSurface.Type
export type DictationOutcome = (typeof dictationOutcomes)[number]
export type CaptureFailure = (typeof captureFailures)[number]

export const isIdle = Predicate.isTagged("Idle")
export const isRecording = Predicate.isTagged("Recording")
export const isTranscribing = Predicate.isTagged("Transcribing")
export const hasEnded = Predicate.isTagged("Ended")
/** No clip can be tried again meanwhile. */
export const isBusy = Predicate.or(isRecording, isTranscribing)
/** Of recent dictations: its text is there. */
export const isTranscribed = Predicate.isTagged("Transcribed")

const Transcript = Schema.TaggedStruct("Transcribed", { id: Schema.String, text: Schema.String })

const RecentDictation = Schema.Union([
  Transcript,
  Schema.TaggedStruct("Failed", {
    id: Schema.String,
    durationMs: Schema.Number,
    /** Its sound is deleted then, in milliseconds since 1970. */
    keptUntilMs: Schema.Number
  })
])
export type RecentDictation = typeof RecentDictation.Type

const AudioInput = Schema.Struct({
  deviceId: Schema.String,
  /** Microphones are "audioinput". */
  kind: Schema.String,
  /** Of the physical device. Empty when the system does not tell. */
  groupId: Schema.String,
  label: Schema.String,
  isBuiltIn: Schema.Boolean
})
export type AudioInput = typeof AudioInput.Type

export const DictationSnapshot = Schema.Struct({
  surface: DictationSurface,
  isVisible: Schema.Boolean,
  /** Of the press of the shortcut that is under way. */
  pressedSessionId: Schema.NullOr(Schema.String),
  alwaysShowButton: Schema.Boolean,
  /** Key names joined by "+", such as "Ctrl+Alt+Space" and "RightCtrl". Empty without any. */
  shortcut: Schema.String,
  /** Null: the overlay chooses by itself. */
  microphoneId: Schema.NullOr(Schema.String),
  audioInputs: Schema.Array(AudioInput),
  isSettingsPickerShown: Schema.Boolean,
  canUseBuiltInMicrophone: Schema.Boolean,
  /** The latest first. */
  recent: Schema.Array(RecentDictation)
})
export type DictationSnapshot = typeof DictationSnapshot.Type

const OfEntry = { entryId: Schema.String }

/** What menus and the overlay may ask. */
export const DictationCommand = Schema.Union([
  Schema.TaggedStruct("Copy", OfEntry),
  Schema.TaggedStruct("Retry", OfEntry),
  Schema.TaggedStruct("ClearRecent", {}),
  /** Without the keys: it ends with `Stop`. */
  Schema.TaggedStruct("Start", {}),
  /** What was said is written down. */
  Schema.TaggedStruct("Stop", {}),
  /** What was said is forgotten. */
  Schema.TaggedStruct("Discard", {}),
  Schema.TaggedStruct("SetOn", { isOn: Schema.Boolean }),
  Schema.TaggedStruct("SetAlwaysShowButton", { isShown: Schema.Boolean }),
  Schema.TaggedStruct("SetMicrophone", { microphoneId: Schema.NullOr(Schema.String) }),
  Schema.TaggedStruct("HoldSettingsPicker", { isHeld: Schema.Boolean }),

  // Of the overlay alone, about its microphone.
  Schema.TaggedStruct("AudioInputsChanged", { audioInputs: Schema.Array(AudioInput) }),
  Schema.TaggedStruct("CaptureStarted", OfSession),
  Schema.TaggedStruct("CaptureFailed", {
    ...OfSession,
    reason: Schema.Literals(captureFailures)
  }),
  /** All of its sound has been handed over. */
  Schema.TaggedStruct("CaptureEnded", { ...OfSession, durationMs: Schema.Number })
])
export type DictationCommand = typeof DictationCommand.Type
