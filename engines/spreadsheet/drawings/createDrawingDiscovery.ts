import {
  type ColorScheme,
  findInChildren,
  getChild,
  getNamespacedAttr,
  isRelationshipOfType,
  isXlsxRefusal,
  localName,
  RELATIONSHIP_TYPES
} from "../../office-files/index.ts"
import { readColorScheme } from "../colours/readThemeColors.ts"
import type { XlsxModuleDefinition } from "../package/XlsxModuleRunner.ts"
import type { PackageRelationship } from "../package/readPackageRelationships.ts"
import { readXlsxPartTrees } from "../package/readXlsxPartTrees.ts"
import type { XlsxBudgetedPart } from "../package/XlsxBudgetedPart.ts"
import type { XlsxWorkbook, XlsxWorksheet } from "../package/XlsxWorkbook.ts"
import { anchorInGroup } from "./anchorInGroup.ts"
import { type FoundDrawing, listDrawings } from "./listDrawings.ts"
import { readImagePart } from "./readImagePart.ts"
import { readPictureLook } from "./readPictureLook.ts"
import type {
  ChartBearingDrawing,
  ImageBearingDrawing,
  SpreadsheetChartPart,
  SpreadsheetChartReference,
  SpreadsheetDrawings,
  SpreadsheetDrawingWarning,
  SpreadsheetDrawingWarningReason,
  SpreadsheetImagePart,
  SpreadsheetImageReference
} from "./SpreadsheetDrawings.ts"

/** Finds what lies over the cells. A workbook whose drawings can't be read opens without them. */
export function createDrawingDiscovery(): XlsxModuleDefinition<SpreadsheetDrawings> {
  return {
    failureMode: "best-effort",
    createFallback: () => new DrawingSearch().found(undefined),
    openSession(workbook) {
      const worksheets: XlsxWorksheet[] = []
      return {
        readWorksheet: (worksheet) => void worksheets.push(worksheet),
        // After all cells: what pictures take of the budget is missing nowhere else.
        async finish() {
          const search = new DrawingSearch()
          for (const worksheet of worksheets) await search.readWorksheet(workbook, worksheet)
          return search.found(await readColorScheme(workbook))
        }
      }
    }
  }
}

/** Drawings of a sheet by their kinds, while one drawing part is read. */
interface References {
  readonly charts: SpreadsheetChartReference[]
  readonly images: SpreadsheetImageReference[]
}

class DrawingSearch {
  readonly #chartParts = new Map<string, SpreadsheetChartPart>()
  readonly #imageParts = new Map<string, SpreadsheetImagePart>()
  readonly #chartBearingDrawings: ChartBearingDrawing[] = []
  readonly #imageBearingDrawings: ImageBearingDrawing[] = []
  readonly #warnings: SpreadsheetDrawingWarning[] = []
  /** Parts that were tried: two drawings may show the same. */
  readonly #readParts = new Set<string>()

  found(theme: ColorScheme | undefined): SpreadsheetDrawings {
    return {
      chartParts: Array.from(this.#chartParts.values()),
      imageParts: Array.from(this.#imageParts.values()),
      chartBearingDrawings: this.#chartBearingDrawings,
      imageBearingDrawings: this.#imageBearingDrawings,
      warnings: this.#warnings,
      ...(theme && { theme })
    }
  }

  async readWorksheet(workbook: XlsxWorkbook, { name, part }: XlsxWorksheet): Promise<void> {
    const parts = await workbook.package.linkedParts(part.name, RELATIONSHIP_TYPES.drawing)
    for (const drawingPart of parts) {
      const references: References = { charts: [], images: [] }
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
    }
  }

  async #readDrawings(
    workbook: XlsxWorkbook,
    part: XlsxBudgetedPart,
    { charts, images }: References
  ): Promise<void> {
    const links = await workbook.package.relationshipsOf(part.name)
    for (const drawing of listDrawings(await readXlsxPartTrees(part))) {
      const link = links.find(({ id }) => id === linkOf(drawing))
      const target = link && workbook.package.target(part.name, link)
      const common = { id: `${part.name}#${drawing.zIndex}`, zIndex: drawing.zIndex }
      switch (drawing.kind) {
        case "frame": {
          const chartPartPath = target && isChartLink(link) ? await this.#readChart(target) : null
          if (chartPartPath === null) this.#warn("drawing-unreadable", part.name)
          else {
            const anchor = anchorInGroup(drawing)
            charts.push({ ...common, ...(anchor && { anchor }), chartPartPath })
          }
          break
        }
        case "picture": {
          if (link?.targetMode === "External") this.#warn("image-outside", part.name)
          else if (!target || !drawing.anchor) this.#warn("image-unreadable", part.name)
          else {
            await this.#readImage(workbook, target)
            const { anchor } = drawing
            const look = readPictureLook(drawing)
            images.push({ ...common, ...look, anchor, imagePartPath: target.name })
          }
          break
        }
        // Text boxes join here: `drawing` has their place, and `node` and `ordered` what stands in them.
        case "shape":
          this.#warn("text-box-unreadable", part.name)
      }
      await workbook.package.budget.pause()
    }
  }

  async #readChart(part: XlsxBudgetedPart): Promise<string> {
    await this.#readOnce("chart-unreadable", part, async () => {
      this.#chartParts.set(part.name, { partPath: part.name, xml: await part.text() })
    })
    return part.name
  }

  async #readImage(workbook: XlsxWorkbook, part: XlsxBudgetedPart): Promise<void> {
    await this.#readOnce("image-unreadable", part, async () => {
      const image = await readImagePart(workbook, part)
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
    this.#readParts.add(part.name)
    await this.#attempt(reason, part.name, read)
  }

  /** What can't be read is missing alone. */
  async #attempt(
    reason: SpreadsheetDrawingWarningReason,
    partPath: string,
    read: () => Promise<void>
  ): Promise<void> {
    try {
      await read()
    } catch (error) {
      if (!isXlsxRefusal(error)) throw error
      this.#warn(reason, partPath)
    }
  }

  #warn(reason: SpreadsheetDrawingWarningReason, partPath: string): void {
    this.#warnings.push({ reason, partPath })
  }
}

const CHART_EX_LINK = "http://schemas.microsoft.com/office/2014/relationships/chartEx"

const isChartLink = (link: PackageRelationship): boolean =>
  link.type === CHART_EX_LINK || isRelationshipOfType(link, RELATIONSHIP_TYPES.chart)

/** The id of the link to what a drawing shows. */
function linkOf({ kind, node }: FoundDrawing): string | undefined {
  if (kind === "picture") {
    const blip = getChild(getChild(node, "blipFill"), "blip")
    return getNamespacedAttr(blip, "embed") ?? getNamespacedAttr(blip, "link")
  }
  const data = getChild(getChild(node, "graphic"), "graphicData")
  return findInChildren(data, (name, child) =>
    localName(name) === "chart" ? getNamespacedAttr(child, "id") : undefined
  )
}
