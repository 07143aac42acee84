/*
 * Carries table styles along with copied tables. Copying looks up the style ids that the tables
 * use and writes out those styles from the deck's list; pasting parses what was written and adds
 * the styles that the tables use and the deck lacks. Both sides compare normalized ids. The list
 * itself is a part of the package that may not exist yet, so it is made before anything is
 * inserted.
 */
import {
  addPackagePart,
  changePartXml,
  isStrictPackage,
  type PackageGraph,
  partBytesAt,
  RELATIONSHIP_TYPES
} from "../../../office-files/index.ts"
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import { normalizeStyleId } from "../../reading/tables/styles/parseTableStyle.ts"
import { tableStylesPart } from "../../reading/tables/styles/resolveTableStyle.ts"
import { linkParts } from "../changeDeck.ts"
import { findElementFault } from "./checkElement.ts"
import { linksOf } from "./copiedLinks.ts"
import {
  editableOf,
  parsePortable,
  type PortableElement,
  readPortablePart,
  tryParsePortable,
  withDescendants,
  writePortable
} from "./PortableElement.ts"

/** The deck's own styles that copied tables have. */
export function copyTableStyles(
  source: PptxSourceModel,
  elements: readonly PortableElement[]
): readonly string[] {
  const used = usedStyles(elements)
  if (used.size === 0) return []
  const list = readPortablePart(source.packageGraph, tableStylesPart(source).partPath)
  // A style with a fault is left out instead of failing the copy, and so is one that the deck's
  // list doesn't have.
  return (list?.children ?? [])
    .filter((style) => used.has(styleIdOf(style)))
    .filter((style) => findElementFault(style, { isTolerant: true }) === undefined)
    .map((style) => writePortable(style))
}

const MAX_PASTED_TABLE_STYLES = 200

/** Adds those that pasted tables have and the deck lacks. */
export function pasteTableStyles(
  source: PptxSourceModel,
  graph: PackageGraph,
  elements: readonly PortableElement[],
  written: readonly string[]
): PackageGraph {
  if (written.length > MAX_PASTED_TABLE_STYLES) {
    throw new Error("the clipboard holds too many table styles")
  }
  const used = usedStyles(elements)
  // Every style is parsed and checked before the unused ones are dropped, so a bad one fails the
  // paste even if no table has it. Of two with the same id the later one stays.
  const styles = new Map(
    written
      .map(parseTableStyle)
      .map((style) => [styleIdOf(style), style] as const)
      .filter(([id]) => used.has(id))
  )
  const { partPath } = tableStylesPart(source)
  const known = readPortablePart(graph, partPath)
  if (known && known.name !== "a:tblStyleLst")
    throw new Error("table styles part has no style list")
  // The deck's own definition wins: a pasted table whose style id is known here takes on the look
  // that this deck gives it.
  for (const style of known?.children ?? []) styles.delete(styleIdOf(style))
  // Without styled tables no list is created. With them it is, even when no style is left to add.
  if (used.size === 0) return graph
  return changePartXml(ensureTableStyles(source, graph), partPath, (root) => {
    for (const style of styles.values()) root.insert(editableOf(style, root, graph))
  })
}

function parseTableStyle(written: string): PortableElement {
  const style = tryParsePortable(written)
  if (style?.name !== "a:tblStyle") throw new Error("table style must be one a:tblStyle")
  // A style arrives as mere text, without the relationships that its links would need.
  if (linksOf(style).length > 0) throw new Error("table style must not point at other parts")
  const fault = findElementFault(style)
  if (fault !== undefined) throw new Error(`table style can't be pasted: ${fault}`)
  return style
}

const CONTENT_TYPE = "application/vnd.openxmlformats-officedocument.presentationml.tableStyles+xml"

/** Without a list, even an empty one, some programs don't know the styles that all programs have. */
export function ensureTableStyles(source: PptxSourceModel, graph: PackageGraph): PackageGraph {
  const { partPath } = tableStylesPart(source)
  // A list that is there already stays untouched, so calling this again changes nothing.
  if (partBytesAt(graph, partPath)) return graph
  const list = parsePortable(EMPTY_LIST)
  // Strict packages have namespaces of their own, so the new part has to be written in the kind
  // that the package has.
  const bytes = new TextEncoder().encode(writePortable(list, { isStrict: isStrictPackage(graph) }))
  const added = addPackagePart(graph, { partPath, contentType: CONTENT_TYPE, bytes })
  // The part alone isn't enough: the presentation finds its table styles through this
  // relationship.
  return linkParts(added, source.presentation.partPath, RELATIONSHIP_TYPES.tableStyles, partPath)
    .graph
}

const EMPTY_LIST = `<a:tblStyleLst xmlns:a="http://schemas.openxmlformats.org/drawingml/2006/main" def="{5C22544A-7EE6-4342-B048-85BDC9FD1C3A}"/>`

/**
 * Tables name their style in the text of an element, not in an attribute. The set holds each id
 * once, however many tables share it.
 */
const usedStyles = (elements: readonly PortableElement[]): ReadonlySet<string> =>
  new Set(
    elements
      .flatMap(withDescendants)
      .flatMap(({ name, text }) => (name === "a:tableStyleId" ? normalizeStyleId(text) : []))
  )

const styleIdOf = ({ attributes }: PortableElement): string =>
  normalizeStyleId(attributes.get("styleId") ?? "")
