/*
 * Reads shapes, pictures, connectors and groups into source nodes. The first three share one
 * reader for identity, transform, geometry, outline, effects and style, and add their own parts to
 * its result; groups read their properties themselves and go back to the tree reader for their
 * children. What isn't modelled is kept as sidecars, whose ids come from the one `nextId` handed
 * down with the place. The tree reader imports this module in turn, so nothing here may call it
 * while the modules are still loading.
 */
import {
  getAttr,
  getChild,
  getChildArray,
  getNamespacedAttr,
  hasChild,
  isTrue,
  type MaybeUndefined,
  numericAttr,
  orderedChildChildren,
  type OrderedXml,
  type PartPath,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import type { SidecarIdFactory } from "../origin/RawSidecar.ts"
import { collectUnknownSidecars, listed, sidecarOf } from "../origin/rawSidecars.ts"
import { parseBlipEffects } from "../paint/parseBlipEffects.ts"
import { parseEffectList } from "../paint/parseEffectList.ts"
import {
  parseCrop,
  parseFill,
  parseImageFillTile,
  parseSvgBlipRelationshipId
} from "../paint/parseFill.ts"
import { parseLine } from "../paint/parseLine.ts"
import { parseStretch } from "../paint/parseStretch.ts"
import { parseBox, parseTransform } from "../paint/parseTransform.ts"
import { parseTextBody } from "../text/parseTextBody.ts"
import {
  collectBlipEffectSidecars,
  collectEffectSidecars,
  collectPropertySidecars
} from "./drawingSidecars.ts"
import { groupNonVisualPropertiesAreMinimal } from "./groupNonVisualProperties.ts"
import { parseGeometry } from "./parseGeometry.ts"
import { parsePlaceholderChild } from "./parsePlaceholder.ts"
import { parseShapeStyle } from "./parseShapeStyle.ts"
import { parseContainerNodes } from "./parseShapeTree.ts"
import type {
  ChildTransform,
  Connection,
  ConnectionEnd,
  SourceConnector,
  SourceGroup,
  SourceImage,
  SourceShape
} from "./ShapeNode.ts"

/** Where a drawing stands in its part. */
export interface DrawingPlace {
  /**
   * Together with the slot this addresses a drawing that has no id.
   */
  readonly partPath: PartPath
  readonly nextId: SidecarIdFactory
  /**
   * Counted anew from 0 in each container, so two drawings in different groups can have the same
   * slot.
   */
  readonly orderingSlot: number
}

export function parseShape(
  node: XmlNode,
  ordered: OrderedXml | undefined,
  place: DrawingPlace
): SourceShape {
  const nonVisual = getChild(node, "nvSpPr")
  const text = getChild(node, "txBody")
  // Read ahead of the result because the text body needs the node id for its own addresses.
  const drawing = parseDrawing(node, ordered, place, nonVisual, SHAPE_CHILDREN)
  return withoutUndefined({
    ...drawing,
    kind: "shape" as const,
    placeholder: parsePlaceholderChild(getChild(nonVisual, "nvPr")),
    fill: isTrue(getAttr(node, "useBgFill"))
      ? { kind: "background" as const }
      : parseFill(getChild(node, "spPr"), place.nextId),
    textBody:
      text === undefined
        ? undefined
        : parseTextBody(text, orderedChildChildren(ordered, "txBody"), {
            ...place,
            nodeId: drawing.nodeId
          })
  })
}

/**
 * Children that are read above. Any name left out here is kept as a sidecar, so a child that gets
 * a reader must be added, or it is held twice.
 */
const SHAPE_CHILDREN: ReadonlySet<string> = new Set(["nvSpPr", "spPr", "style", "txBody"])

export function parseImage(
  node: XmlNode,
  ordered: OrderedXml | undefined,
  place: DrawingPlace
): SourceImage {
  const { nextId } = place
  const nonVisual = getChild(node, "nvPicPr")
  const blipFill = getChild(node, "blipFill")
  const blip = getChild(blipFill, "blip")
  // Needed twice: as a value of the image, and to tell the sidecar collector what has been read
  // already.
  const blipEffects = parseBlipEffects(blip)
  const drawing = parseDrawing(node, ordered, place, nonVisual, IMAGE_CHILDREN)
  // The spread comes first, so the `rawSidecars` below replace those of the drawing. That is why
  // they are listed again before those of the blip.
  return withoutUndefined({
    ...drawing,
    kind: "image" as const,
    placeholder: parsePlaceholderChild(getChild(nonVisual, "nvPr")),
    blipRelationshipId: getNamespacedAttr(blip, "embed"),
    svgBlipRelationshipId: parseSvgBlipRelationshipId(blip),
    blipFillMode: parseFillMode(blipFill),
    crop: parseCrop(getChild(blipFill, "srcRect")),
    stretch: parseStretch(getChild(blipFill, "stretch")),
    tile: parseImageFillTile(getChild(blipFill, "tile")),
    blipEffects,
    fill: parseFill(getChild(node, "spPr"), nextId),
    rawSidecars: listed(
      drawing.rawSidecars ?? [],
      collectBlipEffectSidecars(blip, blipEffects, nextId)
    )
  })
}

const IMAGE_CHILDREN: ReadonlySet<string> = new Set(["nvPicPr", "blipFill", "spPr", "style"])

/**
 * Stretching wins over tiling when both are there. It counts only if there is exactly one
 * "stretch": two of them and no "tile" give undefined.
 */
function parseFillMode(blipFill: XmlNode | undefined): SourceImage["blipFillMode"] {
  if (getChildArray(blipFill, "stretch").length === 1) return "stretch"
  return hasChild(blipFill, "tile") ? "tile" : undefined
}

export function parseConnector(
  node: XmlNode,
  ordered: OrderedXml | undefined,
  place: DrawingPlace
): SourceConnector {
  // Connectors alone have the "cNvCxnSpPr" that says which shapes they join.
  const nonVisual = getChild(node, "nvCxnSpPr")
  return withoutUndefined({
    ...parseDrawing(node, ordered, place, nonVisual, CONNECTOR_CHILDREN),
    kind: "connector" as const,
    connection: parseConnectorConnection(getChild(nonVisual, "cNvCxnSpPr"))
  })
}

const CONNECTOR_CHILDREN: ReadonlySet<string> = new Set(["nvCxnSpPr", "spPr", "style"])

/** What shapes, pictures and connectors have in common. */
function parseDrawing(
  node: XmlNode,
  ordered: OrderedXml | undefined,
  place: DrawingPlace,
  nonVisual: XmlNode | undefined,
  knownChildren: ReadonlySet<string>
): MaybeUndefined<Omit<SourceConnector, "kind" | "connection">> {
  const { nextId } = place
  const properties = getChild(node, "spPr")
  const line = getChild(properties, "ln")
  // The parsed effects also go to the collector below, which keeps those that didn't make it into
  // the result.
  const effects = parseEffectList(getChild(properties, "effectLst"))
  // Values may still be undefined here; the callers strip them once they have added their own.
  return {
    ...identityOf(nonVisual, place),
    transform: parseTransform(properties),
    geometry: parseGeometry(properties, orderedChildChildren(ordered, "spPr")),
    outline: line === undefined ? undefined : parseLine(line, nextId),
    effects,
    style: parseShapeStyle(getChild(node, "style")),
    rawSidecars: listed(
      collectUnknownSidecars(node, knownChildren, nextId),
      collectPropertySidecars(nonVisual, properties, nextId),
      collectEffectSidecars(properties, effects, nextId)
    )
  }
}

export function parseConnectorConnection(properties: XmlNode | undefined): Connection | undefined {
  // An end that is missing or has no id is left out, so a connector may be joined at one end only.
  const connection: Connection = withoutUndefined({
    start: parseConnectionEnd(getChild(properties, "stCxn")),
    end: parseConnectionEnd(getChild(properties, "endCxn"))
  })
  // With neither end the object would be empty, and undefined lets the caller drop the key.
  return connection.start || connection.end ? connection : undefined
}

function parseConnectionEnd(end: XmlNode | undefined): ConnectionEnd | undefined {
  const shapeId = getAttr(end, "id")
  // A missing site index counts as the first site: an end with just `id="4"` gives shape "4" and
  // site 0.
  return shapeId === undefined
    ? undefined
    : { shapeId, connectionSiteIndex: numericAttr(end, "idx") ?? 0 }
}

export function parseGroup(
  node: XmlNode,
  ordered: OrderedXml | undefined,
  place: DrawingPlace
): SourceGroup {
  const { nextId } = place
  const nonVisual = getChild(node, "nvGrpSpPr")
  const properties = getChild(node, "grpSpPr")
  const effects = parseEffectList(getChild(properties, "effectLst"))
  // The children come from `parseContainerNodes` and not from `parseShapeTree`, whose pass over
  // the texts runs once, on the finished tree. They also take their sidecar ids before the group
  // takes its own.
  return withoutUndefined({
    kind: "group" as const,
    ...identityOf(nonVisual, place),
    children: parseContainerNodes(node, place.partPath, nextId, ordered),
    transform: parseTransform(properties),
    childTransform: parseChildTransform(properties),
    fill: parseFill(properties, nextId),
    effects,
    rawSidecars: listed(
      // Whoever dissolves the group sees by this that it says more than a name.
      nonVisual === undefined || groupNonVisualPropertiesAreMinimal(nonVisual)
        ? []
        : [sidecarOf("p:nvGrpSpPr", nonVisual, nextId)],
      collectPropertySidecars(undefined, properties, nextId),
      collectEffectSidecars(properties, effects, nextId)
    )
  })
}

/**
 * The space in which the children of a group have their coordinates. An offset of 1, 2 and an
 * extent of 3, 4 give `{ offsetX: 1, offsetY: 2, width: 3, height: 4 }`. `placeOnSlide` scales
 * from this space to the frame of the group.
 */
export function parseChildTransform(properties: XmlNode | undefined): ChildTransform | undefined {
  return parseBox(getChild(properties, "xfrm"), "chOff", "chExt")
}

/** What every drawing says about itself: its address, id and name. */
export function identityOf(
  nonVisual: XmlNode | undefined,
  { partPath, orderingSlot }: DrawingPlace
): MaybeUndefined<Pick<SourceShape, "handle" | "nodeId" | "name" | "isHidden">> {
  // A drawing without "cNvPr" has neither id nor name, and its handle is left with the part and
  // the slot.
  const properties = getChild(nonVisual, "cNvPr")
  const nodeId = getAttr(properties, "id")
  // `isHidden` is either true or undefined, so that visible drawings don't carry the key.
  return {
    handle: withoutUndefined({ partPath, nodeId, orderingSlot }),
    nodeId,
    name: getAttr(properties, "name"),
    isHidden: isTrue(getAttr(properties, "hidden")) || undefined
  }
}
