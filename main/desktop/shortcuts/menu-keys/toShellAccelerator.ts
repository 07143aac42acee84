import {
  ACCELERATOR_MODIFIERS,
  SPECIFIC_TO_GENERIC_MODIFIER
} from "../accelerators/acceleratorNames.ts"
import { splitAcceleratorParts } from "../accelerators/splitAcceleratorParts.ts"

/** No menu has a sign for them. */
const INEXPRESSIBLE_MODIFIERS: ReadonlySet<string> = new Set(["Fn"])

/** What menus call a part of an accelerator; all others have the same name there. */
const SHELL_ACCELERATOR_KEYS: ReadonlyMap<string, string> = new Map([
  ["CommandOrControl", process.platform === "darwin" ? "Command" : "Ctrl"]
])

/** The keys as menus show them, such as "Ctrl+Shift+N". Nothing for modifiers alone and for Fn. */
export function toShellAccelerator(accelerator: string): string | undefined {
  const parts = splitAcceleratorParts(accelerator)
  if (parts.every((part) => ACCELERATOR_MODIFIERS.has(part))) return undefined
  if (parts.some((part) => INEXPRESSIBLE_MODIFIERS.has(part))) return undefined
  return parts
    .map(
      (part) => SPECIFIC_TO_GENERIC_MODIFIER.get(part) ?? SHELL_ACCELERATOR_KEYS.get(part) ?? part
    )
    .join("+")
}
