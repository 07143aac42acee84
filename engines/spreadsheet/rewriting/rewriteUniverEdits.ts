import { deflateOnPlatform } from "../../metafile/index.ts"
import {
  PackageError,
  RELATIONSHIP_TYPES,
  spliceArchive,
  strictRelationshipType,
  XlsxRefusalError
} from "../../office-files/index.ts"
import { StylesWriter } from "../formats/StylesWriter.ts"
import { isSpreadsheetMlNamespace } from "../package/spreadsheetNamespaces.ts"
import type { XlsxWorkbook } from "../package/XlsxWorkbook.ts"
import { readUniverPatchSnapshot } from "../patching/readUniverPatchSnapshot.ts"
import type { UniverPatchSnapshot } from "../patching/UniverPatchSnapshot.ts"
import { XmlScanner } from "../xml/XmlScanner.ts"
import { applyByteReplacements } from "./applyByteReplacements.ts"
import { compareUniverStates } from "./compareUniverStates.ts"
import { type DynamicArrayMetadata, readDynamicArrayMetadata } from "./DynamicArrayMetadata.ts"
import { PackageTexts } from "./PackageTexts.ts"
import { type BaselineWorksheet, readSourceBaseline } from "./readSourceBaseline.ts"
import { renameTableColumns } from "./renameTableColumns.ts"
import { requestRecalculation } from "./requestRecalculation.ts"
import { scanCellReferences } from "./scanCellReferences.ts"
import { isEmptyIntent, type WorksheetIntent } from "./WorksheetIntent.ts"
import { WorksheetRewriter } from "./WorksheetRewriter.ts"

/**
 * Writes what people changed in the grid into the workbook that it came from. Every part that isn't touched keeps its
 * bytes, and so does all else in those that are.
 */
export async function rewriteUniverEdits(
  workbookBytes: Uint8Array<ArrayBuffer>,
  patchSnapshot: UniverPatchSnapshot
): Promise<Uint8Array<ArrayBuffer>> {
  const { source, touched } = readUniverPatchSnapshot(patchSnapshot)
  const baseline = await readSourceBaseline(
    workbookBytes,
    source.getUnimplementedFunctions(),
    new Set(Object.keys(touched))
  )
  const texts = new PackageTexts(baseline.workbook.package)
  const edits: SheetEdits[] = []
  for (const [name, places] of Object.entries(touched)) {
    const sheet = baseline.worksheets.get(name)
    const final = source.getWorksheet(name)
    if (!sheet || !final) throw new Error(`Patched worksheet was not prepared: ${name}`)
    const compared = compareUniverStates({
      baseline: sheet,
      final,
      touched: places,
      writeOptions: baseline
    })
    const intent = await renameTableColumns(baseline.workbook, sheet.worksheet, compared, texts)
    if (!isEmptyIntent(intent)) edits.push({ sheet, intent })
  }
  if (edits.length === 0) return workbookBytes
  return rewritePreparedPackage(workbookBytes, baseline.workbook, edits, texts)
}

interface SheetEdits {
  readonly sheet: BaselineWorksheet
  readonly intent: WorksheetIntent
}

async function rewritePreparedPackage(
  workbookBytes: Uint8Array,
  workbook: XlsxWorkbook,
  edits: readonly SheetEdits[],
  texts: PackageTexts
): Promise<Uint8Array<ArrayBuffer>> {
  const { package: source, part } = workbook
  const styles = hasFormats(edits) ? await prepareStyles(workbook) : undefined
  const metadata = await readDynamicArrayMetadata(workbook)
  const changed = new Map<string, Uint8Array>()
  for (const { sheet, intent } of edits) {
    const bytes = await sheet.worksheet.part.bytes()
    const rewriter = new WorksheetRewriter({
      sheetName: sheet.worksheet.name,
      bytes,
      intent,
      getDynamicArrayIndex: metadata.cellMetadataIndex,
      formatFor: (formatId, format) => styles!.writer.formatFor(formatId, format)
    })
    const scanner = new XmlScanner(`XLSX XML part ${sheet.worksheet.part.name}`, rewriter)
    for (let at = 0; at < bytes.length; at += CHUNK) {
      scanner.write(bytes.subarray(at, at + CHUNK))
      await source.budget.pause()
    }
    scanner.end()
    const { name } = sheet.worksheet.part
    changed.set(name, await applyByteReplacements(bytes, rewriter.replacements))
  }
  await writeMetadata(workbook, metadata, texts)
  const stylesXml = styles?.writer.patch()
  if (stylesXml !== undefined) await writeStyles(workbook, styles?.path, stylesXml, texts)
  if (edits.some(changesContents)) {
    texts.changed.set(part.name, requestRecalculation(await texts.read(part.name)))
  }
  // It lists the cells with formulas, and a wrong one makes the file a damaged one. Programs make it anew.
  if (edits.some(changesFormulas)) await texts.remove(part.name, RELATIONSHIP_TYPES.calcChain)
  const encoder = new TextEncoder()
  for (const [path, text] of texts.changed) changed.set(path, encoder.encode(text))
  const deflated = await deflateLargeParts(changed)
  try {
    return spliceArchive(workbookBytes, { changed, removed: texts.removed, deflated })
  } catch (cause) {
    if (!(cause instanceof PackageError)) throw cause
    throw new XlsxRefusalError("unsupported_source", cause.message, { cause })
  }
}

