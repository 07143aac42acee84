/*
 * Follows relationships from a slide to the part of its chart, and from there to the workbook
 * embedded for that chart. Whatever can't be followed to a single part inside the package is
 * refused with an error, so callers get a path or nothing at all.
 */
import {
  isRelationshipOfType,
  type PackageGraph,
  partBytesAt,
  type PartPath,
  type Relationship,
  relationshipsOf,
  RELATIONSHIP_TYPES,
  resolveContentType,
  resolveInternalRelationshipTarget
} from "../../../office-files/index.ts"
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import { findShapeNodeBySourceHandle } from "../model/findShape.ts"

/** The part that draws the chart of a handle. */
export function requireChartPartPath(source: PptxSourceModel, handle: SourceHandle): PartPath {
  // The shape comes from the deck as it was read. Its relationship id counts only among the links
  // of the slide part that the handle names, so both are looked up together.
  const chart = findShapeNodeBySourceHandle(source, handle)
  if (!chart) throw new Error("chart handle was not found in PptxSourceModel source")
  if (chart.kind !== "chart") throw new Error("shape handle does not reference a chart")
  const link = requireLinks(source.packageGraph, handle.partPath).find(
    (one) =>
      one.id === chart.chartRelationshipId && isRelationshipOfType(one, RELATIONSHIP_TYPES.chart)
  )
  if (!link) throw new Error("chart relationship was not found")
  const partPath = resolveInternalRelationshipTarget(handle.partPath, link)
  if (partPath === undefined) throw new Error("external chart relationships are not supported")
  return partPath
}

/**
 * Throws for a part without links, so that this case has a message of its own.
 */
function requireLinks(graph: PackageGraph, partPath: PartPath): readonly Relationship[] {
  const links = relationshipsOf(graph.relationships, partPath)
  if (links.length === 0) throw new Error(`relationships for part '${partPath}' were not found`)
  return links
}

/**
 * Macro-enabled workbooks and older binary ones have other content types, and are refused.
 */
const XLSX = "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet"

/** The workbook that a chart has for itself: one that others show, too, is never changed. */
export function requireWorkbookPartPath(
  graph: PackageGraph,
  chartPartPath: PartPath,
  relationshipId: string | undefined
): PartPath {
  // An undefined id matches no link, so a chart that names no workbook ends in an error here.
  const link = requireLinks(graph, chartPartPath).find(
    (one) => one.id === relationshipId && isWorkbookLink(one)
  )
  if (!link) throw new Error("embedded workbook relationship was not found")
  const partPath = resolveInternalRelationshipTarget(chartPartPath, link)
  if (partPath === undefined) throw new Error("external workbook data is not supported")
  // A link can name a part that the package doesn't hold.
  if (!partBytesAt(graph, partPath)) throw new Error("embedded workbook part was not found")
  const { defaults, overrides } = graph.contentTypes
  if (resolveContentType(partPath, defaults, overrides) !== XLSX) {
    throw new Error("embedded workbook content type is not supported")
  }
  // Looks through the links of all other parts. Targets are compared after resolving, because the
  // same workbook is written differently from different folders. Several links from this chart
  // itself don't count as sharing.
  const isShared = graph.relationships.some(
    ({ sourcePartPath, relationships }) =>
      sourcePartPath !== chartPartPath &&
      relationships.some(
        (one) =>
          isWorkbookLink(one) && resolveInternalRelationshipTarget(sourcePartPath, one) === partPath
      )
  )
  if (isShared) throw new Error("embedded workbook is shared by another package part")
  return partPath
}

/**
 * Decides both which link may lead to the workbook and which links of other parts count as sharing
 * it.
 */
const isWorkbookLink = (link: Relationship): boolean =>
  isRelationshipOfType(link, RELATIONSHIP_TYPES.package)
