/*
 * Sets, clears and crops the background of a slide, layout or master. Each operation first makes
 * sure that the handle names such a part, then changes its XML and gives back a new model. Setting
 * puts a fresh `bg` in place and fills in colours or a picture link afterwards. Cropping first
 * looks for the picture that shows, through slide, layout, master and theme, and copies an
 * inherited one into the part before it is cropped. Pictures need their relationship in the
 * package graph before the XML can name it.
 */
import {
  changePartXml,
  type ChildOrder,
  type EditableElement,
  type PartPath,
  readPartXml,
  replaceChild
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { findByPartPath } from "../reading/inherited/findByPartPath.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import { carryNamespaces } from "../writing/carryNamespaces.ts"
import { createElement } from "../writing/createElement.ts"
import { setLink } from "../writing/setLink.ts"
import { type PictureInsets, writeCrop } from "../writing/writeCrop.ts"
import { type AuthoringColor, colorElement } from "../writing/writeFill.ts"
import { changePart, withPackage } from "./changeDeck.ts"
import { linkPicture } from "./linkPicture.ts"
import { findDrawingPart } from "./model/findShape.ts"
import { relinkElement } from "./relinkElement.ts"

/**
 * Stops must come in ascending order, with whole positions from 0 to 100,000. `gradientXml` throws
 * otherwise.
 */
export interface AuthoringStop {
  /** In thousandths of a percent, as are centres. */
  readonly position: number
  readonly color: AuthoringColor
}

/**
 * `gradientType` tells the two gradients apart: a linear one has an angle, a radial one a centre.
 */
export type AuthoringBackground =
  | { readonly kind: "solid"; readonly color: AuthoringColor }
  | {
      readonly kind: "gradient"
      readonly gradientType: "linear"
      readonly stops: readonly AuthoringStop[]
      /** In 60,000ths of a degree. */
      readonly angle: number
    }
  | {
      readonly kind: "gradient"
      readonly gradientType: "radial"
      readonly stops: readonly AuthoringStop[]
      /** The middle, where nothing is said. */
      readonly centerX?: number
      readonly centerY?: number
    }
  | { readonly kind: "image"; readonly bytes: Uint8Array; readonly crop?: PictureInsets }

/** Gives a slide, layout or master a background of its own. */
export function setBackground(
  source: PptxSourceModel,
  handle: SourceHandle,
  background: AuthoringBackground
): PptxSourceModel {
  const { partPath } = requireDrawingPart(source, handle)
  if (background.kind !== "image") {
    return changePart(source, partPath, (root) => {
      // The gradient is checked while its XML is built, so a bad one throws before the old
      // background is replaced.
      const fill = showBackground(
        root,
        background.kind === "solid" ? SOLID : gradientXml(background)
      )
      if (background.kind === "solid") fill.insert(colorElement(fill, background.color))
      else {
        // `gradientXml` writes one `gs` for each stop in the same order, so the place in the list
        // finds the colour.
        fill.child("gsLst")!.elements.forEach((stop, place) => {
          stop.insert(colorElement(stop, background.stops[place]!.color))
        })
      }
    })
  }
  const { bytes, crop = {} } = background
  // The change below must start from this graph. The one in `source` lacks the new relationship,
  // and the link would lead nowhere.
  const { graph, relationshipId } = linkPicture(source.packageGraph, partPath, bytes)
  return withPackage(
    source,
    changePartXml(graph, partPath, (root) => {
      const fill = showBackground(root, PICTURE)
      setLink(fill.child("blip")!, "embed", relationshipId)
      writeCrop(fill, crop)
    })
  )
}

/** It shows again what it inherits. */
export const clearBackground = (source: PptxSourceModel, handle: SourceHandle): PptxSourceModel =>
  changePart(source, requireDrawingPart(source, handle).partPath, (root) =>
    root.find("cSld", "bg")?.remove()
  )

/**
 * Shows another part of the picture that a slide has in its background. One that it inherits becomes its own, with
 * all that changes how it looks.
 */
export function cropBackground(
  source: PptxSourceModel,
  handle: SourceHandle,
  crop: PictureInsets
): PptxSourceModel {
  const { partPath } = requireDrawingPart(source, handle)
  const shown = findShownPicture(source, partPath)
  if (!shown) throw new Error("there is no picture in the background")
  // The picture is the part's own, so the path below is sure to exist: `findShownPicture` found
  // the fill there.
  if (shown.partPath === partPath) {
    return changePart(source, partPath, (root) =>
      cropFill(root.find("cSld", "bg", "bgPr", "blipFill")!, crop)
    )
  }
  const { fill } = shown
  // Relationship ids count within one part only. The same id may mean something else in this part,
  // so the fill must be linked anew before it moves.
  const graph = relinkElement(source.packageGraph, fill, shown.partPath, partPath)
  return withPackage(
    source,
    changePartXml(graph, partPath, (root) => {
      // This fill just holds the place until the inherited one takes it, with its attributes and
      // effects.
      const place = showBackground(root, PICTURE)
      // Prefixes that were declared in the fill's old part must be known here too. This runs while
      // `place` still stands in the tree.
      carryNamespaces(fill, place)
      place.replaceWith(fill)
      cropFill(fill, crop)
    })
  )
}

function cropFill(fill: EditableElement, crop: PictureInsets): void {
  writeCrop(fill, crop)
  // Another way to say which part of a picture shows.
  const rectangle = fill.find("stretch", "fillRect")
  // Without its sides the rectangle covers the whole background, and the crop alone decides what
  // shows.
  for (const side of rectangle?.attributeNames ?? []) rectangle!.set(side, undefined)
}

function requireDrawingPart(source: PptxSourceModel, { partPath }: SourceHandle) {
  const part = findDrawingPart(source, partPath)
  if (part) return part
  throw new Error(`'${partPath}' is no slide, layout or master`)
}

const SOLID = "<a:solidFill/>"
/**
 * The `blip` has no link yet. Either the caller sets one or the whole fill is replaced.
 */
const PICTURE = `<a:blipFill dpi="0" rotWithShape="1"><a:blip/><a:stretch><a:fillRect/></a:stretch></a:blipFill>`
const MIDDLE = 50_000
/**
 * 100 percent, in thousandths.
 */
const WHOLE = 100_000

/**
 * Writes the stops without colours, which the caller puts in once the fill is in the part. At
 * least two stops are needed.
 */
function gradientXml(
  gradient: Extract<AuthoringBackground, { readonly kind: "gradient" }>
): string {
  const { stops } = gradient
  if (stops.length < 2) throw new Error("gradient stops must contain at least two entries")
  stops.forEach(({ position }, place) => {
    requirePercent(position, `stops[${place}].position`)
    // The first stop is compared with 0. Equal neighbours pass, as in 0, 50,000, 50,000, 100,000,
    // while 60,000 before 40,000 throws.
    if (position < (stops[place - 1]?.position ?? 0)) {
      throw new Error("gradient stop positions must be in ascending order")
    }
  })
  const list = stops.map(({ position }) => `<a:gs pos="${position}"/>`).join("")
  return `<a:gradFill rotWithShape="1"><a:gsLst>${list}</a:gsLst>${directionXml(gradient)}</a:gradFill>`
}

function directionXml(
  gradient: Extract<AuthoringBackground, { readonly kind: "gradient" }>
): string {
  if (gradient.gradientType === "linear") return `<a:lin ang="${gradient.angle}" scaled="0"/>`
  const { centerX = MIDDLE, centerY = MIDDLE } = gradient
  requirePercent(centerX, "centerX")
  requirePercent(centerY, "centerY")
  // The four values are distances from the sides. With a centre of 30,000 across, left is 30,000
  // and right 70,000, which leaves a rectangle without width at that point.
  return `<a:path path="circle"><a:fillToRect l="${centerX}" t="${centerY}" r="${WHOLE - centerX}" b="${WHOLE - centerY}"/></a:path>`
}

function requirePercent(value: number, field: string): void {
  // Both ends are allowed. Fractions and NaN fail the test for whole numbers.
  if (!Number.isInteger(value) || value < 0 || value > WHOLE) {
    throw new Error(`${field} must be a whole number from 0 to ${WHOLE}`)
  }
}

/**
 * The schema wants the background before the tree of shapes, which matters when there was no `bg`
 * to replace.
 */
const IN_SLIDE_DATA: ChildOrder = ["bg", "spTree"]

/** Takes the place of what the part has as its background, and gives the fill. */
function showBackground(root: EditableElement, fillXml: string): EditableElement {
  const data = root.child("cSld")
  if (!data) throw new Error(`${root.name} has no background`)
  const xml = `<p:bg><p:bgPr>${fillXml}<a:effectLst/></p:bgPr></p:bg>`
  const background = createElement(data, xml)
  replaceChild(data, "bg", background, IN_SLIDE_DATA)
  // From `bg` to `bgPr` to its first child. The fill must stay ahead of `effectLst` in the XML
  // above, and `fillXml` must have a single root.
  return background.elements[0]!.elements[0]!
}

/**
 * For a picture that a background takes by reference, the part is the theme, not the slide, layout
 * or master with the reference.
 */
interface ShownPicture {
  /** The part whose links the fill names. */
  readonly partPath: PartPath
  readonly fill: EditableElement
}

/** The picture behind a slide, layout or master, from whatever it takes it, as an element of its own. */
function findShownPicture(source: PptxSourceModel, partPath: PartPath): ShownPicture | undefined {
  // The path may be that of any of the three. For a layout no slide is found and the path itself
  // is looked up as a layout; for a master this happens one step later.
  const slide = findByPartPath(source.slides, partPath)
  const layout = findByPartPath(source.slideLayouts, slide?.layoutPartPath ?? partPath)
  const master = findByPartPath(source.slideMasters, layout?.masterPartPath ?? partPath)
  // The nearest part with a background decides. If that is a plain colour, there is no picture to
  // show, even if the master has one.
  const layer = [slide, layout, master].find((part) => part?.background)
  const background = layer && readPartXml(source.packageGraph, layer.partPath)?.find("cSld", "bg")
  const own = background?.find("bgPr", "blipFill")
  if (own) return { partPath: layer!.partPath, fill: own }
  const reference = background?.child("bgRef")
  const themePath = master?.themePartPath
  if (!reference || themePath === undefined) return undefined
  // Above 1000 the index counts in the list of background fills, otherwise in that of ordinary
  // fills, both from 1. So 1002 is the second background fill, at place 1. 0 and 1000 lead to
  // place -1, which finds nothing.
  const index = Number(reference.get("idx"))
  const formats = readPartXml(source.packageGraph, themePath)?.find("themeElements", "fmtScheme")
  const list = formats?.child(index > 1000 ? "bgFillStyleLst" : "fillStyleLst")
  const fill = list?.elements[(index % 1000) - 1]
  if (fill?.local !== "blipFill") return undefined
  // The colour inside the reference is the one that the theme's fill leaves open. Once copied out
  // of the theme, the fill has no reference to take it from, so it is written in here.
  colorPlaceholders(fill, reference.elements[0])
  return { partPath: themePath, fill }
}

/** A theme leaves it to who uses a fill which colour that is in. */
function colorPlaceholders(element: EditableElement, color: EditableElement | undefined): void {
  for (const child of element.elements) {
    // Anything but a placeholder is searched further down, as placeholders can lie deep inside a
    // picture's effects.
    if (child.local !== "schemeClr" || child.get("val") !== "phClr") {
      colorPlaceholders(child, color)
    } else if (color) {
      // Cloned for each placeholder, as there may be several and an element can stand in one place
      // only.
      const own = color.clone()
      // Changes such as a tint belong to the placeholder and must outlive it, so they move into
      // the colour that replaces it.
      for (const change of child.elements) own.insert(change)
      child.replaceWith(own)
    }
  }
}
