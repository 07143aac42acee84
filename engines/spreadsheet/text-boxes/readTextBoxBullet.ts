/*
 * Reads which bullet a paragraph or list level asks for, keeping "none" apart from "not said" so
 * that a paragraph can switch off the bullet of its level.
 */
import { getAttr, getChild, hasChild, type XmlNode } from "../../office-files/index.ts"

export type TextBoxBullet =
  | { readonly kind: "none" }
  | { readonly kind: "character"; readonly text: string }
  | { readonly kind: "number"; readonly scheme: string; readonly startAt: number }

const MAX_BULLET_CHARACTERS = 8
const MAX_START = 32_767

/** Of a paragraph, or of a level of its list. Nothing where neither a bullet nor its absence is given. */
export function readTextBoxBullet(properties: XmlNode | undefined): TextBoxBullet | undefined {
  if (hasChild(properties, "buNone")) return { kind: "none" }
  const character = getChild(properties, "buChar")
  if (character !== undefined) {
    const text = (getAttr(character, "char") ?? "").slice(0, MAX_BULLET_CHARACTERS)
    // An empty character also counts as no bullet.
    return text === "" ? { kind: "none" } : { kind: "character", text }
  }
  const number = getChild(properties, "buAutoNum")
  if (number === undefined) return undefined
  // Text that is no number, and 0, both become 1. The clamp below turns 40000 into 32767 and
  // negatives into 1.
  const start = Math.trunc(Number(getAttr(number, "startAt") ?? 1)) || 1
  return {
    kind: "number",
    scheme: getAttr(number, "type") ?? "arabicPeriod",
    startAt: Math.max(1, Math.min(start, MAX_START))
  }
}
