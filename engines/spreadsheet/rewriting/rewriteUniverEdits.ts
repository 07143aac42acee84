/*
 * Turns a snapshot of an edited grid into new workbook bytes. Formulas that must follow renamed
 * columns or moved cells are put into the package first, and the whole run starts again on the
 * result. After that, touched sheets are compared with what the file holds, which gives an intent
 * for each, and table heads, notes and formulas in other parts add their changes to one shared
 * `PackageTexts`. Sheets are then rewritten as bytes, styles and metadata after them, and
 * everything is spliced into the archive at once. Without any change the given bytes come back.
 */
import {
  PackageError,
  RELATIONSHIP_TYPES,
  spliceArchive,
  strictRelationshipType,
  XlsxRefusalError
} from "../../office-files/index.ts"
import { cutIntoPieces } from "../base/cutIntoPieces.ts"
import { StylesWriter } from "../formats/StylesWriter.ts"
import { writePartFormulas } from "../formulas/partFormulas.ts"
import { isSpreadsheetMlNamespace } from "../package/spreadsheetNamespaces.ts"
import type { XlsxWorkbook } from "../package/XlsxWorkbook.ts"
import { readUniverPatchSnapshot } from "../patching/readUniverPatchSnapshot.ts"
import type { UniverPatchSnapshot } from "../patching/UniverPatchSnapshot.ts"
import { XmlScanner } from "../xml/XmlScanner.ts"
import { applyByteReplacements } from "./applyByteReplacements.ts"
import { compareUniverStates } from "./compareUniverStates.ts"
import { type DynamicArrayMetadata, readDynamicArrayMetadata } from "./DynamicArrayMetadata.ts"
import { findStretchesToRead } from "./findStretchesToRead.ts"
import { followAnnotationFormulas } from "./followAnnotationFormulas.ts"
import { followRenamedColumns } from "./followRenamedColumns.ts"
import { writeAnnotation } from "./moveAnnotations.ts"
import { moveNotes } from "./moveNotes.ts"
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
  const { workbook } = baseline
  const renamed = await followRenamedColumns(workbook, source.getTableColumns())
  // Annotation formulas are looked at only when no column is left to rename, so each pass does one
  // kind of following.
  const ahead =
    renamed.size > 0 ? renamed : await followAnnotationFormulas(workbook, source.getPartFormulas())
  if (ahead.size > 0) {
    const followed = replaceParts(workbookBytes, new Map(), ahead, new Set())
    // Starts over so that the baseline is read from a file whose formulas have followed already.
    // The recursion ends when neither step finds anything more to change.
    return rewriteUniverEdits(followed, patchSnapshot)
  }
  const texts = new PackageTexts(workbook.package)
  const compared = Object.entries(touched).map(([name, places]): SheetEdits => {
    const sheet = baseline.worksheets.get(name)
    const final = source.getWorksheet(name)
    if (!sheet || !final) throw new Error(`Patched worksheet was not prepared: ${name}`)
    const states = { baseline: sheet, final, touched: places, writeOptions: baseline }
    return { sheet, intent: compareUniverStates(states) }
  })
  // Taken from all sheets before any head is renamed, because a formula on one sheet can name a
  // table's column on another.
  const newFormulas = compared
    .flatMap(cellsOf)
    .flatMap(({ cell: { content } }) => (content?.kind === "formula" ? content.formula : []))
  const edits: SheetEdits[] = []
  for (const { sheet, intent: own } of compared) {
    const heads = { worksheet: sheet.worksheet, intent: own, newFormulas }
    const intent = await renameTableColumns(workbook, heads, texts)
    // Checked after the renaming, which may have replaced contents in the intent.
    if (!isEmptyIntent(intent)) edits.push({ sheet, intent })
  }
  for (const { annotations, worksheet } of baseline.worksheets.values()) {
    const annotated = source.getWorksheet(worksheet.name)!.getAnnotatedRanges()
    // The list holds the ranges of the sheet's annotations first and those of its notes behind
    // them. With one link and two notes, `slice(1)` leaves the notes.
    const notes = annotated.slice(annotations.length)
    await moveNotes(workbook.package, worksheet.part.name, notes, texts)
  }
  const sheetPaths = new Set(workbook.worksheets.map(({ part }) => part.name))
  for (const { partPath, formulas } of source.getPartFormulas()) {
    // Sheet parts had their turn in `followAnnotationFormulas`, and their bytes are rewritten from
    // the intent below.
    if (sheetPaths.has(partPath)) continue
    const xml = await texts.read(partPath)
    const followed = writePartFormulas(xml, formulas)
    // An equal text isn't recorded, since any entry here would keep the next check from returning
    // the bytes as they came.
    if (followed !== xml) texts.changed.set(partPath, followed)
  }
  if (edits.length === 0 && texts.changed.size === 0) return workbookBytes
  return rewritePreparedPackage(workbookBytes, workbook, edits, texts)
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
  // Prepared only if some cell gets a format. `formatFor` below relies on that with `styles!`.
  const styles = hasFormats(edits) ? await prepareStyles(workbook) : undefined
  const metadata = await readDynamicArrayMetadata(workbook)
  const changed = new Map<string, Uint8Array>()
  for (const { sheet, intent } of edits) {
    const { name: sheetName, part: sheetPart } = sheet.worksheet
    const bytes = await sheetPart.bytes()
    const rewriter = new WorksheetRewriter({
      sheetName,
      bytes,
      intent,
      getDynamicArrayIndex: metadata.cellMetadataIndex,
      formatFor: (formatId, format) => styles!.writer.formatFor(formatId, format)
    })
    // The scanner jumps over stretches that no edit needs and takes the rest in pieces, with a
    // pause of the budget after each.
    const scanner = new XmlScanner(`XLSX XML part ${sheetPart.name}`, rewriter)
    for (const { start, end } of findStretchesToRead(bytes.length, intent, sheet.rowPlaces)) {
      scanner.skipTo(start)
      for (const piece of cutIntoPieces(bytes.subarray(start, end))) {
        scanner.write(piece)
        await source.budget.pause()
      }
    }
    scanner.end()
    // Their offsets count in the same source bytes as those of the rewriter, so both lists can be
    // applied in one go.
    const moved = intent.movedAnnotations.map((annotation) => writeAnnotation(bytes, annotation))
    const replacements = rewriter.replacements.concat(moved)
    // Two ordered sources were joined, so the list has to be put in order of position again.
    if (moved.length > 0) replacements.sort((one, other) => one.start - other.start)
    changed.set(sheetPart.name, await applyByteReplacements(bytes, replacements))
  }
  // Comes after the loop, because the rewriters ask for the metadata index while they run.
  await writeMetadata(workbook, metadata, texts)
  const stylesXml = styles?.writer.patch()
  if (stylesXml !== undefined) await writeStyles(workbook, styles?.path, stylesXml, texts)
  if (edits.some(changesContents)) {
    texts.changed.set(part.name, requestRecalculation(await texts.read(part.name)))
  }
  // It lists the cells with formulas, and a wrong one makes the file a damaged one. Programs make it anew.
  if (edits.some(changesFormulas)) await texts.remove(part.name, RELATIONSHIP_TYPES.calcChain)
  return replaceParts(workbookBytes, changed, texts.changed, texts.removed)
}

