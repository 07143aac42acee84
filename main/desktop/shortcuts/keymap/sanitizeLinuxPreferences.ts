/*
 * Copies preferences by command id into a new record and passes those of global commands through a
 * filter that takes out bindings of type "modifier". The input is left as it was.
 */
import type {
  SivoKeybindingCatalogue,
  SivoKeyCombo,
  SivoShortcutPreference,
  SivoShortcutPreferences
} from "#shared/desktop/keybindings/index.ts"

/** Linux watches for no modifier alone, so global commands lose such keys; others stay. */
export function sanitizeLinuxLegacyPreferences(
  commands: SivoKeybindingCatalogue,
  preferences: SivoShortcutPreferences
): Record<string, SivoShortcutPreference> {
  const sanitized: Record<string, SivoShortcutPreference> = {}
  for (const [commandId, preference] of Object.entries(preferences)) {
    if (!preference) continue
    // An id that is not in the catalogue has no scope, so its preference is kept untouched.
    const isGlobal = commands.get(commandId)?.scope === "global"
    const kept = isGlobal ? sanitizeLinuxGlobalPreference(preference) : preference
    if (kept) sanitized[commandId] = kept
  }
  return sanitized
}

/** Nothing when the command goes back to its defaults. */
function sanitizeLinuxGlobalPreference(
  preference: SivoShortcutPreference
): SivoShortcutPreference | undefined {
  if (preference.state === "inherited" || !preference.bindings?.some(isModifierAlone)) {
    return preference
  }
  const bindings = preference.bindings.filter((binding) => !isModifierAlone(binding))
  if (bindings.length > 0) return { ...preference, bindings }
  // With no binding left, "unbound" still says that the command is off, so it stays without
  // bindings. A "custom" preference of right Ctrl alone gives undefined, and the caller leaves the
  // command out.
  return preference.state === "unbound" ? { state: "unbound" } : undefined
}

function isModifierAlone({ type }: SivoKeyCombo): boolean {
  return type === "modifier"
}
