import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import {
  calendarPromptSnapshotSchema,
  type CalendarPromptSnapshot
} from "../../records/meetings/calendarEvent.ts"
import { recorderStates } from "./states.ts"

const CalendarSnapshot = Schema.declare(
  (value): value is CalendarPromptSnapshot => calendarPromptSnapshotSchema.safeParse(value).success
)

const LiveStream = Schema.Union([
  Schema.Struct({ status: Schema.Literals(["connecting", "connected", "ended"]) }),
  Schema.Struct({ status: Schema.Literal("reconnecting"), outageStartedAtMs: Schema.Number }),
  Schema.Struct({
    status: Schema.Literal("unavailable"),
    outageStartedAtMs: Schema.NullOr(Schema.Number)
  })
])

const MeetingSaveState = Schema.Struct({
  meetingId: Schema.String,
  title: Schema.NullOr(Schema.String),
  /** The service has heard of its start, and may list it. */
  isKnownToService: Schema.Boolean,
  startedAt: Schema.String,
  status: Schema.Literals(["saving", "waiting", "failed"]),
  /** In milliseconds since 1970. Null when nothing happens by itself. */
  nextRetryAt: Schema.NullOr(Schema.Number),
  failureReason: Schema.NullOr(
    Schema.Literals(["offline", "refused", "storage", "other_account", "other_organization"])
  ),
  attemptCount: Schema.Number
})
/** A meeting that has ended and is not at the service yet. */
export type MeetingSaveState = typeof MeetingSaveState.Type

const RecordingEvent = Schema.Union([
  Schema.TaggedStruct("StateChanged", {
    /** Null while nothing is recorded, and nothing has just ended. */
    state: Schema.NullOr(Schema.Literals(recorderStates)),
    meetingId: Schema.NullOr(Schema.String),
    title: Schema.NullOr(Schema.String),
    calendarEventTitle: Schema.NullOr(Schema.String)
  }),
  Schema.TaggedStruct("DurationChanged", { seconds: Schema.Number }),
  Schema.TaggedStruct("LiveStreamChanged", { state: LiveStream }),
  /** Of the meeting that is being recorded. */
  Schema.TaggedStruct("TranscriptChanged", { from: Schema.Number }),
  Schema.TaggedStruct("SaveStatesChanged", { saveStates: Schema.Array(MeetingSaveState) })
])
export type RecordingEvent = typeof RecordingEvent.Type

const StartRefusal = Schema.Literals([
  "already_recording",
  "no_microphone",
  "signed_out",
  "turned_off",
  "failed"
])
/** Why no recording began. */
export type StartRefusal = typeof StartRefusal.Type

const TranscriptSegment = Schema.Struct({
  segmentIndex: Schema.Number,
  startTime: Schema.Number,
  speakerKey: Schema.String,
  text: Schema.String
})

const Microphone = Schema.Struct({
  names: Schema.Array(Schema.String),
  /** Null: that of the program in which the meeting is held, or else the system's own. */
  chosen: Schema.NullOr(Schema.String),
  active: Schema.NullOr(Schema.String)
})
export type Microphone = typeof Microphone.Type

const MutedApp = Schema.Struct({ key: Schema.String, name: Schema.String })
export type MutedApp = typeof MutedApp.Type

const OfMeeting = { meetingId: Schema.String }
/** The tray has the same switches: each tells of its changes, whoever makes them. */
const Switch = { success: Schema.Boolean, stream: true } as const
const SetSwitch = { payload: { enabled: Schema.Boolean }, success: Schema.Boolean }

/** What the main window may ask about meetings that this machine records. */
export class RecordingRpcs extends RpcGroup.make(
  /** All that holds now, then each change. */
  Rpc.make("recording.events", { success: RecordingEvent, stream: true }),
  Rpc.make("recording.start", {
    payload: { calendarEvent: Schema.optionalKey(CalendarSnapshot) },
    success: Schema.NullOr(StartRefusal)
  }),
  Rpc.make("recording.pause"),
  Rpc.make("recording.resume"),
  Rpc.make("recording.stop"),
  /** Of the meeting that is being recorded, or of one that the service has never heard of. */
  Rpc.make("recording.setTitle", { payload: { ...OfMeeting, title: Schema.String } }),
  /** From one segment on. A corrected one comes again, at its own place. */
  Rpc.make("recording.transcript", {
    payload: { ...OfMeeting, from: Schema.Number },
    success: Schema.Array(TranscriptSegment)
  }),
  Rpc.make("recording.retrySave", { payload: OfMeeting }),
  /** Forgets what is left here of a meeting that its owner has deleted. */
  Rpc.make("recording.discard", { payload: OfMeeting }),
  Rpc.make("recording.diagnostics", {
    payload: OfMeeting,
    success: Schema.NullOr(Schema.Record(Schema.String, Schema.Unknown))
  }),
  Rpc.make("recording.microphone", { success: Microphone, stream: true }),
  Rpc.make("recording.chooseMicrophone", { payload: { name: Schema.NullOr(Schema.String) } }),
  /** Whether the small window is a nub at the edge of the screen. */
  Rpc.make("recording.isNub", Switch),
  Rpc.make("recording.setNub", SetSwitch),
  Rpc.make("meetingPrompts.autoDetect", Switch),
  Rpc.make("meetingPrompts.setAutoDetect", SetSwitch),
  Rpc.make("meetingPrompts.preMeetingPrompt", Switch),
  Rpc.make("meetingPrompts.setPreMeetingPrompt", SetSwitch),
  /** Programs whose calls bring no question. */
  Rpc.make("meetingPrompts.mutedApps", { success: Schema.Array(MutedApp), stream: true }),
  Rpc.make("meetingPrompts.unmuteApp", { payload: { key: Schema.String } })
) {}
