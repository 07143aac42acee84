import type { PartPath } from "../../../office-files/index.ts"
import type { SourceHandle } from "../origin/SourceHandle.ts"
import type { TextParagraph } from "./TextBody.ts"

/** Names one paragraph, or one run of it. */
export interface TextHandleAddress {
  readonly owner: TextOwner
  readonly paragraphIndex: number
  readonly runIndex?: number
}

export type TextOwner =
  | { readonly kind: "shape"; readonly nodeId: string }
  /** A drawing without an id, by its place on the slide. */
  | { readonly kind: "shapeSlot"; readonly orderingSlot: number }
  | {
      readonly kind: "table"
      readonly nodeId: string
      readonly rowIndex: number
      readonly cellIndex: number
    }

export interface TableCellPlace {
  readonly rowIndex: number
  readonly cellIndex: number
}

/**
 * An editor takes the id apart again, and renumbers all ids that begin alike. The end is put together first: a
 * short text is one piece in memory, a longer one keeps all pieces it was made of, and a deck has thousands.
 */
export function textHandleNodeId({ owner, paragraphIndex, runIndex }: TextHandleAddress): string {
  return ownerId(owner) + placeId(paragraphIndex, runIndex)
}

function placeId(paragraphIndex: number, runIndex: number | undefined): string {
  const paragraph = paragraphPlace(paragraphIndex)
  return runIndex === undefined ? paragraph : paragraph + runPlace(runIndex)
}

const paragraphPlace = numbered(":p:")
const runPlace = numbered(":r:")

/** Nearly all texts have but a few paragraphs of a few runs, whose numbers are written once. */
function numbered(prefix: string): (index: number) => string {
  const first = Array.from({ length: 50 }, (_, index) => `${prefix}${index}`)
  return (index) => first[index] ?? `${prefix}${index}`
}

function ownerId(owner: TextOwner): string {
  if (owner.kind === "shape") return shapeId(owner.nodeId)
  return owner.kind === "shapeSlot" ? slotId(owner.orderingSlot) : cellId(owner.nodeId, owner)
}

const shapeId = (nodeId: string): string => `text:shape:${nodeId}`
const slotId = (orderingSlot: number): string => `text:slot:${orderingSlot}`

function cellId(tableNodeId: string, { rowIndex, cellIndex }: TableCellPlace): string {
  const cell = `:${rowIndex}:${cellIndex}`
  return `text:table:${tableNodeId}` + cell
}

const NODE_ID =
  /^text:(?:shape:(?<shape>.+)|slot:(?<slot>\d+)|table:(?<table>.+):(?<row>\d+):(?<cell>\d+)):p:(?<paragraph>\d+)(?::r:(?<run>\d+))?$/

/** What an id names; undefined for any other one. */
export function parseTextHandleNodeId(nodeId: string | undefined): TextHandleAddress | undefined {
  const found = NODE_ID.exec(nodeId ?? "")?.groups
  if (!found) return undefined
  const { shape, slot, table, row, cell, paragraph, run } = found
  const owner: TextOwner =
    shape !== undefined
      ? { kind: "shape", nodeId: shape }
      : slot !== undefined
        ? { kind: "shapeSlot", orderingSlot: Number(slot) }
        : { kind: "table", nodeId: table!, rowIndex: Number(row), cellIndex: Number(cell) }
  return {
    owner,
    paragraphIndex: Number(paragraph),
    ...(run !== undefined && { runIndex: Number(run) })
  }
}

/** None for a text that nobody could find again: a cell of a table without an id. */
export function textNodeId(
  kind: "paragraph" | "run",
  ownerNodeId: string | undefined,
  ownerOrderingSlot: number,
  paragraphIndex: number,
  runIndex: number,
  tableCell: TableCellPlace | undefined
): string | undefined {
  const place = placeId(paragraphIndex, kind === "run" ? runIndex : undefined)
  if (ownerNodeId === undefined) return tableCell ? undefined : slotId(ownerOrderingSlot) + place
  return (tableCell ? cellId(ownerNodeId, tableCell) : shapeId(ownerNodeId)) + place
}

export function textHandle(
  partPath: PartPath,
  nodeId: string | undefined,
  orderingSlot: number
): SourceHandle | undefined {
  return nodeId === undefined ? undefined : { partPath, nodeId, orderingSlot }
}

export const withoutTextHandles = (paragraphs: readonly TextParagraph[]): TextParagraph[] =>
  paragraphs.map((paragraph) => ({
    ...withoutHandle(paragraph),
    runs: paragraph.runs.map((run) => withoutHandle(run))
  }))

export function withoutHandle<Item extends { readonly handle?: SourceHandle }>(
  item: Item
): Omit<Item, "handle"> {
  const { handle: _handle, ...others } = item
  return others
}