/**
 * A text replaces bytes given for the same path. Errors of the package become refusals with their
 * cause kept, and other errors pass through unchanged.
 */
function replaceParts(
  workbookBytes: Uint8Array,
  parts: ReadonlyMap<string, Uint8Array>,
  texts: ReadonlyMap<string, string>,
  removed: ReadonlySet<string>
): Uint8Array<ArrayBuffer> {
  const encoder = new TextEncoder()
  const changed = new Map(parts)
  for (const [path, text] of texts) changed.set(path, encoder.encode(text))
  try {
    return spliceArchive(workbookBytes, { changed, removed })
  } catch (cause) {
    if (!(cause instanceof PackageError)) throw cause
    throw new XlsxRefusalError("unsupported_source", cause.message, { cause })
  }
}

const cellsOf = ({ intent }: SheetEdits) =>
  Array.from(intent.cells).flatMap(([row, cells]) =>
    Array.from(cells, ([column, cell]) => ({ row, column, cell }))
  )

const hasFormats = (edits: readonly SheetEdits[]): boolean =>
  edits.some((edit) => cellsOf(edit).some(({ cell }) => cell.format))

/**
 * Null content, a cleared cell, counts as a change. A new format alone doesn't, so it asks for no
 * recalculation.
 */
const changesContents = (edit: SheetEdits): boolean =>
  cellsOf(edit).some(({ cell }) => cell.content !== undefined)

/**
 * True for a new formula, and also where a value or nothing takes the place of an old one.
 */
const changesFormulas = (edit: SheetEdits): boolean =>
  cellsOf(edit).some(
    ({ row, column, cell }) =>
      cell.content !== undefined &&
      (cell.content?.kind === "formula" || Boolean(edit.sheet.getCell(row, column)?.f))
  )

/**
 * Without a styles part it starts from an empty sheet of styles in the workbook's own namespace.
 * The undefined path then tells `writeStyles` to add a part.
 */
async function prepareStyles(workbook: XlsxWorkbook) {
  const { package: source, part, namespaceUri } = workbook
  const [styles] = await source.linkedParts(part.name, RELATIONSHIP_TYPES.styles)
  const xml =
    (await styles?.text()) ??
    `<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\n<styleSheet xmlns="${namespaceUri}"></styleSheet>`
  // Passes on the count of formats that the scan of the cells gives, not just the styles text.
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
  // Nothing was needed beyond what the workbook had.
  if (!written) return
  const { metadataCells } = await scanCellReferences(workbook)
  const cell = metadataCells.get(written.index)
  // Some cell already points at the index that is about to be defined. Adding the entry would give
  // that cell a meaning it didn't have.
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

/**
 * `xl/workbook.xml` gives `xl/styles.xml`. For a name without a slash the cut is empty and the new
 * part stands at the root.
 */
const pathBeside = ({ part }: XlsxWorkbook, name: string): string =>
  part.name.slice(0, part.name.lastIndexOf("/") + 1) + name

/**
 * Strict workbooks have "purl" in their namespace and need the strict form of the relationship
 * type.
 */
const relationshipType = ({ namespaceUri }: XlsxWorkbook, type: string): string =>
  isSpreadsheetMlNamespace(namespaceUri) && namespaceUri.includes("purl")
    ? strictRelationshipType(type)
    : type
