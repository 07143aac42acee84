/*
 * Turns stored data of unknown shape into shortcut preferences by command id: a schema check drops
 * bad entries one by one, then Linux gets a further cleanup.
 */
import { Predicate, Schema } from "effect"
import type { SivoShortcutPreference } from "#shared/desktop/keybindings/index.ts"
import { ShortcutPreferenceSchema } from "#shared/desktop/keybindings/rpc.ts"
import type { DesktopCommands } from "./desktopCommands.ts"
import { sanitizeLinuxLegacyPreferences } from "./sanitizeLinuxPreferences.ts"

const isPreference: (value: unknown) => value is SivoShortcutPreference =
  Schema.is(ShortcutPreferenceSchema)

/** The user's own shortcuts as they were stored. What cannot be read counts as never changed. */
export function readPreferences(
  stored: unknown,
  { commands, platform }: DesktopCommands
): Record<string, SivoShortcutPreference> {
  if (!Predicate.isObject(stored)) return {}
  // The filter comes before the Linux step, which reads `state` and `bindings` without checks of
  // its own. Ids are not compared with the commands here.
  const preferences = Object.fromEntries(
    Object.entries(stored).filter((entry): entry is [string, SivoShortcutPreference] =>
      isPreference(entry[1])
    )
  )
  return platform === "linux" ? sanitizeLinuxLegacyPreferences(commands, preferences) : preferences
}
