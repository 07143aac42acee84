import { ACCELERATOR_MODIFIERS, SPECIFIC_TO_GENERIC_MODIFIER } from "./acceleratorNames.ts"
import { splitAcceleratorParts } from "./splitAcceleratorParts.ts"

/**
 * The keys as the system takes them: one key with modifiers of either side. Nothing for keys that it
 * cannot watch, such as a modifier alone or anything with Fn.
 */
export function toGlobalShortcutAccelerator(accelerator: string): string | undefined {
  const parts = splitAcceleratorParts(accelerator)
  if (parts.includes("Fn")) return undefined
  const modifiers = new Set<string>()
  const keys: string[] = []
  for (const part of parts) {
    if (ACCELERATOR_MODIFIERS.has(part)) {
      modifiers.add(SPECIFIC_TO_GENERIC_MODIFIER.get(part) ?? part)
    } else keys.push(part)
  }
  if (keys.length !== 1 || modifiers.size === 0) return undefined
  return [...modifiers, ...keys].join("+")
}
