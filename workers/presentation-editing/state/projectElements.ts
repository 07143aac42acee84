import {
  type ComputedElement,
  isFromAlternateContent,
  placeGroupChild,
  type ShapeNode,
  type SourceTransform
} from "#engines/presentation/index.ts"
import type { SlideBounds } from "#shared/records/presentations/choices.ts"
import { presentationCellId } from "#shared/records/presentations/presentationElementIds.ts"
import type {
  ElementKind,
  ElementState,
  TableState
} from "#shared/records/presentations/PresentationState.ts"
import { cornerRadiusOf } from "../cornerRadius.ts"
import { elementIdOf } from "../targets.ts"
import { presentationAngleToDegrees, presentationEmuToPixels } from "../units.ts"
import { projectStyle } from "./projectStyle.ts"
import { projectText, projectTextFrame } from "./projectText.ts"

/** The slide's own elements in drawing order, each group before what is in it. */
export const projectElements = (
  slideId: string,
  elements: readonly ComputedElement[]
): readonly ElementState[] =>
  elements
    .filter(({ sourceLayer }) => sourceLayer === "slide")
    .flatMap((element) => projectElement(slideId, element, transformOf(element), null))

const transformOf = (element: ComputedElement): SourceTransform | undefined =>
  "transform" in element ? element.transform : undefined

function projectElement(
  slideId: string,
  element: ComputedElement,
  transform: SourceTransform | undefined,
  group: { readonly elementId: string; readonly isInFile: boolean } | null
): readonly ElementState[] {
  const node: ShapeNode = element.sourceNode
  const isInFile =
    node.handle?.nodeId !== undefined && !isFromAlternateContent(node) && (group?.isInFile ?? true)
  const elementId = elementIdOf(slideId, node)
  const table =
    element.kind === "table" ? { table: projectTable(elementId, element, transform) } : {}
  const cornerRadius = element.kind === "shape" ? cornerRadiusOf(element) : undefined
  const isStyled = element.kind === "shape" || element.kind === "connector"
  const state: ElementState = {
    elementId,
    nodeId: node.nodeId ?? null,
    kind: KINDS[element.kind],
    groupId: group?.elementId ?? null,
    bounds: transform ? boundsOf(transform) : null,
    rotation: presentationAngleToDegrees(transform?.rotation ?? 0),
    canTransform: isInFile && transform !== undefined,
    textParagraphs: projectText(elementId, element.kind === "shape" ? element.textBody : undefined),
    ...(element.kind === "shape" &&
      element.textBody && { textFrame: projectTextFrame(element.textBody) }),
    ...(isStyled && { shapeStyle: projectStyle(element) }),
    ...(cornerRadius !== undefined && { cornerRadius }),
    ...table
  }
  if (element.kind !== "group") return [state]
  const { sourceNode, children } = element
  return [
    state,
    ...children.flatMap((child) => {
      const place = placeGroupChild(child.sourceNode, sourceNode, transform)
      return projectElement(slideId, child, place, { elementId, isInFile })
    })
  ]
}

const KINDS: Readonly<Record<ComputedElement["kind"], ElementKind>> = {
  shape: "shape",
  image: "image",
  connector: "connector",
  group: "group",
  table: "table",
  chart: "chart",
  smartArt: "smartArt",
  raw: "other"
}

const boundsOf = ({ offsetX, offsetY, width, height }: SourceTransform): SlideBounds => ({
  x: presentationEmuToPixels(offsetX),
  y: presentationEmuToPixels(offsetY),
  width: presentationEmuToPixels(width),
  height: presentationEmuToPixels(height)
})

function projectTable(
  tableId: string,
  { table }: Extract<ComputedElement, { readonly kind: "table" }>,
  transform: SourceTransform | undefined
): TableState {
  const columns = table.columns.map(({ width }) => presentationEmuToPixels(width))
  const rows = table.rows.map(({ height }) => presentationEmuToPixels(height))
  const corner = transform ? boundsOf(transform) : { x: 0, y: 0 }
  const cells = table.rows.flatMap((row, rowIndex) =>
    row.cells.flatMap((cell, columnIndex) => {
      // Covered by a neighbour.
      if (cell.hMerge || cell.vMerge) return []
      const column = { from: columnIndex, to: columnIndex + (cell.gridSpan ?? 1) }
      const lines = { from: rowIndex, to: rowIndex + (cell.rowSpan ?? 1) }
      const elementId = presentationCellId(tableId, rowIndex, columnIndex)
      return {
        elementId,
        nodeId: null,
        kind: "tableCell" as const,
        groupId: tableId,
        bounds: {
          x: corner.x + sum(columns.slice(0, column.from)),
          y: corner.y + sum(rows.slice(0, lines.from)),
          width: sum(columns.slice(column.from, column.to)),
          height: sum(rows.slice(lines.from, lines.to))
        },
        rotation: 0,
        canTransform: false,
        textParagraphs: projectText(elementId, cell.textBody),
        tableRegion: { column, row: lines }
      }
    })
  )
  return { columns, rows, cells }
}

const sum = (sizes: readonly number[]): number => sizes.reduce((total, size) => total + size, 0)
