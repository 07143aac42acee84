/*
 * Collects the charts, pictures, text boxes and notes that lie over the cells of a workbook. The
 * session first gathers the worksheets, and reads their linked parts one after another when it
 * finishes. One search object serves all sheets, so its maps, limits and record of tried parts
 * hold across the workbook. Each drawing part is turned into a list of drawings, whose
 * relationship ids lead to chart or image parts. A refusal while a part is read becomes a warning,
 * and the search goes on with what is left.
 */
import {
  type ColorScheme,
  findInChildren,
  getChild,
  getNamespacedAttr,
  isRelationshipOfType,
  isXlsxRefusal,
  localName,
  RELATIONSHIP_TYPES,
  XlsxRefusalError
} from "../../office-files/index.ts"
import { parseRangeReference } from "../base/cellReference.ts"
import { readColorScheme } from "../colours/readThemeColors.ts"
import type { SheetRange } from "../formulas/cellShifts.ts"
import type { PackageRelationship } from "../package/readPackageRelationships.ts"
import { readXlsxPartTrees } from "../package/readXlsxPartTrees.ts"
import { scanXlsxPart } from "../package/scanXlsxPart.ts"
import type { XlsxBudgetedPart } from "../package/XlsxBudgetedPart.ts"
import type { XlsxModuleDefinition } from "../package/XlsxModuleRunner.ts"
import type { XlsxWorkbook, XlsxWorksheet } from "../package/XlsxWorkbook.ts"
import { readTextBox } from "../text-boxes/readTextBox.ts"
import { anchorInGroup } from "./anchorInGroup.ts"
import { type FoundDrawing, listDrawings, nameOf } from "./listDrawings.ts"
import { readImagePart, readPartTypes } from "./readImagePart.ts"
import { readPictureLook } from "./readPictureLook.ts"
import type {
  ChartBearingDrawing,
  ImageBearingDrawing,
  SpreadsheetChartPart,
  SpreadsheetChartReference,
  SpreadsheetDrawings,
  SpreadsheetDrawingWarning,
  SpreadsheetDrawingWarningReason,
  SpreadsheetDrawingReference,
  SpreadsheetImagePart,
  SpreadsheetImageReference,
  SpreadsheetTextBox
} from "./SpreadsheetDrawings.ts"

/** Finds what lies over the cells. A workbook whose drawings can't be read opens without them. */
export function createDrawingDiscovery(): XlsxModuleDefinition<SpreadsheetDrawings> {
  return {
    failureMode: "best-effort",
    // A search that has read nothing gives the same shape of result, with empty lists and no
    // theme.
    createFallback: () => new DrawingSearch(undefined).found(),
    openSession(workbook) {
      const worksheets: XlsxWorksheet[] = []
      return {
        readWorksheet: (worksheet) => void worksheets.push(worksheet),
        // After all cells: what pictures take of the budget is missing nowhere else.
        async finish() {
          // The theme has to be there before the first sheet is read, since text boxes take it
          // while they are read.
          const search = new DrawingSearch(await readColorScheme(workbook))
          // One sheet at a time, since all of them add to the same lists and counts, and the order
          // of the results is the order of reading.
          for (const worksheet of worksheets) await search.readWorksheet(workbook, worksheet)
          return search.found()
        }
      }
    }
  }
}

/** Drawings of a sheet by their kinds, while one drawing part is read. */
interface References {
  readonly charts: SpreadsheetChartReference[]
  readonly images: SpreadsheetImageReference[]
  /**
   * Without the sheet's name, which readWorksheet adds once the part has been read.
   */
  readonly textBoxes: Omit<SpreadsheetTextBox, "sheetName">[]
}

/** In one drawing part. */
const MAX_TEXT_BOXES = 2000
/** In a workbook, with each line and each change of font as one of them. */
const MAX_TEXT_CHARACTERS = 200_000

/**
 * Gathers the results of all sheets. Call readWorksheet for each sheet and then found, which hands
 * out the lists themselves, not copies.
 */
class DrawingSearch {
  /**
   * Keyed by part path. A map keeps the order of insertion, so the parts come out in the order in
   * which they were first read.
   */
  readonly #chartParts = new Map<string, SpreadsheetChartPart>()
  readonly #imageParts = new Map<string, SpreadsheetImagePart>()
  readonly #chartBearingDrawings: ChartBearingDrawing[] = []
  readonly #imageBearingDrawings: ImageBearingDrawing[] = []
  readonly #textBoxes: SpreadsheetTextBox[] = []
  readonly #warnings: SpreadsheetDrawingWarning[] = []
  readonly #notes: SheetRange[] = []
  /** Parts that were tried: two drawings may show the same. */
  readonly #readParts = new Set<string>()
  readonly #theme: ColorScheme | undefined
  /**
   * Runs on over all sheets and is never set back, so the text limit is one for the workbook.
   */
  #characterCount = 0
  #typeOf: ((path: string) => string) | undefined

