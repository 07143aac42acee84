/*
 * Looks up one attribute in the start tag of a scanned element, by its whole name with any prefix,
 * and gives its decoded value with its place in the full text.
 */
import { decodeReferences } from "./decodeReferences.ts"
import type { ScannedElement } from "./scanElements.ts"

export interface ScannedAttribute {
  readonly value: string
  /** Where the written value lies in the text, without its quotes. */
  readonly start: number
  readonly end: number
}

export function readAttribute(
  text: string,
  { start, startTagEnd }: Pick<ScannedElement, "start" | "startTagEnd">,
  name: string
): ScannedAttribute | undefined {
  const tag = text.slice(start, startTagEnd)
  // The shared global pattern remembers where it stopped, and returning early leaves that place
  // set.
  ATTRIBUTE.lastIndex = 0
  for (let match = ATTRIBUTE.exec(tag); match; match = ATTRIBUTE.exec(tag)) {
    if (match[1] !== name) continue
    // The closing quote's place: in `<a b="1">` from 0, 2 + 6 - 1 = 7, so the value spans 6 to 7.
    const end = start + match.index + match[0].length - 1
    const written = match[2]!.slice(1, -1)
    return {
      value: /[&\r]/.test(written) ? decodeReferences(written.replace(/\r\n?/g, "\n")) : written,
      start: end - written.length,
      end
    }
  }
  return undefined
}

const ATTRIBUTE = /\s([^\s=/>]+)\s*=\s*("[^"]*"|'[^']*')/g
