/*
 * Turns the XML of a workbook's metadata part into a tree of nodes that know their places in the
 * text, and finds in it which metadata indexes of cells mark dynamic arrays. The scan builds the
 * tree, the structure picks out the sections that matter, and the last step joins them: a cell
 * block's record points to a type and to a future metadata block, and both must be those for
 * dynamic arrays.
 */
import { XlsxRefusalError } from "../../office-files/index.ts"
import { parseXmlBoolean } from "../xml/parseXmlBoolean.ts"
import { scanXmlText } from "../xml/scanXmlText.ts"

/** An element of the metadata part. Its places are those in the part's text. */
export interface MetadataNode {
  /** Those without a namespace. */
  readonly attributes: Readonly<Record<string, string>>
  readonly children: readonly MetadataNode[]
  readonly localName: string
  readonly name: string
  readonly namespaceUri: string
  readonly selfClosing: boolean
  readonly start: number
  /** Just past its start tag. */
  readonly openEnd: number
  /** Of its end tag; without one, just past it. */
  readonly closeStart: number
  readonly end: number
}

/**
 * Writable while the scan runs, since the places of an end tag are known only once it is reached.
 */
type OpenNode = { -readonly [Key in keyof MetadataNode]: MetadataNode[Key] } & {
  readonly children: MetadataNode[]
}

export function parseMetadataPart(text: string): MetadataNode {
  // The scanner counts in bytes but strings are indexed by UTF-16 units, so each place passes
  // through here before it is stored.
  const placeOf = createPlaces(text)
  const open: OpenNode[] = []
  let root: MetadataNode | undefined
  scanXmlText(text, "Metadata part", {
    open(scan) {
      const openEnd = placeOf(scan.end)
      const plain = scan.attributes().filter(({ namespaceUri }) => namespaceUri === "")
      const node: OpenNode = {
        attributes: Object.fromEntries(plain.map(({ localName, value }) => [localName, value])),
        children: [],
        localName: scan.localName,
        name: scan.name,
        namespaceUri: scan.namespaceUri,
        selfClosing: scan.isEmpty,
        start: placeOf(scan.start),
        openEnd,
        closeStart: openEnd,
        end: openEnd
      }
      // The parent is the innermost element still open, so this must come before the node itself
      // is pushed.
      open.at(-1)?.children.push(node)
      root ??= node
      open.push(node)
    },
    close(scan) {
      const node = open.pop()
      if (!node) throw new Error("Metadata part has an unbalanced element.")
      // The node has left the stack by now, as it must, and keeps the end of its start tag as its
      // close and end.
      if (node.selfClosing) return
      node.closeStart = placeOf(scan.start)
      node.end = placeOf(scan.end)
    }
  })
  // A text without any element fails here, too.
  if (root?.localName !== "metadata") {
    throw new XlsxRefusalError("malformed_source", "Metadata part is missing its metadata root.")
  }
  return root
}

/** From places in bytes to places in the text. */
function createPlaces(text: string): (byte: number) => number {
  if (/^[\0-\u007F]*$/.test(text)) return (byte) => byte
  const places = new Map<number, number>()
  let byte = 0
  let place = 0
  for (const character of text) {
    places.set(byte, place)
    const code = character.codePointAt(0)!
    // Lengths in UTF-8, while a place grows by one or two units: in "aé<" the "<" is at byte 3 but
    // at place 2.
    byte += code < 0x80 ? 1 : code < 0x800 ? 2 : code < 0x10000 ? 3 : 4
    place += character.length
  }
  // An element may end where the text does, so the place behind the last character is needed as
  // well.
  places.set(byte, place)
  return (byte) => places.get(byte)!
}

/** What of the part says which cells hold formulas that fill their neighbours. */
export interface MetadataStructure {
  readonly root: MetadataNode
  readonly namespaceUri: string
  readonly metadataTypes: MetadataNode | undefined
  readonly types: readonly MetadataNode[]
  /** Of the type for dynamic arrays, from 1; 0 without it. */
  readonly xldaprTypeIndex: number
  readonly futureMetadata: MetadataNode | undefined
  readonly futureBlocks: readonly MetadataNode[]
  /** The places, from 0, of those that mark a dynamic array. */
  readonly dynamicFutureBlocks: ReadonlySet<number>
  readonly cellMetadata: MetadataNode | undefined
  readonly cellBlocks: readonly MetadataNode[]
}

const DYNAMIC_ARRAYS = "XLDAPR"

export function readMetadataStructure(root: MetadataNode): MetadataStructure {
  const { namespaceUri } = root
  // A missing section gives an empty list, so that a part without it reads as one with no blocks.
  const childrenOf = (node: MetadataNode | undefined, localName: string): readonly MetadataNode[] =>
    (node?.children ?? []).filter(
      (child) => child.localName === localName && child.namespaceUri === namespaceUri
    )
  const isForArrays = ({ attributes }: MetadataNode): boolean =>
    attributes["name"] === DYNAMIC_ARRAYS
  const [metadataTypes] = childrenOf(root, "metadataTypes")
  const types = childrenOf(metadataTypes, "metadataType")
  const futureMetadata = childrenOf(root, "futureMetadata").find(isForArrays)
  const futureBlocks = childrenOf(futureMetadata, "bk")
  const [cellMetadata] = childrenOf(root, "cellMetadata")
  return {
    root,
    namespaceUri,
    metadataTypes,
    types,
    xldaprTypeIndex: types.findIndex(isForArrays) + 1,
    futureMetadata,
    futureBlocks,
    dynamicFutureBlocks: new Set(
      futureBlocks.flatMap((block, index) => (marksDynamicArray(block) ? [index] : []))
    ),
    cellMetadata,
    cellBlocks: childrenOf(cellMetadata, "bk")
  }
}

/**
 * The mark may lie at any depth below the block, and its namespace is not compared.
 */
const marksDynamicArray = ({ localName, attributes, children }: MetadataNode): boolean =>
  (localName === "dynamicArrayProperties" && parseXmlBoolean(attributes["fDynamic"]) === true) ||
  children.some(marksDynamicArray)

/** What cells with a dynamic array name as their `cm`, from 1. */
export function readDynamicArrayCellMetadataIndexes(text: string): ReadonlySet<number> {
  const { cellBlocks, dynamicFutureBlocks, xldaprTypeIndex, namespaceUri } = readMetadataStructure(
    parseMetadataPart(text)
  )
  const indexes = new Set<number>()
  for (const [index, { children }] of cellBlocks.entries()) {
    const records = children.filter(
      (child) => child.localName === "rc" && child.namespaceUri === namespaceUri
    )
    // Here t counts types from 1 and v counts blocks from 0. If the type is the second, and block
    // 0 is dynamic, then t="2" v="0" in the first cell block adds 1. A missing attribute becomes
    // NaN and matches nothing.
    const { t, v } = records[0]?.attributes ?? {}
    // Without the first check, t="0" would match a part that lacks the type.
    const isForArrays = xldaprTypeIndex > 0 && Number(t) === xldaprTypeIndex
    if (records.length === 1 && isForArrays && dynamicFutureBlocks.has(Number(v))) {
      indexes.add(index + 1)
    }
  }
  return indexes
}
