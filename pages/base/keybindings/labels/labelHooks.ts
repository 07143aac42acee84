import { useCallback, useMemo } from "react"
import type {
  SivoKeybinding,
  SivoPlatform,
  SivoShortcutLabel
} from "#shared/desktop/keybindings/index.ts"
import { useCommandBindingSources } from "../KeybindingsContext.ts"
import { formatCommandShortcut, readKeyCombos, type KeyCombos } from "./formatCommandShortcut.ts"

/** What the user reads of a command's keys at the moment. */
export function useSivoKeybindingLabel(command: SivoKeybinding): SivoShortcutLabel {
  const sources = useCommandBindingSources()
  return useMemo(() => formatCommandShortcut(sources, command), [sources, command])
}

/** The same for several commands, in their order. */
export function useSivoKeybindingLabels(commands: readonly SivoKeybinding[]): {
  readonly platform: SivoPlatform
  readonly shortcuts: readonly SivoShortcutLabel[]
} {
  const sources = useCommandBindingSources()
  return useMemo(
    () => ({
      platform: sources.keymap.platform,
      shortcuts: commands.map((command) => formatCommandShortcut(sources, command))
    }),
    [sources, commands]
  )
}

/** For those who draw the keys themselves. */
export function useSivoKeyCombosReader(): (command: SivoKeybinding) => KeyCombos {
  const sources = useCommandBindingSources()
  return useCallback((command) => readKeyCombos(sources, command), [sources])
}
