import {
  sivoKeyCombosOverlap,
  type SivoKeybinding,
  type SivoKeyCombo,
  type SivoPlatform
} from "#shared/keybindings/index.ts"
import type { DesktopCommands } from "../keymap/desktopCommands.ts"
import type { PreferenceChange } from "./addedLockedSystemKey.ts"
import type { CommandEdit } from "./applyShortcutEdit.ts"
import { shownBindings } from "./preferences.ts"

type ListAction = "add" | "remove" | "remove_all" | "make_primary" | "change"

/** What the analytics event tells of an edit. */
export type EditReport =
  | {
      readonly action: ListAction | "reset" | "enable" | "disable"
      readonly command: SivoKeybinding
      /** How many the settings show after the edit. */
      readonly bindingCount: number
    }
  | { readonly action: "reset_all"; readonly commandCount: number }

const toggleActions = { on: "enable", off: "disable" } as const

/** Nothing for an edit that changes no keys. */
export function editReport(
  { previous, next }: PreferenceChange,
  { commandId, edit }: CommandEdit,
  context: DesktopCommands
): EditReport | undefined {
  const command = context.commands.get(commandId)
  if (!command) return undefined
  const keysBefore = shownBindings(previous, commandId, context)
  const action =
    edit.type === "set"
      ? setBindingsAction(keysBefore, edit.bindings, context.platform)
      : edit.type === "enable"
        ? toggleActions[edit.enabled ? "on" : "off"]
        : edit.type
  return action && { action, command, bindingCount: shownBindings(next, commandId, context).length }
}

/** What happened to a list of keys, or nothing. */
export function setBindingsAction(
  previous: readonly SivoKeyCombo[],
  next: readonly SivoKeyCombo[],
  platform: SivoPlatform
): ListAction | undefined {
  const isIn = (list: readonly SivoKeyCombo[]) => (binding: SivoKeyCombo) =>
    list.some((other) => sivoKeyCombosOverlap(binding, other, platform))
  if (next.length === previous.length) {
    const isSame = next.every((binding, place) => isIn(previous.slice(place, place + 1))(binding))
    if (isSame) return undefined
  }
  if (next.length === 0) return previous.length > 1 ? "remove_all" : "remove"
  if (next.length !== previous.length) return next.length > previous.length ? "add" : "remove"
  return next.every(isIn(previous)) && previous.every(isIn(next)) ? "make_primary" : "change"
}
