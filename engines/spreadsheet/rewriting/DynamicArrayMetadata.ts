/*
 * Finds or creates the entry in a workbook's metadata part that marks a cell's formula as a
 * dynamic array. `readDynamicArrayMetadata` loads the part, and the class looks for the entry when
 * its index is first asked for. If there is none, it writes a new part or adds the lacking pieces
 * to the text of the present one. The new text is then available from `written`, so it has to be
 * read after the index was requested.
 */
import {
  applyXmlReplacements,
  RELATIONSHIP_TYPES,
  setXmlTagAttributes,
  type XmlReplacement
} from "../../office-files/index.ts"
import {
  type MetadataNode,
  parseMetadataPart,
  readDynamicArrayCellMetadataIndexes,
  readMetadataStructure
} from "../formulas/metadataPart.ts"
import type { XlsxWorkbook } from "../package/XlsxWorkbook.ts"

const ARRAYS = "http://schemas.microsoft.com/office/spreadsheetml/2017/dynamicarray"
const TYPE_ATTRIBUTES =
  'name="XLDAPR" minSupportedVersion="120000" copy="1" pasteAll="1" pasteValues="1" merge="1" splitFirst="1" rowColShift="1" clearFormats="1" clearComments="1" assign="1" coerce="1" cellMeta="1"'
const EXTENSION = "{bdbb8cdc-fa1e-496e-a857-3c3f30c029c3}"

/** Marks formulas that fill their neighbours: cells name a place in the metadata part. */
export class DynamicArrayMetadata {
  readonly path: string | undefined
  readonly #xml: string | undefined
  readonly #namespaceUri: string
  /**
   * Kept after the first search, so that repeated calls give the same index and add no second
   * block.
   */
  #index: number | undefined
  #written: string | undefined

  constructor(path: string | undefined, xml: string | undefined, namespaceUri: string) {
    this.path = path
    this.#xml = xml
    this.#namespaceUri = namespaceUri
  }

  /** Counted from 1. The part changes only when it doesn't say it yet. */
  readonly cellMetadataIndex = (): number => {
    this.#index ??= this.#findIndex()
    return this.#index
  }

  /** The whole part, where it has to change. */
  get written(): { readonly xml: string; readonly index: number } | undefined {
    // The index is there whenever the text is, since one search sets both.
    return this.#written === undefined ? undefined : { xml: this.#written, index: this.#index! }
  }

