import { read } from "xlsx"
import { type Bench, timed } from "#scripts/measure.ts"
import { aLargeWorkbook } from "./fixtures/aLargeWorkbook.ts"
import { scanXlsxPart } from "./package/scanXlsxPart.ts"
import { XlsxPackage } from "./package/XlsxPackage.ts"

const workbook = aLargeWorkbook({ rows: 50_000 })
const twiceAsLarge = aLargeWorkbook({ rows: 100_000 })

/** From the file to its elements, texts and numbers. What readers make of them comes on top. */
async function lookThrough(bytes: Uint8Array): Promise<void> {
  for (const part of new XlsxPackage(bytes).parts) {
    await scanXlsxPart(part, {
      open: (scan) => scan.attribute("r"),
      text: (scan) => (Number.isNaN(scan.decimal()) ? scan.text() : undefined)
    })
  }
}

export default [
  {
    name: "500,000 cells looked through, against xlsx reading them",
    measure: () => timed(() => lookThrough(workbook)),
    limit: { times: 0.25, of: () => timed(() => read(workbook, { dense: true })) }
  },
  {
    name: "Twice as many cells looked through",
    measure: () => timed(() => lookThrough(twiceAsLarge)),
    limit: { times: 2.5, of: () => timed(() => lookThrough(workbook)) }
  }
] satisfies readonly Bench[]
