/**
 * What the scanner has come to. One object serves a whole part, so take from it what is needed before the handler
 * returns.
 */
export interface XmlScan {
  /** Of the element that opens or closes, or that the text stands in. */
  readonly localName: string
  /** The empty text for no namespace. */
  readonly namespaceUri: string
  /** As written, with its prefix. */
  readonly name: string
  /** 1 for the root. */
  readonly depth: number
  /** Where the tag or the text begins in the part, in bytes. */
  readonly start: number
  /** Just past it. */
  readonly end: number
  /** Whether one tag opens and closes the element. `close` is called all the same. */
  readonly isEmpty: boolean
  readonly isCdata: boolean

  /** An attribute of the tag that opens. Without a namespace it is one without a prefix. */
  attribute(localName: string, namespaceUri?: string): string | undefined
  /** The same for one that holds nothing but digits; NaN when it holds something else. */
  wholeAttribute(localName: string): number | undefined
  /** The same for one that holds the place of a cell, such as B7: it gives `CELL_ROW` * row + column, from 0. */
  cellAttribute(localName: string): number | undefined
  /** All attributes of the tag that opens, as written. */
  attributes(): readonly XmlScanAttribute[]

  /** An element's text comes in one piece, unless a comment, a CDATA section or a child stands in it. */
  text(): string
  /**
   * A plain decimal number such as -12.5 that its element ends with, in a fifth of the time that its text takes; else
   * NaN, and the text must be judged.
   */
  decimal(): number
}

export interface XmlScanAttribute {
  readonly name: string
  readonly localName: string
  readonly namespaceUri: string
  readonly value: string
}

export interface XmlScanHandler {
  open?(scan: XmlScan): void
  text?(scan: XmlScan): void
  close?(scan: XmlScan): void
}
