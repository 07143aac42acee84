/*
 * Picks three names of a face out of the records of its name table. Each record gets a rank by
 * platform and language, a map keeps the best text for each name number, and a name that was not
 * found becomes an empty string.
 */
import type { FontTable } from "./readTables.ts"

const NAME = { family: 1, full: 4, typographicFamily: 16 } as const
const ENGLISH = 0x409

export interface FaceNames {
  readonly family: string
  readonly typoFamily: string
  readonly fullName: string
}

/** The names of a face, in English where it has them. */
export function readNames(view: DataView, table: FontTable | undefined): FaceNames {
  const found = new Map<number, { readonly rank: number; readonly text: string }>()
  const count = table && table.length >= 6 ? view.getUint16(table.offset + 2) : 0
  const strings = table ? table.offset + view.getUint16(table.offset + 4) : 0
  for (let i = 0; i < count; i++) {
    const record = table!.offset + 6 + i * 12
    const platform = view.getUint16(record)
    const language = view.getUint16(record + 4)
    const name = view.getUint16(record + 6)
    const rank = platform === 3 ? (language === ENGLISH ? 3 : 2) : 1
    // English for Windows (3) beats other Windows languages (2), and these beat other platforms
    // (1). Among equals the first record stays.
    if ((found.get(name)?.rank ?? 0) >= rank) continue
    const start = strings + view.getUint16(record + 10)
    const length = view.getUint16(record + 8)
    // Skipped before it is stored, so a text that runs out of the file does not displace a
    // lower-ranked one.
    if (start + length > view.byteLength) continue
    found.set(name, { rank, text: readText(view, start, length, platform === 1 ? 1 : 2) })
  }
  const text = (name: number) => found.get(name)?.text ?? ""
  return {
    family: text(NAME.family),
    typoFamily: text(NAME.typographicFamily),
    fullName: text(NAME.full)
  }
}

function readText(view: DataView, start: number, length: number, width: 1 | 2): string {
  let text = ""
  // With two bytes to a character, an odd last byte is dropped.
  for (let at = start; at + width <= start + length; at += width) {
    text += String.fromCharCode(width === 2 ? view.getUint16(at) : view.getUint8(at))
  }
  return text
}
