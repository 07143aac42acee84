import {
  resolveSivoKeybinding,
  sivoKeyCombosOverlap,
  type SivoKeyCombo,
  type SivoPlatform,
  type SivoShortcutPreference
} from "#shared/desktop/keybindings/index.ts"
import type { DesktopCommands } from "../keymap/desktopCommands.ts"
import type { StoredPreferences } from "../keymap/DesktopKeymap.ts"

/** A new map; without a preference the command goes by its defaults again. */
export function withPreference(
  preferences: StoredPreferences,
  commandId: string,
  preference: SivoShortcutPreference | undefined
): StoredPreferences {
  const { [commandId]: _replaced, ...others } = preferences
  return preference ? { ...others, [commandId]: preference } : others
}

/** The user's own keys, also those of a shortcut that is switched off. */
export function customBindings(
  preference: SivoShortcutPreference | undefined
): readonly SivoKeyCombo[] | undefined {
  return preference?.state === "inherited" ? undefined : preference?.bindings
}

/** The preference that switches a shortcut on or off and keeps the user's own keys. */
export function preferenceFor(
  bindings: readonly SivoKeyCombo[] | undefined,
  isEnabled: boolean
): SivoShortcutPreference | undefined {
  if (isEnabled) return bindings && { state: "custom", bindings }
  return bindings ? { state: "unbound", bindings } : { state: "unbound" }
}

export function areDefaults(
  bindings: readonly SivoKeyCombo[],
  defaults: readonly SivoKeyCombo[],
  platform: SivoPlatform
): boolean {
  return (
    bindings.length === defaults.length &&
    bindings.every((binding, place) => {
      const own = defaults[place]
      return own !== undefined && sivoKeyCombosOverlap(binding, own, platform)
    })
  )
}

/** The keys that the settings show for a command under these preferences. */
export function shownBindings(
  preferences: StoredPreferences,
  commandId: string,
  { commands, platform }: DesktopCommands
): readonly SivoKeyCombo[] {
  const command = commands.get(commandId)
  if (!command) return []
  const context = { environment: "desktop", platform } as const
  return resolveSivoKeybinding(command, context, preferences[commandId]).bindings
}
