/*
 * Gives components a command's keys, worked out again when the keymap or the layout in the context
 * changes. Labels get their key names in the app's language here, while the combos come without
 * names, so whoever draws them has to name the keys, as `BindingDisplay` does.
 */
import { useCallback, useMemo } from "react"
import type {
  SivoKeybinding,
  SivoPlatform,
  SivoShortcutLabel
} from "#shared/desktop/keybindings/index.ts"
import { useCommandBindingSources } from "../KeybindingsContext.ts"
import { formatCommandShortcut, readKeyCombos, type KeyCombos } from "./formatCommandShortcut.ts"
import { useKeyNames } from "./useKeyNames.ts"

/** What the user reads of a command's keys at the moment. */
export function useSivoKeybindingLabel(command: SivoKeybinding): SivoShortcutLabel {
  const sources = useCommandBindingSources()
  const nameKeys = useKeyNames()
  return useMemo(
    () => withKeyNames(formatCommandShortcut(sources, command), nameKeys),
    [sources, command, nameKeys]
  )
}

/** The same for several commands, in their order. */
export function useSivoKeybindingLabels(commands: readonly SivoKeybinding[]): {
  readonly platform: SivoPlatform
  readonly shortcuts: readonly SivoShortcutLabel[]
} {
  const sources = useCommandBindingSources()
  const nameKeys = useKeyNames()
  // `commands` is compared by identity, so a list built anew in each render of the caller is
  // formatted anew each time, too.
  return useMemo(
    () => ({
      platform: sources.keymap.platform,
      shortcuts: commands.map((command) =>
        withKeyNames(formatCommandShortcut(sources, command), nameKeys)
      )
    }),
    [sources, commands, nameKeys]
  )
}

/** For those who draw the keys themselves. */
export function useSivoKeyCombosReader(): (command: SivoKeybinding) => KeyCombos {
  const sources = useCommandBindingSources()
  return useCallback((command) => readKeyCombos(sources, command), [sources])
}

function withKeyNames(label: SivoShortcutLabel, nameKeys: (keys: string) => string) {
  const { primary, aliases } = label
  // A null `primary` stays null, which is how the views know to draw no shortcut.
  return { ...label, primary: primary && nameKeys(primary), aliases: aliases.map(nameKeys) }
}
