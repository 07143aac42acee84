import type { RawXmlNode } from "../../../office-files/index.ts"

/** An element that no reader has a record for, kept so that writing the deck loses nothing. */
export interface RawSidecar {
  readonly id: string
  readonly node: RawXmlNode
  /** The place among the parent's children; an element kept whole has none. */
  readonly orderingSlot?: number
}

/** Gives ids that are unique within the part or fragment it was made for. */
export type SidecarIdFactory = () => string
