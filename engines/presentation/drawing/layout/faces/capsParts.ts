import type { RendererRunProperties } from "../../model/RendererText.ts"

/** Of raised and lowered text, as a share of the font size. */
export const SCRIPT_SCALE = 2 / 3
const SMALL_CAPS_SCALE = 0.8

/** A piece of a run in one size. */
export interface CapsPart {
  /** As it is drawn. */
  readonly text: string
  /** Where it begins in the run's text. */
  readonly offset: number
  readonly scale: number
}

/** Cuts a run where small capitals change the size of its letters. */
export function capsParts(
  text: string,
  { cap, baseline }: Pick<RendererRunProperties, "cap" | "baseline">
): readonly CapsPart[] {
  const runScale = baseline === 0 ? 1 : SCRIPT_SCALE
  if (!cap || text === "") return [{ text, offset: 0, scale: runScale }]
  const parts: CapsPart[] = []
  let drawn = ""
  let start = 0
  let at = 0
  let scale = runScale
  for (const char of text) {
    const capital = char.toUpperCase()
    // "ß" would become two letters, and all offsets behind it wrong.
    const isSmall = capital !== char && capital.length === char.length
    const next = isSmall && cap === "small" ? runScale * SMALL_CAPS_SCALE : runScale
    if (next !== scale && at > start) {
      parts.push({ text: drawn, offset: start, scale })
      drawn = ""
      start = at
    }
    scale = next
    drawn += isSmall ? capital : char
    at += char.length
  }
  parts.push({ text: drawn, offset: start, scale })
  return parts
}
