import type { KeyInput } from "./messages.ts"

const alone = new Set(["f1", "f5", "f6", "f7", "f10", "f11", "f12"])
const withAlt = new Set(["arrowleft", "arrowright", "home", "d", "e", "f"])
const withCommand = new Set(["f4", "f5", ..."dhjlnoprstuw0+-=".split("")])
const withCommandAndShift = new Set(["delete", ..."abcdijmnoprtw".split("")])

/** Keys that open tabs, reload, print or zoom: they do something in a browser and nothing in an app. */
export function isBrowserKey({ key, ctrl, meta, alt, shift }: KeyInput, isMac: boolean): boolean {
  const name = key.toLowerCase()
  const [hasCommand, hasOther] = isMac ? [meta, ctrl || alt] : [ctrl, meta]
  if (hasOther) return false
  if (hasCommand) return !alt && (shift ? withCommandAndShift : withCommand).has(name)
  return !shift && (alt ? withAlt : alone).has(name)
}
