import { Fragment, isValidElement, type ReactElement, type ReactNode } from "react"
import { SivoPerWordCrossfadeGroup } from "./SivoPerWordCrossfadeGroup.tsx"

/** Words and the white space between them, in turns. */
export function splitWords(text: string): string[] {
  return text.match(/\s+|\S+/g) ?? []
}

/**
 * Runs of words that are read in the same direction. Words in boxes of their own would else stand in that
 * of the window.
 */
export function splitDirections(text: string): string[] {
  const runs: string[] = []
  let wasRightToLeft: boolean | undefined
  for (const word of splitWords(text)) {
    const isRightToLeft = RIGHT_TO_LEFT.test(word)
    const isNeutral = !isRightToLeft && !/\p{L}/u.test(word)
    if (runs.length === 0 || (!isNeutral && wasRightToLeft === !isRightToLeft)) runs.push(word)
    else runs[runs.length - 1] += word
    if (!isNeutral) wasRightToLeft = isRightToLeft
  }
  return runs
}

const RIGHT_TO_LEFT = /[\p{Script=Arabic}\p{Script=Hebrew}]/u

export const isSpace = (run: string): boolean => /^\s*$/.test(run)

type ElementWithChildren = ReactElement<{ readonly children?: ReactNode }>

/** The text of a phrase, or null where something in it is more than text. */
export function extractPlainText(node: ReactNode): string | null {
  if (node === null || node === undefined || typeof node === "boolean") return ""
  if (typeof node === "string" || typeof node === "number") return String(node)
  if (Array.isArray(node)) {
    const texts = node.map(extractPlainText)
    return texts.includes(null) ? null : texts.join("")
  }
  if (!isValidElement(node)) return null
  const { type, props } = node as ElementWithChildren
  return type === Fragment || type === "span" ? extractPlainText(props.children) : null
}

/** How many pieces of a phrase move by themselves. */
export function countUnits(node: ReactNode): number {
  if (node === null || node === undefined || typeof node === "boolean") return 0
  if (typeof node === "number") return 1
  if (typeof node === "string") return splitWords(node).filter((run) => !isSpace(run)).length
  if (Array.isArray(node)) return node.reduce((sum: number, item) => sum + countUnits(item), 0)
  if (!isValidElement(node)) return 0
  const { type, props } = node as ElementWithChildren
  if (type === Fragment) return countUnits(props.children)
  if (type === SivoPerWordCrossfadeGroup) {
    return countUnits((props.children as ElementWithChildren).props.children)
  }
  return 1
}
