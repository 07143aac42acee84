/*
 * Adds connectors, and glues the ends of existing ones to shapes or releases them. Both ways first
 * make sure that the shapes to glue to exist in the same part, and then edit it. A new connector
 * is written as XML from the line defaults of the theme, while an existing one has just the
 * elements of its ends replaced. The numbers of a new one are written as they come, so its frame
 * has to be whole already; shapeCommands.ts sees to that.
 */
import {
  drawingName,
  EditableElement,
  escapeAttribute,
  type PartPath,
  replaceChild
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import { flattenSourceShapeTree } from "../reading/shapes/flattenSourceShapeTree.ts"
import type { ConnectionEnd } from "../reading/shapes/ShapeNode.ts"
import { insertDrawing } from "../writing/insertDrawing.ts"
import { presetGeometryXml } from "../writing/writeGeometry.ts"
import { changeDrawing, changePart, nextDrawingShapeId } from "./changeDeck.ts"
import { findDrawingPart } from "./model/findShape.ts"
import type { NewShapeFrame } from "./newShapes.ts"
import { readObjectDefaults } from "./objectDefaults.ts"

/** What the ends of a line are glued to. Null releases an end, and one that isn't named stays. */
export interface ConnectionChange {
  readonly start?: ConnectionEnd | null
  readonly end?: ConnectionEnd | null
}

/**
 * Pairs the field of a change with the local name of the element that stores it.
 */
const ENDS = [
  ["start", "stCxn"],
  ["end", "endCxn"]
] as const
/**
 * The order in which the schema wants the children of cNvCxnSpPr. It goes to replaceChild along
 * with a new end, which must come before extLst.
 */
const IN_CONNECTOR = ["cxnSpLocks", "stCxn", "endCxn", "extLst"] as const

export function setConnectorConnection(
  source: PptxSourceModel,
  handle: SourceHandle,
  change: ConnectionChange
): PptxSourceModel {
  requireGluedShapes(source, handle.partPath, change)
  return changeDrawing(source, handle, (drawing) => {
    const properties = drawing.find("nvCxnSpPr", "cNvCxnSpPr")
    if (!properties) throw new Error(`shape '${handle.nodeId}' is no connector`)
    for (const [end, local] of ENDS) {
      const glued = change[end]
      // Undefined leaves the end alone, while null goes on to replaceChild in place of an element:
      // { start: null } releases the start and keeps the end.
      if (glued === undefined) continue
      const element =
        glued &&
        EditableElement.create(drawingName(properties, local), {
          id: glued.shapeId,
          idx: `${glued.connectionSiteIndex}`
        })
      replaceChild(properties, local, element, IN_CONNECTOR)
    }
  })
}

function requireGluedShapes(
  source: PptxSourceModel,
  partPath: PartPath,
  change: ConnectionChange
): void {
  // The tree is flattened so that shapes within groups count as well. A part that isn't found
  // gives an empty list, so a shape to glue to is then refused.
  const shapes = flattenSourceShapeTree(findDrawingPart(source, partPath)?.shapes ?? [])
  for (const [end] of ENDS) {
    // Undefined for a released end as well as for a missing one, and neither has a shape to look
    // for.
    const id = change[end]?.shapeId
    if (id !== undefined && !shapes.some(({ nodeId }) => nodeId === id)) {
      throw new Error(`there is no shape '${id}' to glue a line to`)
    }
  }
}

/** Runs from the top left corner of its frame to the bottom right one, unless it is flipped. */
export interface NewConnector extends NewShapeFrame, ConnectionChange {
  /** The name of its geometry, such as "straightConnector1". */
  readonly preset: string
  readonly adjustValues?: Readonly<Record<string, number>>
  readonly rotation?: number
  readonly flipHorizontal?: boolean
  readonly flipVertical?: boolean
}

/** What lines begin with where the theme says nothing. */
const USUAL_LINE = `<a:lnDef><a:spPr/><a:bodyPr/><a:lstStyle/><a:style><a:lnRef idx="1"><a:schemeClr val="accent1"/></a:lnRef><a:fillRef idx="0"><a:schemeClr val="accent1"/></a:fillRef><a:effectRef idx="0"><a:schemeClr val="accent1"/></a:effectRef><a:fontRef idx="minor"><a:schemeClr val="tx1"/></a:fontRef></a:style></a:lnDef>`

/** Looks as the deck's theme wants new lines. */
export function addConnector(
  source: PptxSourceModel,
  partPath: PartPath,
  { preset, adjustValues = {}, rotation, flipHorizontal, flipVertical, ...line }: NewConnector
): PptxSourceModel {
  requireGluedShapes(source, partPath, line)
  const definition = readObjectDefaults(source, partPath, "lnDef", USUAL_LINE)
  const id = nextDrawingShapeId(source.packageGraph, partPath)
  // A new line has nothing to release, so null and a missing end alike write no element.
  const glue = ENDS.map(([end, local]) => {
    const glued = line[end]
    if (!glued) return ""
    const { shapeId, connectionSiteIndex } = glued
    return `<a:${local} id="${escapeAttribute(shapeId)}" idx="${connectionSiteIndex}"/>`
  })
  // A rotation of 0 and a flip that is false write no attribute, which means the same in the file.
  const turn = [
    rotation ? ` rot="${rotation}"` : "",
    flipHorizontal ? ' flipH="1"' : "",
    flipVertical ? ' flipV="1"' : ""
  ]
  // Takes the children without the a: elements around them, since they go into p:spPr and p:style.
  // Where one is missing this is undefined: no paint is added, or the whole p:style is left out,
  // as join writes undefined as nothing.
  const [paint, style] = ["spPr", "style"].map((local) =>
    definition.child(local)?.children.join("")
  )
  // The number in the name is one behind the id: id 5 makes "Connector 4".
  const xml = [
    `<p:cxnSp><p:nvCxnSpPr><p:cNvPr id="${id}" name="Connector ${Number(id) - 1}"/>`,
    `<p:cNvCxnSpPr>${glue.join("")}</p:cNvCxnSpPr><p:nvPr/></p:nvCxnSpPr>`,
    `<p:spPr><a:xfrm${turn.join("")}><a:off x="${line.offsetX}" y="${line.offsetY}"/>`,
    `<a:ext cx="${line.width}" cy="${line.height}"/></a:xfrm>${presetGeometryXml({ preset, adjustValues })}${paint ?? ""}</p:spPr>`,
    style && `<p:style>${style}</p:style>`,
    "</p:cxnSp>"
  ]
  return changePart(source, partPath, (root) => insertDrawing(root, xml.join("")))
}
