/*
 * Decodes the references in a text by hopping from one "&" to the next, collecting the stretches
 * between them and the characters they stand for. The first reference it can't resolve gives up
 * the whole text, so a caller gets either everything decoded or undefined.
 */
import { XML_ENTITIES } from "./decodeReferences.ts"

/** Nothing for references other than XML's own and numbers. A file may hold millions, so no pattern looks for them. */
export function decodeKnownReferences(text: string): string | undefined {
  const pieces: string[] = []
  let end = 0
  for (let start = text.indexOf("&"); start !== -1; start = text.indexOf("&", end)) {
    // Without a ";" the search yields -1, the slice ends at 0 and is empty, and the text counts as
    // not decodable.
    const reference = text.slice(start, text.indexOf(";", start) + 1)
    const character = XML_ENTITIES.get(reference.slice(1, -1)) ?? characterOf(reference)
    if (character === undefined) return undefined
    pieces.push(text.slice(end, start), character)
    end = start + reference.length
  }
  return pieces.join("") + text.slice(end)
}

function characterOf(reference: string): string | undefined {
  // Leading zeros don't count towards the digit limit: "&#x0000041;" leaves "41", which is 65, an
  // "A".
  const [, hexadecimal, decimal] = /^&#(?:x0*([\da-fA-F]{1,6})|0*(\d{1,7}));$/.exec(reference) ?? []
  // Without a match this is NaN, which fails every range below.
  const code = hexadecimal === undefined ? Number(decimal) : Number.parseInt(hexadecimal, 16)
  const isCharacter =
    (code >= 0x20 && code < 0xd800) ||
    (code >= 0xe000 && code < 0xfffe) ||
    (code >= 0x10000 && code <= 0x10ffff) ||
    [9, 10, 13].includes(code)
  return isCharacter ? String.fromCodePoint(code) : undefined
}
