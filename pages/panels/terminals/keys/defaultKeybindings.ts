import type { SivoPlatform } from "#shared/desktop/keybindings/index.ts"
import type { KeyModifier, TerminalKeybinding, ZoomCommand } from "./TerminalKeybinding.ts"

const ZOOM_KEYS: readonly (readonly [key: string, command: ZoomCommand])[] = [
  ["=", "increase-font-size"],
  ["+", "increase-font-size"],
  ["-", "decrease-font-size"],
  ["_", "decrease-font-size"]
]

/** The keys of the font size, with the main modifier of a platform. */
export function zoomKeybindings(modifier: KeyModifier): readonly TerminalKeybinding[] {
  return [
    ...ZOOM_KEYS.flatMap(([key, command]) => [
      bind("key", key, [modifier], command),
      bind("key", key, [modifier, "shift"], command)
    ]),
    // By place, or a French keyboard would have it on another key than the size of the app's text.
    bind("code", "Digit0", [modifier], "reset-font-size")
  ]
}

const clipboardKeybindings: readonly TerminalKeybinding[] = [
  { match: "key", key: "c", modifiers: ["ctrl", "shift"], action: { type: "copy" } },
  { match: "key", key: "v", modifiers: ["ctrl", "shift"], action: { type: "paste" } }
]

const bind = (
  match: TerminalKeybinding["match"],
  key: string,
  modifiers: readonly KeyModifier[],
  command: ZoomCommand
): TerminalKeybinding => ({ match, key, modifiers, action: { type: "terminal-command", command } })

/** On a Mac the system's own keys copy and paste. Elsewhere Ctrl+C is the shell's. */
export const DEFAULT_KEYBINDINGS: Readonly<Record<SivoPlatform, readonly TerminalKeybinding[]>> = {
  macos: zoomKeybindings("meta"),
  windows: [...clipboardKeybindings, ...zoomKeybindings("ctrl")],
  linux: [...clipboardKeybindings, ...zoomKeybindings("ctrl")]
}
