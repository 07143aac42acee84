/*
 * Turns the XML roots of slides, layouts and masters into their records. One shared step reads
 * what they have in common: background, shapes and the elements that aren't known. Each parser
 * then adds its own fields and the part paths that its caller has resolved. Nothing is inherited
 * here; an absent field stays absent, so that later steps can tell it from a written one.
 */
import {
  getAttr,
  getChild,
  isTrue,
  type OrderedXml,
  type PartPath,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import { parseSlideBuilds } from "../builds/parseSlideBuilds.ts"
import { parseSlideTransition } from "../builds/parseSlideTransition.ts"
import type { SidecarIdFactory } from "../origin/RawSidecar.ts"
import { collectUnknownSidecars, listed } from "../origin/rawSidecars.ts"
import { parseShapeTree } from "../shapes/parseShapeTree.ts"
import { parseTextStyle } from "../text/parseTextStyle.ts"
import { parseBackground } from "./parseBackground.ts"
import { parseColorMap, parseColorMapOverride } from "./parseColorMap.ts"
import type { MasterTextStyles, Slide, SlideLayout, SlideMaster } from "./PptxSourceModel.ts"

// In all three, `orderedShapes` is the content of the part's "spTree" in order.

export function parseSlide(
  root: XmlNode,
  partPath: PartPath,
  layoutPartPath: PartPath,
  nextId: SidecarIdFactory,
  orderedShapes: OrderedXml | undefined
): Slide {
  // Must run before the builds are read, as those are parsed against the finished shapes.
  const drawing = parseDrawingPart(root, partPath, nextId, orderedShapes, KNOWN_SLIDE_CHILDREN)
  const builds = parseSlideBuilds(root, drawing.shapes)
  // An empty list of builds and a false hidden flag are turned into undefined, so the record has
  // no such key.
  return withoutUndefined({
    ...drawing,
    layoutPartPath,
    colorMapOverride: parseColorMapOverride(getChild(root, "clrMapOvr")),
    builds: builds.length > 0 ? builds : undefined,
    transition: parseSlideTransition(root),
    showMasterShapes: showMasterShapesOf(root),
    isHidden: isHidden(root) || undefined
  })
}

export function parseSlideLayout(
  root: XmlNode,
  partPath: PartPath,
  masterPartPath: PartPath,
  nextId: SidecarIdFactory,
  orderedShapes: OrderedXml | undefined
): SlideLayout {
  // The name is written on "cSld" but the type on the root. Unknown children are judged by the
  // same set as a slide's.
  return withoutUndefined({
    ...parseDrawingPart(root, partPath, nextId, orderedShapes, KNOWN_SLIDE_CHILDREN),
    name: getAttr(getChild(root, "cSld"), "name"),
    type: getAttr(root, "type"),
    masterPartPath,
    colorMapOverride: parseColorMapOverride(getChild(root, "clrMapOvr")),
    showMasterShapes: showMasterShapesOf(root)
  })
}

export function parseSlideMaster(
  root: XmlNode,
  partPath: PartPath,
  themePartPath: PartPath | undefined,
  layoutPartPaths: readonly PartPath[],
  nextId: SidecarIdFactory,
  orderedShapes: OrderedXml | undefined
): SlideMaster {
  // A master has the full colour map where slides and layouts have an override. Its theme path may
  // be undefined, and the key is then left out.
  return withoutUndefined({
    ...parseDrawingPart(root, partPath, nextId, orderedShapes, KNOWN_MASTER_CHILDREN),
    name: getAttr(getChild(root, "cSld"), "name"),
    themePartPath,
    layoutPartPaths,
    colorMap: parseColorMap(getChild(root, "clrMap")),
    txStyles: parseMasterTextStyles(getChild(root, "txStyles"))
  })
}

export function parseMasterTextStyles(styles: XmlNode | undefined): MasterTextStyles | undefined {
  const parsed: MasterTextStyles = withoutUndefined({
    titleStyle: parseTextStyle(getChild(styles, "titleStyle")),
    bodyStyle: parseTextStyle(getChild(styles, "bodyStyle")),
    otherStyle: parseTextStyle(getChild(styles, "otherStyle"))
  })
  // An element that is missing or holds no usable style gives undefined rather than an empty
  // record.
  return Object.keys(parsed).length > 0 ? parsed : undefined
}

/** What changes nothing that is kept here, such as extensions, counts as known too: the part stays whole. */
const KNOWN_COMMON_SLIDE_DATA_CHILDREN: ReadonlySet<string> = new Set(["bg", "spTree", "extLst"])
/**
 * A child that isn't named here is kept as a raw sidecar. Whoever adds a name must see to it that
 * nothing of the element is needed from there.
 */
const KNOWN_SLIDE_CHILDREN: ReadonlySet<string> = new Set([
  "cSld",
  "clrMapOvr",
  "transition",
  "timing",
  // Holds a newer transition or timing.
  "AlternateContent",
  "hf",
  "extLst"
])
/**
 * The master's additions are read by its parser or come in as resolved layout paths. On a slide or
 * layout the same elements would count as unknown.
 */
const KNOWN_MASTER_CHILDREN: ReadonlySet<string> = new Set([
  ...KNOWN_SLIDE_CHILDREN,
  "clrMap",
  "sldLayoutIdLst",
  "txStyles"
])

function parseDrawingPart(
  root: XmlNode,
  partPath: PartPath,
  nextId: SidecarIdFactory,
  orderedShapes: OrderedXml | undefined,
  knownChildren: ReadonlySet<string>
): Pick<Slide, "partPath" | "handle" | "background" | "shapes" | "rawSidecars"> {
  const data = getChild(root, "cSld")
  // Unknown elements are gathered at two levels, those in "cSld" before those beside it, and end
  // up in one list. Their slots count within their own parent, so equal slots may occur.
  return withoutUndefined({
    partPath,
    handle: { partPath },
    background: parseBackground(getChild(data, "bg"), nextId),
    shapes: parseShapeTree(getChild(data, "spTree"), partPath, nextId, orderedShapes),
    rawSidecars: listed(
      collectUnknownSidecars(data, KNOWN_COMMON_SLIDE_DATA_CHILDREN, nextId),
      collectUnknownSidecars(root, knownChildren, nextId)
    )
  })
}

/**
 * Only a written "show" that isn't true hides a slide; without the attribute it is shown.
 */
function isHidden(root: XmlNode): boolean {
  const written = getAttr(root, "show")
  return written !== undefined && !isTrue(written)
}

/**
 * Keeps three states apart: true, false and not written. Turning the last into true here would
 * hide that the file said nothing.
 */
function showMasterShapesOf(root: XmlNode): boolean | undefined {
  const written = getAttr(root, "showMasterSp")
  return written === undefined ? undefined : isTrue(written)
}
