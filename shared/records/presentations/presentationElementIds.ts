/** What tells an element from the others of its part. */
export interface ElementIdentity {
  readonly partPath: string
  readonly nodeId?: string
  readonly relationshipId?: string
  readonly orderingSlot?: number
}

/** The same in every session that has the file. A slide's own id is the path of its part. */
export function presentationBuilderElementId(slideId: string, element: ElementIdentity): string {
  const { partPath, nodeId, relationshipId, orderingSlot } = element
  const identity =
    nodeId === undefined
      ? [partPath, null, relationshipId ?? null, orderingSlot ?? null]
      : [partPath, nodeId]
  const bytes = new TextEncoder().encode(JSON.stringify(identity))
  const base64 = btoa(String.fromCodePoint(...bytes))
  const text = base64.replaceAll("+", "-").replaceAll("/", "_").replace(/=+$/, "")
  return `${slideId}/element:${text}`
}

/** A cell's id, and a paragraph's or run's, begins with that of what holds it. */
export const presentationCellId = (elementId: string, row: number, column: number): string =>
  `${elementId}/cell:${row}:${column}`
/** The shape that has the text, which for a cell is its table, and the place of the cell, such as "0:2". */
export function splitPresentationCellId(elementId: string): {
  readonly shapeId: string
  readonly cell: string | undefined
} {
  const [shapeId, cell] = elementId.split("/cell:")
  return { shapeId: shapeId!, cell }
}
export const presentationParagraphId = (ownerId: string, paragraph: number): string =>
  `${ownerId}:${paragraph}`
