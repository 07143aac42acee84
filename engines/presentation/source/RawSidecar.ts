/** An element that no reader has a record for, kept so that writing the deck loses nothing. */
export interface RawXmlNode {
  /** As written, such as "a:outerShdw". */
  readonly name: string
  /** By name as written, without the "@_" of `XmlElement`. */
  readonly attributes?: Readonly<Record<string, string>>
  readonly children?: readonly RawXmlNode[]
  /** Never empty. */
  readonly text?: string
}

export interface RawSidecar {
  readonly id: string
  readonly node: RawXmlNode
  /** The place among the parent's children; an element kept whole has none. */
  readonly orderingSlot?: number
}

/** Gives ids that are unique within the part or fragment it was made for. */
export type SidecarIdFactory = () => string