  #findIndex(): number {
    if (this.#xml === undefined) {
      this.#written = createDynamicArrayMetadataPart(this.#namespaceUri)
      return 1
    }
    // Several blocks may say the same; the first is enough, and the part stays unchanged.
    const [known] = readDynamicArrayCellMetadataIndexes(this.#xml)
    if (known !== undefined) return known
    const { xml, index } = addDynamicArrayBlock(this.#xml)
    this.#written = xml
    return index
  }
}

export async function readDynamicArrayMetadata({
  package: source,
  part,
  namespaceUri
}: XlsxWorkbook): Promise<DynamicArrayMetadata> {
  // A workbook without the part gives neither a path nor a text, and the class then creates the
  // part from nothing.
  const [metadata] = await source.linkedParts(part.name, RELATIONSHIP_TYPES.sheetMetadata)
  return new DynamicArrayMetadata(metadata?.name, await metadata?.text(), namespaceUri)
}

/**
 * The prefix is that of the part's own elements, empty if it uses the default namespace. The inner
 * element always brings its namespace along, so it doesn't depend on the root.
 */
const futureBlock = (prefix: string): string =>
  `<${prefix}bk><${prefix}extLst><${prefix}ext uri="${EXTENSION}"><xda:dynamicArrayProperties xmlns:xda="${ARRAYS}" fDynamic="1" fCollapsed="0"/></${prefix}ext></${prefix}extLst></${prefix}bk>`

/**
 * The part's single cell block is the first, which is why the index that goes with it is 1.
 */
export function createDynamicArrayMetadataPart(namespaceUri: string): string {
  return `<?xml version="1.0" encoding="UTF-8" standalone="yes"?>
<metadata xmlns="${namespaceUri}" xmlns:xda="${ARRAYS}"><metadataTypes count="1"><metadataType ${TYPE_ATTRIBUTES}/></metadataTypes><futureMetadata name="XLDAPR" count="1">${futureBlock("")}</futureMetadata><cellMetadata count="1"><bk><rc t="1" v="0"/></bk></cellMetadata></metadata>`
}

/** The part says something else already. What it lacks comes behind that. */
function addDynamicArrayBlock(text: string): { readonly xml: string; readonly index: number } {
  const root = parseMetadataPart(text)
  const structure = readMetadataStructure(root)
  const { metadataTypes, types, xldaprTypeIndex, futureMetadata, futureBlocks, cellMetadata } =
    structure
  // For a root named `x:metadata` this is `x:`, and new elements need it to be in the same
  // namespace as the others.
  const prefix = root.name.slice(0, root.name.length - root.localName.length)
  const replacements: XmlReplacement[] = []
  const sections = new Map<string, string>()

  // Types count from 1, so 0 can mean that there is none. With two other types, the new one
  // becomes 3.
  const typeIndex = xldaprTypeIndex || types.length + 1
  if (!xldaprTypeIndex) {
    const type = `<${prefix}metadataType ${TYPE_ATTRIBUTES}/>`
    if (metadataTypes) {
      appendMetadataChildren(text, metadataTypes, type, types.length + 1, replacements)
    } else {
      sections.set(
        "metadataTypes",
        `<${prefix}metadataTypes count="1">${type}</${prefix}metadataTypes>`
      )
    }
  }
  const [knownBlock] = structure.dynamicFutureBlocks
  // Future blocks count from 0. Hence `??` and not `||`: a known block at 0 must not be taken for
  // a missing one.
  const futureIndex = knownBlock ?? futureBlocks.length
  if (knownBlock === undefined) {
    const block = futureBlock(prefix)
    if (futureMetadata) {
      appendMetadataChildren(text, futureMetadata, block, futureBlocks.length + 1, replacements)
    } else {
      const name = `${prefix}futureMetadata`
      sections.set("futureMetadata", `<${name} name="XLDAPR" count="1">${block}</${name}>`)
    }
  }
  // Cell blocks count from 1, and the new one goes last, so the indexes that cells already use
  // keep their meaning. After four blocks it is 5.
  const index = structure.cellBlocks.length + 1
  const cellBlock = `<${prefix}bk><${prefix}rc t="${typeIndex}" v="${futureIndex}"/></${prefix}bk>`
  if (cellMetadata) appendMetadataChildren(text, cellMetadata, cellBlock, index, replacements)
  else {
    const name = `${prefix}cellMetadata`
    sections.set("cellMetadata", `<${name} count="1">${cellBlock}</${name}>`)
  }
  replacements.push(...placeSections(root, sections))
  return { xml: applyXmlReplacements(text, replacements), index }
}

/**
 * The order in which the format wants the sections to stand within the root.
 */
const ORDER = [
  "metadataTypes",
  "metadataStrings",
  "mdxMetadata",
  "futureMetadata",
  "cellMetadata",
  "valueMetadata",
  "extLst"
]

/** Sections that the part lacks, each before the first one that comes later. */
function placeSections(
  root: MetadataNode,
  sections: ReadonlyMap<string, string>
): readonly XmlReplacement[] {
  const places = new Map<number, string>()
  for (const [name, xml] of sections) {
    // An element that isn't in the list has the position -1 and so is never taken for a later one.
    const next = root.children.find(
      ({ localName }) => ORDER.indexOf(localName) > ORDER.indexOf(name)
    )
    const at = next?.start ?? root.closeStart
    // Two sections can belong at the same place. They are joined in the order of the map, which
    // was filled in the order of the format, and give one replacement instead of two that compete.
    places.set(at, (places.get(at) ?? "") + xml)
  }
  return Array.from(places, ([at, xml]) => ({ start: at, end: at, xml }))
}

function appendMetadataChildren(
  text: string,
  element: MetadataNode,
  xml: string,
  count: number,
  replacements: XmlReplacement[]
): void {
  const { start, openEnd, closeStart, end, name, selfClosing } = element
  const tag = setXmlTagAttributes(text.slice(start, openEnd), { count })
  // An element such as `<cellMetadata count="0"/>` has no closing tag to insert before, so it is
  // replaced whole by an opened one.
  if (selfClosing) {
    const opened = `${tag.replace(/\s*\/>$/, "")}>${xml}</${name}>`
    replacements.push({ start, end, xml: opened })
    return
  }
  // The opening tag gets the new count, and the addition goes right before the closing tag. The
  // children between them aren't touched.
  replacements.push({ start, end: openEnd, xml: tag }, { start: closeStart, end: closeStart, xml })
}
