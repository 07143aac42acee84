import {
  formatSivoKeyCombo,
  globalCommands,
  SHARED_COMMANDS,
  sivoKeyComboInLayout,
  type SivoKeyCombo
} from "#shared/desktop/keybindings/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCommandBindingSources, useKeyNames } from "../../../base/keybindings/index.ts"
import type { ShortcutFault } from "./saveShortcut.ts"

const labels = new Map(
  [...SHARED_COMMANDS, ...Object.values(globalCommands)].map(({ id, label }) => [id, label])
)

export interface ShortcutTexts {
  readonly nameOf: (commandId: string) => string
  /** Keys as they are written on this keyboard. */
  readonly keysOf: (binding: SivoKeyCombo) => string
  /** Why a shortcut did not change, in a sentence. */
  readonly explain: (fault: ShortcutFault) => string
}

/** How the settings speak of commands and their keys. */
export function useShortcutTexts(): ShortcutTexts {
  const t = useTranslations("settings.shortcuts.faults")
  const words = useTranslations("Keybindings")
  const { keymap, layout } = useCommandBindingSources()
  const nameKeys = useKeyNames()
  // Labels of commands are keys of the catalogue; a test looks that each has its text.
  const nameOf = (commandId: string) => words((labels.get(commandId) ?? commandId) as "new_chat")
  const keysOf = (binding: SivoKeyCombo) =>
    nameKeys(formatSivoKeyCombo(sivoKeyComboInLayout(binding, layout), keymap.platform))
  const explain = (fault: ShortcutFault) => {
    if (typeof fault === "string") return t(fault)
    const shortcut = keysOf(fault.binding)
    if ("commandId" in fault) return t("taken", { shortcut, command: nameOf(fault.commandId) })
    const action =
      "action" in fault
        ? words(`reservedActions.${fault.action}`)
        : words(`systemShortcuts.${fault.shortcut}`)
    return t("reserved", { shortcut, action })
  }
  return { nameOf, keysOf, explain }
}
