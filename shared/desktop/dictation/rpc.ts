import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import { DictationCommand, DictationSnapshot } from "./dictation.ts"

/** What the overlay asks of the main process. */
export class DictationRpcs extends RpcGroup.make(
  Rpc.make("dictation.snapshot", { success: DictationSnapshot, stream: true }),
  Rpc.make("dictation.send", { payload: { command: DictationCommand } })
) {}

/** What the main window may know of dictation. */
export class DictationHistoryRpcs extends RpcGroup.make(
  /** The latest first. */
  Rpc.make("dictation.transcripts", {
    success: Schema.Array(Schema.Struct({ id: Schema.String, text: Schema.String })),
    stream: true
  }),
  /** Puts the text on the clipboard. */
  Rpc.make("dictation.copy", { payload: { id: Schema.String } })
) {}

/** What people choose for it on this computer. */
const DictationSettings = Schema.Struct({
  isOn: Schema.Boolean,
  alwaysShowButton: Schema.Boolean,
  /** Null: the overlay chooses by itself. */
  microphoneId: Schema.NullOr(Schema.String),
  /** Those that people know by a name. None before the overlay has looked. */
  microphones: Schema.Array(Schema.Struct({ deviceId: Schema.String, label: Schema.String }))
})
export type DictationSettings = typeof DictationSettings.Type

export class DictationSettingsRpcs extends RpcGroup.make(
  /** Null where nobody can dictate. */
  Rpc.make("dictationSettings.current", {
    success: Schema.NullOr(DictationSettings),
    stream: true
  }),
  Rpc.make("dictationSettings.change", {
    payload: {
      isOn: Schema.optionalKey(Schema.Boolean),
      alwaysShowButton: Schema.optionalKey(Schema.Boolean),
      microphoneId: Schema.optionalKey(Schema.NullOr(Schema.String))
    }
  }),
  /** Whether somebody has looked at these settings on this computer. */
  Rpc.make("dictationSettings.seen", { success: Schema.Boolean, stream: true }),
  Rpc.make("dictationSettings.markSeen")
) {}
