import { keysymNames } from "#desktop-shell"
import { splitAcceleratorParts } from "./splitAcceleratorParts.ts"
import { toGlobalShortcutAccelerator } from "./toGlobalShortcutAccelerator.ts"

const PORTAL_MODIFIERS: Readonly<Record<string, string>> = {
  Ctrl: "CTRL",
  Alt: "ALT",
  Shift: "SHIFT",
  Super: "LOGO"
}

/** The keys in the words of the desktop's portal for shortcuts, such as "CTRL+ALT+k". */
export function toPortalTrigger(accelerator: string): string | undefined {
  const parts = splitAcceleratorParts(toGlobalShortcutAccelerator(accelerator) ?? "")
  const keysym = toKeysym(parts.pop() ?? "")
  const modifiers = parts.map((part) => PORTAL_MODIFIERS[part])
  if (keysym === undefined || modifiers.includes(undefined)) return undefined
  return [...modifiers, keysym].join("+")
}

/** Letters and digits are their own names. Other characters have one made of their number. */
function toKeysym(key: string): string | undefined {
  if (/^[a-z\d]$/i.test(key)) return key.toLowerCase()
  const name = keysymNames[key]
  if (name) return name
  const [character, ...others] = key.toLowerCase()
  if (character === undefined || others.length > 0) return undefined
  return `U${character.codePointAt(0)?.toString(16).padStart(4, "0")}`
}
