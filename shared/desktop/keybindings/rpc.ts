import { Schema, SchemaTransformation } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import { SHARED_COMMANDS } from "./catalogue/composeKeybindings.ts"
import type { SivoKeybindingBoundary } from "./keybinding.ts"
import { ShortcutBindingSchema } from "./keyCombo.ts"
import type { SivoKeymap } from "./keymap.ts"
import { SIVO_KEYBINDING_PLATFORMS } from "./modifiers.ts"
import { ShortcutEditRejected } from "./ShortcutEditRejected.ts"

const Bindings = Schema.Array(ShortcutBindingSchema)

const Assignment = Schema.Struct({
  commandId: Schema.String,
  bindingIndex: Schema.Int,
  binding: ShortcutBindingSchema,
  source: Schema.Literals(["custom", "inherited"])
})

const boundaries = new Map(
  SHARED_COMMANDS.flatMap(({ boundary }) => (boundary ? [[boundary.id, boundary]] : []))
)
/** Both sides know the same boundaries, so that the id says it all. */
const Boundary = Schema.Literals([...boundaries.keys()]).pipe(
  Schema.decodeTo(
    Schema.declare((value): value is SivoKeybindingBoundary =>
      [...boundaries.values()].includes(value as SivoKeybindingBoundary)
    ),
    SchemaTransformation.transform({
      decode: (id) => boundaries.get(id) as SivoKeybindingBoundary,
      encode: ({ id }) => id
    })
  )
)

const Keymap: Schema.Codec<SivoKeymap, unknown> = Schema.Struct({
  environment: Schema.Literals(["desktop", "web"]),
  platform: Schema.Literals(SIVO_KEYBINDING_PLATFORMS),
  bindings: Schema.Record(Schema.String, Bindings),
  suppressedDefaults: Schema.Array(
    Schema.Struct({ assignment: Assignment, takenBy: Schema.Array(Schema.String) })
  ),
  boundaryShadows: Schema.Array(
    Schema.Struct({ assignment: Assignment, boundary: Boundary, commandId: Schema.String })
  )
})

export const ShortcutPreferenceSchema = Schema.Union([
  Schema.Struct({ state: Schema.Literal("inherited") }),
  Schema.Struct({ state: Schema.Literal("unbound"), bindings: Schema.optionalKey(Bindings) }),
  Schema.Struct({ state: Schema.Literal("custom"), bindings: Bindings })
])

/** Whether the commands that work everywhere have their keys. */
export const GlobalShortcutsStatus = Schema.Union([
  Schema.TaggedStruct("Listening", {
    /** Ids of the commands whose keys the system or another program has. */
    unbound: Schema.Array(Schema.String),
    /** Whether the app hears when the keys of a chord go up. */
    holdsChords: Schema.Boolean
  }),
  Schema.TaggedStruct("Failed", {}),
  Schema.TaggedStruct("Unsupported", {})
])
export type GlobalShortcutsStatus = typeof GlobalShortcutsStatus.Type

const recordingFault = {
  reason: Schema.Literals(["accessibilityPermissionRequired", "listenerNotRunning"])
}
/** Why the main process cannot hear the keys that the user wants for a shortcut. */
export class ShortcutRecordingUnavailable extends Schema.TaggedError<ShortcutRecordingUnavailable>()(
  "ShortcutRecordingUnavailable",
  recordingFault
) {}
const RecordingUnavailableSchema = Schema.TaggedStruct("Unavailable", recordingFault)
/** Null while the recording runs. */
const RecordingAnswerSchema = Schema.NullOr(RecordingUnavailableSchema)
const RecordedKeysSchema = Schema.Union([
  Schema.TaggedStruct("Binding", { binding: ShortcutBindingSchema }),
  /** A key that no shortcut can have. */
  Schema.TaggedStruct("UnsupportedKey", {})
])
export type RecordedKeys = typeof RecordedKeysSchema.Type
export type RecordingState = typeof RecordingAnswerSchema.Type | RecordedKeys

const CommandIdPayload = { commandId: Schema.String }
const edit = { error: ShortcutEditRejected }

/** The commands' keys, for every window of the app. */
export class ShortcutRpcs extends RpcGroup.make(
  /** The complete new list, the one to show first. */
  Rpc.make("shortcuts.setBindings", {
    ...edit,
    payload: { ...CommandIdPayload, bindings: Bindings }
  }),
  /** The same, and takes the keys from the command that has them. */
  Rpc.make("shortcuts.reassign", {
    ...edit,
    payload: {
      ...CommandIdPayload,
      bindings: Bindings,
      from: Schema.Struct({ ...CommandIdPayload, binding: ShortcutBindingSchema })
    }
  }),
  /** Switched off, a command keeps the user's own keys for later. */
  Rpc.make("shortcuts.setEnabled", {
    ...edit,
    payload: { ...CommandIdPayload, enabled: Schema.Boolean }
  }),
  Rpc.make("shortcuts.reset", { ...edit, payload: CommandIdPayload }),
  Rpc.make("shortcuts.resetAll", edit),
  Rpc.make("shortcuts.keymap", { success: Keymap, stream: true }),
  Rpc.make("shortcuts.preferences", {
    success: Schema.Record(Schema.String, ShortcutPreferenceSchema),
    stream: true
  }),
  Rpc.make("shortcuts.keyboardLayout", {
    success: Schema.ReadonlyMap(Schema.String, Schema.String),
    stream: true
  }),
  Rpc.make("shortcuts.globalStatus", { success: GlobalShortcutsStatus, stream: true }),
  /** Records keys that only the main process hears, for as long as somebody follows it. */
  Rpc.make("shortcuts.recordedKeys", {
    success: Schema.Union([RecordingAnswerSchema, RecordedKeysSchema]),
    stream: true
  })
) {}
