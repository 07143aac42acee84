import { decodeXml, partBytesAt, type PartPath, XmlError } from "../../../../office-files/index.ts"
import type { PptxSourceModel } from "../../deck/PptxSourceModel.ts"
import { findRelatedPart } from "../../inherited/relationships/resolveComputedRelationships.ts"
import { TABLE_GRID_STYLE_ID } from "./baseTableStyles.ts"
import { builtInTableStyle, DEFAULT_TABLE_STYLES_PART } from "./builtInTableStyle.ts"
import { normalizeStyleId, parseTableStyleList } from "./parseTableStyle.ts"
import type { TableStyle } from "./TableStyle.ts"

/** The deck's own style wins. One that nobody knows is a plain grid; a table without any has none. */
export function resolveTableStyle(
  source: PptxSourceModel,
  styleId: string | undefined
): TableStyle | undefined {
  if (styleId === undefined) return undefined
  const id = normalizeStyleId(styleId)
  return (
    deckTableStyles(source).get(id) ??
    builtInTableStyle(id) ??
    builtInTableStyle(TABLE_GRID_STYLE_ID)
  )
}

type DeckTableStyles = ReadonlyMap<string, TableStyle>

const NO_STYLES: DeckTableStyles = new Map()
/** By the part's bytes, which an edit elsewhere in the deck keeps. */
const remembered = new WeakMap<Uint8Array, DeckTableStyles>()

function deckTableStyles(source: PptxSourceModel): DeckTableStyles {
  const { partPath, bytes } = tableStylesPart(source)
  if (!bytes) return NO_STYLES
  let styles = remembered.get(bytes)
  if (!styles) remembered.set(bytes, (styles = readTableStyles(bytes, partPath)))
  return styles
}

/** Where a deck has its own styles, and says which one new tables get. */
export function tableStylesPart(source: PptxSourceModel): {
  readonly partPath: PartPath
  readonly bytes: Uint8Array | undefined
} {
  const partPath =
    findRelatedPart(source, source.presentation.partPath, "tableStyles") ??
    DEFAULT_TABLE_STYLES_PART
  return { partPath, bytes: partBytesAt(source.packageGraph, partPath) }
}

function readTableStyles(bytes: Uint8Array, partPath: PartPath): DeckTableStyles {
  try {
    return parseTableStyleList(decodeXml(bytes), partPath)
  } catch (error) {
    if (error instanceof XmlError) return NO_STYLES
    throw error
  }
}
