/*
 * Finds one attribute in the raw text of a start tag, and returns its decoded value with the
 * offsets of its written form. The offsets count in the whole `text`, so they hold although the
 * search runs on a slice.
 */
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
  for (const match of tag.matchAll(/\s([^\s=/>]+)\s*=\s*("[^"]*"|'[^']*')/g)) {
    if (match[1] !== name) continue
    // The match ends on its closing quote, and that is `end`. For ` id="12"` at offset 10 of the
    // text, `end` is 10 + 8 - 1 = 17 and `start` is 15.
    const end = start + match.index + match[0].length - 1
    const written = match[2]!.slice(1, -1)
    return {
      value: decodeReferences(written.replace(/\r\n?/g, "\n"), false),
      start: end - written.length,
      end
    }
  }
  return undefined
}

const ENTITIES: ReadonlyMap<string, string> = new Map([
  ["amp", "&"],
  ["lt", "<"],
  ["gt", ">"],
  ["quot", '"'],
  ["apos", "'"]
])

/** What is no reference that XML itself knows stays as written. */
export function decodeReferences(text: string, withCharacters: boolean): string {
  return text.replace(
    /&(?:([a-z]+)|#x([\da-fA-F]+)|#(\d+));/g,
    (written, name?: string, hexadecimal?: string, decimal?: string) => {
      if (name !== undefined) return ENTITIES.get(name) ?? written
      // Beyond 0x10ffff `String.fromCodePoint` would throw, so such a reference stays as written.
      const code = hexadecimal === undefined ? Number(decimal) : parseInt(hexadecimal, 16)
      return withCharacters && code <= 0x10ffff ? String.fromCodePoint(code) : written
    }
  )
}
