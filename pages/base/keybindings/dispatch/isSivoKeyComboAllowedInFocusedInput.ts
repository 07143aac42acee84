import {
  modifierFamilies,
  type SivoKeyCombo,
  type SivoPlatform
} from "#shared/desktop/keybindings/index.ts"

/** Whether a command may have these keys while the user writes: what types or edits stays with the text. */
export function isSivoKeyComboAllowedInFocusedInput(
  binding: SivoKeyCombo,
  platform: SivoPlatform
): boolean {
  if (binding.type === "modifier") return false
  if (/^f\d+$/.test(binding.key)) return true
  const families = modifierFamilies(binding, platform)
  families.delete("shift")
  const isAltAlone = families.size === 1 && families.has("alt")
  const isCtrlAlone = families.size === 1 && families.has("ctrl")
  if (platform === "macos") {
    // There Option types characters, and Control with a letter moves the cursor.
    const edits = isAltAlone || (isCtrlAlone && /^[a-z]$/.test(binding.key))
    return families.size > 0 && !edits && !movesCursor(binding.key)
  }
  return families.size > 0 && (isAltAlone || !movesCursor(binding.key))
}

function movesCursor(key: string): boolean {
  return /^(?:arrow\w+|home|end|backspace|delete)$/.test(key)
}