  constructor(theme: ColorScheme | undefined) {
    this.#theme = theme
  }

  found(): SpreadsheetDrawings {
    return {
      chartParts: Array.from(this.#chartParts.values()),
      imageParts: Array.from(this.#imageParts.values()),
      chartBearingDrawings: this.#chartBearingDrawings,
      imageBearingDrawings: this.#imageBearingDrawings,
      textBoxes: this.#textBoxes,
      warnings: this.#warnings,
      notes: this.#notes,
      ...(this.#theme && { theme: this.#theme })
    }
  }

  /**
   * Adds what one sheet links to: first its comments, then its drawings. A part that fails leaves
   * the others of the sheet untouched.
   */
  async readWorksheet(workbook: XlsxWorkbook, { name, part }: XlsxWorksheet): Promise<void> {
    const comments = await workbook.package.linkedParts(part.name, RELATIONSHIP_TYPES.comments)
    for (const commentPart of comments) {
      // Given even when the notes can be read. If reading them is refused, a second warning with
      // the same reason follows.
      this.#warn("comments", commentPart.name)
      await this.#attempt("comments", commentPart.name, () => this.#readNotes(name, commentPart))
    }
    const parts = await workbook.package.linkedParts(part.name, RELATIONSHIP_TYPES.drawing)
    for (const drawingPart of parts) {
      // Made outside the attempt, so that drawings found before a refusal in the middle of the
      // part are kept.
      const references: References = { charts: [], images: [], textBoxes: [] }
      await this.#attempt("drawing-unreadable", drawingPart.name, () =>
        this.#readDrawings(workbook, drawingPart, references)
      )
      const attachment = { worksheet: { name } }
      if (references.charts.length > 0) {
        this.#chartBearingDrawings.push({ attachment, references: references.charts })
      }
      if (references.images.length > 0) {
        this.#imageBearingDrawings.push({ attachment, references: references.images })
      }
      for (const textBox of references.textBoxes) {
        this.#textBoxes.push({ ...textBox, sheetName: name })
      }
    }
  }

  async #readNotes(sheetName: string, part: XlsxBudgetedPart): Promise<void> {
    await scanXlsxPart(part, {
      open: (scan) => {
        // False for other elements, and nothing for a reference that can't be parsed. Neither
        // gives a note.
        const range =
          scan.localName === "comment" && parseRangeReference(scan.attribute("ref") ?? "")
        if (range) this.#notes.push({ ...range, sheetName })
      }
    })
  }

  async #readDrawings(
    workbook: XlsxWorkbook,
    part: XlsxBudgetedPart,
    { charts, images, textBoxes }: References
  ): Promise<void> {
    const relationships = await workbook.package.relationshipsOf(part.name)
    const links: DrawingLinks = new Map(relationships.map((link) => [link.id, link]))
    for (const drawing of listDrawings(await readXlsxPartTrees(part))) {
      const link = links.get(linkOf(drawing) ?? "")
      const target = link && workbook.package.target(part.name, link)
      const address = findAddress(links, clickLinkOf(drawing))
      // The zIndex counts up within one part, so it tells its drawings apart: the first one in
      // xl/drawings/d.xml has the id xl/drawings/d.xml#0.
      const common = {
        id: `${part.name}#${drawing.zIndex}`,
        zIndex: drawing.zIndex,
        ...(address !== undefined && { link: address })
      }
      switch (drawing.kind) {
        case "frame": {
          // A frame may hold something other than a chart. Then the link is missing or of another
          // type, and a warning takes its place.
          const chartPartPath = target && isChartLink(link) ? await this.#readChart(target) : null
          if (chartPartPath === null) this.#warn("drawing-unreadable", part.name)
          else {
            // A chart without a place is still listed, only without an anchor, whereas a picture
            // without one gives a warning and no reference.
            const anchor = anchorInGroup(drawing)
            charts.push({ ...common, ...(anchor && { anchor }), chartPartPath })
          }
          break
        }
        case "picture": {
          // Asked before the target is looked at, so a picture from outside gets its own reason
          // and is never read.
          if (link?.targetMode === "External") this.#warn("image-outside", part.name)
          else if (!target || !drawing.anchor) this.#warn("image-unreadable", part.name)
          else {
            await this.#readImage(workbook, target)
            // The anchor stays as it was found, the group's for a picture in a group. Charts and
            // text boxes get theirs from anchorInGroup instead.
            const { anchor } = drawing
            const look = readPictureLook(drawing)
            images.push({ ...common, ...look, anchor, imagePartPath: target.name })
          }
          break
        }
        case "shape":
          // The list is new for each drawing part. With 2000 text boxes in it, the next shape of
          // any sort ends the reading of this part, because the error is thrown outside the
          // attempt for a single shape.
          if (textBoxes.length === MAX_TEXT_BOXES) {
            throw new Error(
              "XLSX package contains too many worksheet text boxes to inspect safely."
            )
          }
          // An attempt for each shape, so that a refused text box costs neither its neighbours nor
          // the rest of the part.
          await this.#attempt("text-box-unreadable", part.name, () => {
            const textBox = this.#readTextBox(drawing, common, links)
            if (textBox) textBoxes.push(textBox)
            else this.#warn("drawing-unreadable", part.name)
          })
      }
      await workbook.package.budget.pause()
    }
  }

  /** Nothing for other shapes, and for a text box at no place. */
  #readTextBox(
    drawing: FoundDrawing,
    common: Omit<SpreadsheetDrawingReference, "anchor">,
    links: DrawingLinks
  ): Omit<SpreadsheetTextBox, "sheetName"> | undefined {
    const anchor = anchorInGroup(drawing)
    const content = readTextBox(drawing, {
      ...(this.#theme && { theme: this.#theme }),
      findLink: (id) => findAddress(links, id),
      takeText: (text) => {
        // The text "Total" counts as 6. A sum of exactly 200,000 still passes. Beyond it, each
        // later text is refused as well, since the count never goes down.
        this.#characterCount += text.length + 1
        if (this.#characterCount <= MAX_TEXT_CHARACTERS) return
        throw new XlsxRefusalError("xml_bytes_exceeded", "XLSX text boxes hold too much text.")
      }
    })
    // The content was read before the place is asked for, so text of a box without an anchor
    // counts towards the limit too.
    return content && anchor && { ...common, ...content, anchor }
  }

  async #readChart(part: XlsxBudgetedPart): Promise<string> {
    await this.#readOnce("chart-unreadable", part, async () => {
      this.#chartParts.set(part.name, { partPath: part.name, xml: await part.text() })
    })
    // The path is returned even if reading was refused. The reference then stands without a chart
    // part, and a warning tells why.
    return part.name
  }

  async #readImage(workbook: XlsxWorkbook, part: XlsxBudgetedPart): Promise<void> {
    await this.#readOnce("image-unreadable", part, async () => {
      // Read with the first picture and kept for the others. If it fails, nothing is kept, and the
      // next image part tries again.
      this.#typeOf ??= await readPartTypes(workbook)
      const image = await readImagePart(part, this.#typeOf(part.name))
      if (image) this.#imageParts.set(part.name, image)
      else this.#warn("image-unreadable", part.name)
    })
  }

  async #readOnce(
    reason: SpreadsheetDrawingWarningReason,
    part: XlsxBudgetedPart,
    read: () => Promise<void>
  ): Promise<void> {
    if (this.#readParts.has(part.name)) return
    // Noted before reading, so a part that fails isn't tried again and doesn't repeat its warning
    // for each drawing that shows it.
    this.#readParts.add(part.name)
    await this.#attempt(reason, part.name, read)
  }

  /** What can't be read is missing alone. */
  async #attempt(
    reason: SpreadsheetDrawingWarningReason,
    partPath: string,
    read: () => Promise<void> | void
  ): Promise<void> {
    try {
      // The await has to stand inside the try: without it, a rejected promise would get past the
      // catch.
      await read()
    } catch (error) {
      // Errors other than refusals go on to the caller and aren't turned into warnings.
      if (!isXlsxRefusal(error)) throw error
      this.#warn(reason, partPath)
    }
  }

  #warn(reason: SpreadsheetDrawingWarningReason, partPath: string): void {
    this.#warnings.push({ reason, partPath })
  }
}

