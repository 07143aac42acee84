import {
  getTitleCloser,
  normalizeReferenceLabel,
  parseLinkAddress,
  parseLinkTitle,
  parseReferenceLabelToken,
  skipLinkSpace
} from "../inline/links.ts"
import { MissingClosers } from "../inline/MissingClosers.ts"
import { isUndecided } from "../inline/undecided.ts"
import { skipSpaces } from "../spaces.ts"

export interface ReferenceDefinition {
  readonly normalizedLabel: string
  readonly url: string
  readonly title: string | null
}

export interface DefinitionMatch {
  readonly definition: ReferenceDefinition
  readonly nextIndex: number
  /** The next line may still give it a title. */
  readonly isOpen: boolean
}

/**
 * Reads the link reference definition at the start of `text`, whose complete lines end in a line feed.
 * "incomplete" when the text ends before it is decided.
 */
export function parseLinkReferenceDefinition(
  text: string,
  isLast: boolean
): DefinitionMatch | "incomplete" | null {
  const label = parseReferenceLabelToken(text, 0)
  if (label === null) return null
  if (isUndecided(label) || label.nextIndex === text.length) return isLast ? null : "incomplete"
  const normalizedLabel = normalizeReferenceLabel(label.label)
  if (normalizedLabel === "" || text.charAt(label.nextIndex) !== ":") return null

  const addressIndex = skipLinkSpace(text, label.nextIndex + 1)
  const address = parseLinkAddress(text, addressIndex)
  if (address === null) return null
  if (isUndecided(address)) return isLast ? null : "incomplete"
  if (address.nextIndex === text.length && !isLast) return "incomplete"
  if (address.nextIndex === addressIndex) return null
  const definition = { normalizedLabel, url: address.url, title: null }

  const titleIndex = skipLinkSpace(text, address.nextIndex)
  if (titleIndex > address.nextIndex && getTitleCloser(text, titleIndex) !== null) {
    const title = parseLinkTitle(text, titleIndex, new MissingClosers())
    const nextIndex = title && findNextLine(text, title.nextIndex)
    if (!isLast && (!title || nextIndex === "incomplete")) return "incomplete"
    if (title && typeof nextIndex === "number") {
      return { definition: { ...definition, title: title.value }, nextIndex, isOpen: false }
    }
  }
  const nextIndex = findNextLine(text, address.nextIndex)
  if (nextIndex === "incomplete" && !isLast) return "incomplete"
  if (typeof nextIndex !== "number")
    return nextIndex && { definition, nextIndex: text.length, isOpen: false }
  return { definition, nextIndex, isOpen: !isLast && titleIndex === text.length }
}

/** The start of the next line when only white space is left on this one. */
function findNextLine(text: string, startIndex: number): number | "incomplete" | null {
  const end = skipSpaces(text, startIndex)
  if (end === text.length) return "incomplete"
  return text.charAt(end) === "\n" ? end + 1 : null
}
