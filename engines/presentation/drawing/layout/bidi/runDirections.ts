import type { RendererRunProperties } from "../../model/RendererText.ts"

export type Direction = "L" | "R"

/** A part of a line that has one direction, whatever stands around it. */
export interface DirectedStretch {
  readonly start: number
  readonly end: number
  readonly direction: Direction
}

interface RunText {
  readonly text: string
  readonly properties: RendererRunProperties
}

const FROM_THE_RIGHT = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/
const LANGUAGES_FROM_THE_RIGHT = /^(?:ar|arc|ckb|dv|fa|he|iw|ji|ks|ps|prs|sd|syr|ug|ur|yi)\b/i

/**
 * PowerPoint sets the blanks and signs of a run in the direction of its language: the blank of an English "XML " stands
 * to the right of it, in a Persian line, too. A run whose letters run the other way has no direction, nor has one
 * without letters where all around it runs from the right.
 */
export function runDirections(
  runs: readonly RunText[],
  isRightToLeft: boolean
): readonly DirectedStretch[] {
  const stretches: DirectedStretch[] = []
  let start = 0
  let before: Direction | undefined = isRightToLeft ? "R" : "L"
  for (const { text, properties } of runs) {
    const end = start + text.length
    const direction = directionOfRun(text, properties.language)
    const isClear: boolean =
      direction === "R" || before === "L" || !isRightToLeft || LETTER.test(text)
    before = isClear ? direction : undefined
    if (before) stretches.push({ start, end, direction: before })
    start = end
  }
  return stretches
}

const LETTER = /\p{L}/u

function directionOfRun(text: string, language: string | undefined): Direction | undefined {
  if (!language) return undefined
  const isFromTheRight = FROM_THE_RIGHT.test(text)
  if (isFromTheRight !== LANGUAGES_FROM_THE_RIGHT.test(language)) return undefined
  return isFromTheRight ? "R" : "L"
}