/** By their ids. */
type DrawingLinks = ReadonlyMap<string, PackageRelationship>

/** Nothing for a link within the file. */
function findAddress(links: DrawingLinks, id: string | undefined): string | undefined {
  const link = id === undefined ? undefined : links.get(id)
  return link?.targetMode === "External" ? link.target : undefined
}

/** The id of the link that a click on a drawing opens. */
const clickLinkOf = ({ node }: FoundDrawing): string | undefined =>
  getNamespacedAttr(getChild(nameOf(node), "hlinkClick"), "id")

/**
 * The relationship type of the newer charts, compared as it stands. The older type goes through
 * isRelationshipOfType.
 */
const CHART_EX_LINK = "http://schemas.microsoft.com/office/2014/relationships/chartEx"

const isChartLink = (link: PackageRelationship): boolean =>
  link.type === CHART_EX_LINK || isRelationshipOfType(link, RELATIONSHIP_TYPES.chart)

/** The id of the link to what a drawing shows. */
function linkOf({ kind, node }: FoundDrawing): string | undefined {
  if (kind === "picture") {
    const blip = getChild(getChild(node, "blipFill"), "blip")
    // The embedded picture comes first, and a linked one counts if there is none. A link to the
    // outside then ends as "image-outside".
    return getNamespacedAttr(blip, "embed") ?? getNamespacedAttr(blip, "link")
  }
  const data = getChild(getChild(node, "graphic"), "graphicData")
  // Only the local name counts, so the charts of both the older and the newer namespace are found.
  return findInChildren(data, (name, child) =>
    localName(name) === "chart" ? getNamespacedAttr(child, "id") : undefined
  )
}
