/*
 * Reads the fill of an element into a record told apart by its kind. The child's local name picks
 * a reader, and a reader that returns undefined for want of a colour, stop or picture makes
 * parseFill keep the element raw. Gradients, tiles and stretches hold fractions of 1, while crops
 * keep the file's 100000ths. Several readers are exported for callers that already hold the
 * element; these get undefined instead of the raw record.
 */
import {
  asEmu,
  asOoxmlAngle,
  emuAttr,
  findInChildren,
  getAttr,
  getChild,
  getChildArray,
  getNamespacedAttr,
  localName,
  numericAttr,
  parseColorElement,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import type { SidecarIdFactory } from "../origin/RawSidecar.ts"
import { sidecarOf } from "../origin/rawSidecars.ts"
import { parseBlipEffects } from "./parseBlipEffects.ts"
import { parseStretch } from "./parseStretch.ts"
import { parseRectangleAlignment } from "./RectangleAlignment.ts"
import type {
  GradientStop,
  ImageCrop,
  ImageFillTile,
  SourceFill,
  SourceGradientFill,
  SourceImageFill
} from "./SourceFill.ts"

/** The fill among an element's children; one that lacks what it needs is kept raw. */
export function parseFill(
  parent: XmlNode | undefined,
  nextId: SidecarIdFactory
): SourceFill | undefined {
  // A child without a reader yields undefined and so counts as no fill. One with a reader yields a
  // record in either case.
  return findInChildren(parent, (name, node) => {
    const read = FILL_READERS.get(localName(name))
    return read && (read(node) ?? { kind: "raw", raw: sidecarOf(name, node, nextId) })
  })
}

/**
 * Keys are local names, so the namespace prefix plays no part. An explicit "noFill" gives a record
 * of its own, which keeps it apart from an element that says nothing about its fill.
 */
const FILL_READERS: ReadonlyMap<string, (node: XmlNode) => SourceFill | undefined> = new Map([
  ["noFill", () => ({ kind: "none" }) as const],
  ["solidFill", parseSolidFill],
  ["gradFill", parseGradientFill],
  ["blipFill", parsePictureFill],
  ["pattFill", parsePatternFill],
  ["grpFill", () => ({ kind: "group" }) as const]
])

function parseSolidFill(node: XmlNode): SourceFill | undefined {
  const color = parseColorElement(node)
  return color && { kind: "solid", color }
}

/** More of them look the same, but thousands of shapes may take them from the theme. */
const MAX_STOPS = 30

/**
 * The order of steps matters: stops without a colour go first, so they don't count towards the
 * limit, and sorting comes before thinning, so the stops kept are spread along the gradient. The
 * thinning step is the length divided by MAX_STOPS, rounded up: 30 stops give step 1 and all stay,
 * 45 give step 2 and leave the 23 with even indexes.
 */
export function parseGradientFill(node: XmlNode): SourceGradientFill | undefined {
  const stops = getChildArray(getChild(node, "gsLst"), "gs")
    .flatMap((stop): GradientStop[] => {
      // A stop without a position sits at 0, and a position of 50000 becomes 0.5.
      const color = parseColorElement(stop)
      return color ? [{ position: (numericAttr(stop, "pos") ?? 0) / 100000, color }] : []
    })
    .toSorted((a, b) => a.position - b.position)
    .filter((_, index, { length }) => index % Math.ceil(length / MAX_STOPS) === 0)
  if (stops.length === 0) return undefined
  const path = getChild(node, "path")
  // The presence of "path" alone decides between radial and linear. A gradient with neither "path"
  // nor "lin" is linear at angle 0.
  if (path === undefined) {
    const angle = asOoxmlAngle(numericAttr(getChild(node, "lin"), "ang") ?? 0)
    return { kind: "gradient", gradientType: "linear", stops, angle }
  }
  const rectangle = getChild(path, "fillToRect")
  // Each side is an inset from its own edge, so the end side is subtracted from the whole. With
  // "l" and "r" both 50000, start and end meet at 50000 and the centre is 0.5. With both 100000,
  // start is 100000 and end is 0, so the centre is 1 and not the mean of 0.5.
  const centre = (startName: string, endName: string) => {
    const start = numericAttr(rectangle, startName) ?? 0
    const end = 100000 - (numericAttr(rectangle, endName) ?? 0)
    // PowerPoint writes some rectangles inside out, and begins at their first side.
    return (start > end ? start : (start + end) / 2) / 100000
  }
  return {
    kind: "gradient",
    gradientType: "radial",
    stops,
    centerX: centre("l", "r"),
    centerY: centre("t", "b")
  }
}

/** With all that changes how the picture looks. */
function parsePictureFill(node: XmlNode): SourceFill | undefined {
  // Stretch and effects are added here and not in parseBlipFill, whose direct callers get just the
  // picture ids, tile and crop.
  const fill = parseBlipFill(node)
  return (
    fill &&
    withoutUndefined({
      ...fill,
      stretch: parseStretch(getChild(node, "stretch")),
      blipEffects: parseBlipEffects(getChild(node, "blip"))
    })
  )
}

/**
 * One of the two relationship ids is enough, so a picture that has just its SVG drawing is still
 * an image fill.
 */
export function parseBlipFill(node: XmlNode): SourceImageFill | undefined {
  const blip = getChild(node, "blip")
  const blipRelationshipId = getNamespacedAttr(blip, "embed")
  const svgBlipRelationshipId = parseSvgBlipRelationshipId(blip)
  if (blipRelationshipId === undefined && svgBlipRelationshipId === undefined) return undefined
  return withoutUndefined({
    kind: "image" as const,
    blipRelationshipId,
    svgBlipRelationshipId,
    tile: parseImageFillTile(getChild(node, "tile")),
    crop: parseCrop(getChild(node, "srcRect"))
  })
}

/** Of the extension in which a picture has the drawing that it was made from. */
export const SVG_BLIP_EXTENSION_URI = "{96DAC541-7B7A-43D3-8B79-37D633B846F1}"

export function parseSvgBlipRelationshipId(blip: XmlNode | undefined): string | undefined {
  const extension = getChildArray(getChild(blip, "extLst"), "ext").find(
    (extension) => getAttr(extension, "uri") === SVG_BLIP_EXTENSION_URI
  )
  return getNamespacedAttr(getChild(extension, "svgBlip"), "embed")
}

/**
 * Offsets stay in EMU, while scales become factors, with 1 for a missing one. An unknown flip
 * counts as "none".
 */
export function parseImageFillTile(tile: XmlNode | undefined): ImageFillTile | undefined {
  if (tile === undefined) return undefined
  const flip = getAttr(tile, "flip")
  return {
    tx: emuAttr(tile, "tx") ?? asEmu(0),
    ty: emuAttr(tile, "ty") ?? asEmu(0),
    sx: (numericAttr(tile, "sx") ?? 100000) / 100000,
    sy: (numericAttr(tile, "sy") ?? 100000) / 100000,
    flip: flip === "x" || flip === "y" || flip === "xy" ? flip : "none",
    align: parseRectangleAlignment(getAttr(tile, "algn"), "tl")
  }
}

/**
 * Counts the sides that are written, not their values: a lone "l" of 0 gives { left: 0 }, while no
 * sides at all give undefined.
 */
export function parseCrop(rectangle: XmlNode | undefined): ImageCrop | undefined {
  const crop: ImageCrop = withoutUndefined({
    left: numericAttr(rectangle, "l"),
    top: numericAttr(rectangle, "t"),
    right: numericAttr(rectangle, "r"),
    bottom: numericAttr(rectangle, "b")
  })
  return Object.keys(crop).length > 0 ? crop : undefined
}

/**
 * Both colours are required; without either one parseFill keeps the pattern raw. The preset is
 * passed on as written, with no check against known names.
 */
export function parsePatternFill(node: XmlNode): SourceFill | undefined {
  const foregroundColor = parseColorElement(getChild(node, "fgClr"))
  const backgroundColor = parseColorElement(getChild(node, "bgClr"))
  if (!foregroundColor || !backgroundColor) return undefined
  const preset = getAttr(node, "prst") ?? "ltDnDiag"
  return { kind: "pattern", preset, foregroundColor, backgroundColor }
}
