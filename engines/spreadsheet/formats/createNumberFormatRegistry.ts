/*
 * Finds the id under which a styles part knows a number format code, and writes a new record when
 * it has none. The source's records are read once, up front, and a broken one is refused there.
 * Each request then tries the built-in ids, the known codes and last a free id, so asking twice
 * for a new code gives the same id. New records gather in `added`, which grows with later
 * requests, so it is complete only after the last of them.
 */
import {
  escapeXmlAttributeValue,
  readAttribute,
  XlsxRefusalError
} from "../../office-files/index.ts"
import { BUILT_IN_NUMBER_FORMATS } from "../styles/builtInNumberFormats.ts"
import { parseStyleComponent, type StylesNaming } from "./styleComponents.ts"

/** Below it, all programs know what a number stands for. */
const FIRST_CUSTOM_ID = 164

/** Gives formats of numbers their ids, known or new. */
export function createNumberFormatRegistry(
  records: readonly string[],
  usedIds: Iterable<number>,
  { prefix }: StylesNaming
) {
  const codes = new Map<number, string>()
  for (const xml of records) {
    const { root } = parseStyleComponent(xml, "numFmt")
    // A missing id becomes NaN here, which the integer check below refuses.
    const id = Number(readAttribute(xml, root, "numFmtId")?.value)
    const code = readAttribute(xml, root, "formatCode")?.value
    if (code === undefined || !Number.isInteger(id)) {
      throw new XlsxRefusalError("unsupported_source", "Source number format record is invalid.")
    }
    codes.set(id, code)
  }
  const ids = new Map<string, number>()
  // Ids go upwards, so the lowest wins when records share a code: 170 and 165 with one code give
  // 165.
  for (const id of Array.from(codes.keys()).toSorted((one, other) => one - other)) {
    const code = codes.get(id)!
    if (!ids.has(code)) ids.set(code, id)
  }
  // `usedIds` may hold ids that no record has. A new format must not land on those either.
  const used = new Set([...codes.keys(), ...usedIds])
  const added: string[] = []
  let next = FIRST_CUSTOM_ID
  return {
    /** What the file still needs. */
    added,
    id(code: string): number {
      const builtIn = findBuiltIn(code)
      // A source record can give a built-in id another code. That id would then show something
      // else, so the search goes on.
      if (builtIn !== undefined && (codes.get(builtIn) ?? code) === code) return builtIn
      const known = ids.get(code)
      if (known !== undefined) return known
      // With 164 and 165 taken, this gives 166 and leaves `next` at 167.
      while (used.has(next)) next++
      const id = next++
      used.add(id)
      ids.set(code, id)
      added.push(
        `<${prefix}numFmt numFmtId="${id}" formatCode="${escapeXmlAttributeValue(code)}"/>`
      )
      return id
    }
  }
}

/** Those of the Far East look like others here, and are something else there. */
const isEverywhere = (id: number): boolean => id < 27 || (id > 36 && id < 50)

const BUILT_IN_IDS = new Map(
  Array.from(BUILT_IN_NUMBER_FORMATS)
    .filter(([id]) => isEverywhere(id))
    .map(([id, code]) => [code, id])
)
const findBuiltIn = (code: string): number | undefined =>
  /^general$/i.test(code) ? 0 : BUILT_IN_IDS.get(code)
