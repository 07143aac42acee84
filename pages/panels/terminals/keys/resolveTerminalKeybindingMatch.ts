import type { SivoPlatform } from "#shared/desktop/keybindings/index.ts"
import { DEFAULT_KEYBINDINGS } from "./defaultKeybindings.ts"
import type { KeyAction, TerminalKeybinding } from "./TerminalKeybinding.ts"

export type TerminalKeyEvent = Pick<
  KeyboardEvent,
  "key" | "code" | "ctrlKey" | "altKey" | "shiftKey" | "metaKey"
>

export interface KeybindingMatch {
  readonly action: KeyAction
  /** False: nobody has a binding for the key. */
  readonly matched: boolean
}

/** What a key does in a terminal. The user's latest binding wins, and all of the user's over the defaults. */
export function resolveTerminalKeybindingMatch(
  platform: SivoPlatform,
  userKeybindings: readonly TerminalKeybinding[],
  event: TerminalKeyEvent
): KeybindingMatch {
  const isPressed = (binding: TerminalKeybinding): boolean => matchesKey(binding, event)
  const binding =
    userKeybindings.findLast(isPressed) ?? DEFAULT_KEYBINDINGS[platform].find(isPressed)
  return binding
    ? { action: binding.action, matched: true }
    : { action: { type: "pass" }, matched: false }
}

function matchesKey(
  { match, key, modifiers }: TerminalKeybinding,
  event: TerminalKeyEvent
): boolean {
  const isKey =
    match === "code" ? event.code === key : event.key.toLowerCase() === key.toLowerCase()
  return (
    isKey &&
    event.ctrlKey === modifiers.includes("ctrl") &&
    event.altKey === modifiers.includes("alt") &&
    event.shiftKey === modifiers.includes("shift") &&
    event.metaKey === modifiers.includes("meta")
  )
}