const CHUNK = 1 << 20

/** The platform packs in less than half the time, and beside this thread. Small parts aren't worth the way there. */
async function deflateLargeParts(
  parts: ReadonlyMap<string, Uint8Array>
): Promise<ReadonlyMap<string, Uint8Array>> {
  const deflated = new Map<string, Uint8Array>()
  for (const [path, bytes] of parts) {
    const stream = bytes.length > CHUNK ? await deflateOnPlatform(bytes) : null
    if (stream) deflated.set(path, stream.subarray(ZLIB_HEADER, -ZLIB_CHECKSUM))
  }
  return deflated
}

const ZLIB_HEADER = 2
const ZLIB_CHECKSUM = 4

const cellsOf = ({ intent }: SheetEdits) =>
  Array.from(intent.cells).flatMap(([row, cells]) =>
    Array.from(cells, ([column, cell]) => ({ row, column, cell }))
  )

const hasFormats = (edits: readonly SheetEdits[]): boolean =>
  edits.some((edit) => cellsOf(edit).some(({ cell }) => cell.format))

const changesContents = (edit: SheetEdits): boolean =>
  cellsOf(edit).some(({ cell }) => cell.content !== undefined)

const changesFormulas = (edit: SheetEdits): boolean =>
  cellsOf(edit).some(
    ({ row, column, cell }) =>
      cell.content !== undefined &&
      (cell.content?.kind === "formula" || Boolean(edit.sheet.getCell(row, column)?.f))
  )

async function prepareStyles(workbook: XlsxWorkbook) {
  const { package: source, part, namespaceUri } = workbook
  const [styles] = await source.linkedParts(part.name, RELATIONSHIP_TYPES.styles)
  const xml =
    (await styles?.text()) ??
    `<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\n<styleSheet xmlns="${namespaceUri}"></styleSheet>`
  const { formatCount } = await scanCellReferences(workbook)
  return { path: styles?.name, writer: new StylesWriter(xml, formatCount) }
}

const CONTENT_TYPES = "application/vnd.openxmlformats-officedocument.spreadsheetml"

async function writeStyles(
  workbook: XlsxWorkbook,
  path: string | undefined,
  xml: string,
  texts: PackageTexts
): Promise<void> {
  if (path !== undefined) {
    texts.changed.set(path, xml)
    return
  }
  await texts.add(pathBeside(workbook, "styles.xml"), xml, {
    source: workbook.part.name,
    type: relationshipType(workbook, RELATIONSHIP_TYPES.styles),
    contentType: `${CONTENT_TYPES}.styles+xml`
  })
}

async function writeMetadata(
  workbook: XlsxWorkbook,
  { path, written }: DynamicArrayMetadata,
  texts: PackageTexts
): Promise<void> {
  if (!written) return
  const { metadataCells } = await scanCellReferences(workbook)
  const cell = metadataCells.get(written.index)
  if (cell !== undefined) {
    throw new XlsxRefusalError(
      "dangling_metadata",
      `Cannot add dynamic-array cell metadata ${written.index}: ${cell} already references it, and the workbook does not define it.`
    )
  }
  if (path !== undefined) {
    texts.changed.set(path, written.xml)
    return
  }
  await texts.add(pathBeside(workbook, "metadata.xml"), written.xml, {
    source: workbook.part.name,
    type: relationshipType(workbook, RELATIONSHIP_TYPES.sheetMetadata),
    contentType: `${CONTENT_TYPES}.sheetMetadata+xml`
  })
}

const pathBeside = ({ part }: XlsxWorkbook, name: string): string =>
  part.name.slice(0, part.name.lastIndexOf("/") + 1) + name

const relationshipType = ({ namespaceUri }: XlsxWorkbook, type: string): string =>
  isSpreadsheetMlNamespace(namespaceUri) && namespaceUri.includes("purl")
    ? strictRelationshipType(type)
    : type
