/*
 * Loads the shared texts of a workbook into a list. The scan passes what lies below each entry to
 * a single reader, which is reset at the start of an entry and asked for its text at the end.
 */
import { RELATIONSHIP_TYPES } from "../../office-files/index.ts"
import { scanXlsxPart } from "../package/scanXlsxPart.ts"
import type { XlsxWorkbook } from "../package/XlsxWorkbook.ts"
import type { CellText } from "./CellText.ts"
import { CellTextReader } from "./CellTextReader.ts"

/** The texts that cells name by their places. */
export type SharedStrings = readonly CellText[]

export async function readSharedStrings({
  package: source,
  part,
  namespaceUri
}: XlsxWorkbook): Promise<SharedStrings> {
  const [stringsPart] = await source.linkedParts(part.name, RELATIONSHIP_TYPES.sharedStrings)
  const strings: CellText[] = []
  // A workbook without such a part has an empty list.
  if (!stringsPart) return strings
  const reader = new CellTextReader()
  await scanXlsxPart(stringsPart, {
    open(scan) {
      if (scan.namespaceUri !== namespaceUri) return
      // Depth 2 is an entry, and anything deeper belongs to it.
      if (scan.depth === 2) reader.start()
      else if (scan.depth > 2) reader.open(scan)
    },
    text: (scan) => reader.text(scan),
    // An entry without text is pushed too, since leaving it out would shift the places after it.
    close(scan) {
      if (scan.namespaceUri !== namespaceUri) return
      if (scan.depth > 2) reader.close(scan.localName)
      else if (scan.depth === 2 && scan.localName === "si") strings.push(reader.finish())
    }
  })
  return strings
}
