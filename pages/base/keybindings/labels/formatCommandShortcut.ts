/*
 * Turns a command into its keys on the user's own keyboard, as label text or as combos to draw.
 * Both resolve the command first and then move each binding into the layout, so they agree.
 */
import {
  formatSivoKeybinding,
  sivoKeyComboInLayout,
  type SivoKeybinding,
  type SivoKeyCombo,
  type SivoPlatform,
  type SivoResolvedKeybinding,
  type SivoShortcutLabel
} from "#shared/desktop/keybindings/index.ts"
import type { CommandBindingSources } from "../KeybindingsContext.ts"

/** A command's keys as the user reads them on the keyboard. */
export interface KeyCombos {
  readonly platform: SivoPlatform
  readonly bindings: readonly SivoKeyCombo[]
}

export function formatCommandShortcut(
  sources: CommandBindingSources,
  command: SivoKeybinding
): SivoShortcutLabel {
  return formatSivoKeybinding(resolveInLayout(sources, command), sources.keymap.platform)
}

export function readKeyCombos(sources: CommandBindingSources, command: SivoKeybinding): KeyCombos {
  const { platform } = sources.keymap
  return { platform, bindings: resolveInLayout(sources, command)?.bindings ?? [] }
}

function resolveInLayout(
  { keymap, layout }: CommandBindingSources,
  command: SivoKeybinding
): SivoResolvedKeybinding | undefined {
  // Undefined means that the keymap has not come yet. It is passed on, so that the label can say
  // "unknown" and not "unbound".
  const resolved = keymap.resolve(command)
  return (
    resolved && {
      ...resolved,
      bindings: resolved.bindings.map((binding) => sivoKeyComboInLayout(binding, layout))
    }
  )
}
