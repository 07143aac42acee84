import { Schema } from "effect"
import { ShortcutBindingSchema } from "./keyCombo.ts"
import { SIVO_RESERVED_ACTIONS, SIVO_SYSTEM_KEYBINDINGS } from "./takenKeyNames.ts"

export const ShortcutRejectionReason = Schema.Union([
  Schema.Literals(["inUse", "altGraph", "modifierRequired", "shiftIgnored", "notSaved"]),
  Schema.TaggedStruct("Taken", {
    commandId: Schema.String,
    binding: ShortcutBindingSchema,
    /** Whether the keys may be taken from that command. */
    reassignable: Schema.Boolean
  }),
  Schema.TaggedStruct("Reserved", {
    action: Schema.Literals(SIVO_RESERVED_ACTIONS),
    binding: ShortcutBindingSchema
  }),
  Schema.TaggedStruct("ReservedBySystem", {
    shortcut: Schema.Literals(SIVO_SYSTEM_KEYBINDINGS),
    binding: ShortcutBindingSchema
  })
])
export type ShortcutRejectionReason = typeof ShortcutRejectionReason.Type

/** Why the main process did not take new keys for a command. */
export class ShortcutEditRejected extends Schema.TaggedError<ShortcutEditRejected>()(
  "ShortcutEditRejected",
  { reason: ShortcutRejectionReason }
) {}
