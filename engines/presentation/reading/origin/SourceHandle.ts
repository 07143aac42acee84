import type { PartPath } from "../../../office-files/index.ts"

/** The address of a part, of a node in its shape tree, or of a paragraph or run. */
export interface SourceHandle {
  readonly partPath: PartPath
  /** The id of a shape, or of a text as `textHandleNodeId` writes it. */
  readonly nodeId?: string
  /** The place among the siblings, for nodes without an id too. */
  readonly orderingSlot?: number
  readonly relationshipId?: string
}
