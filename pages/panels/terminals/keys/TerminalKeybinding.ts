import { Option, Schema } from "effect"

const ZoomCommand = Schema.Literals(["increase-font-size", "decrease-font-size", "reset-font-size"])
export type ZoomCommand = typeof ZoomCommand.Type

const KeyAction = Schema.Union([
  Schema.Struct({ type: Schema.Literal("terminal-command"), command: ZoomCommand }),
  Schema.Struct({ type: Schema.Literal("application-command"), command: Schema.String }),
  /** Types something else in place of the key. */
  Schema.Struct({ type: Schema.Literal("send"), text: Schema.String }),
  Schema.Struct({ type: Schema.Literals(["copy", "paste"]) }),
  /** The key is the shell's. */
  Schema.Struct({ type: Schema.Literal("pass") })
])
export type KeyAction = typeof KeyAction.Type

const TerminalKeybinding = Schema.Struct({
  /** "key": the character that the key types. "code": its place on the keyboard, such as "Digit0". */
  match: Schema.Literals(["key", "code"]),
  key: Schema.String,
  modifiers: Schema.Array(Schema.Literals(["ctrl", "alt", "shift", "meta"])),
  action: KeyAction
})
export type TerminalKeybinding = typeof TerminalKeybinding.Type
export type KeyModifier = TerminalKeybinding["modifiers"][number]

const decode = Schema.decodeUnknownOption(TerminalKeybinding)

/** The user's own, as the settings hold them. What is damaged is left out. */
export function readUserKeybindings(stored: unknown): readonly TerminalKeybinding[] {
  return Array.isArray(stored)
    ? stored.flatMap((binding: unknown) => Option.toArray(decode(binding)))
    : []
}
