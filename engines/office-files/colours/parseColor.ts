/*
 * Turns colour elements into `SourceColor` records. `parseColorChild` chooses by local name, so
 * the prefix doesn't matter, and the other readers go through it. Preset, linear and HSL colours
 * are converted to sRGB digits at once, while scheme colours keep their name until a theme is
 * known. Each kind ends in `withTransforms`, which attaches the changes listed inside the element
 * without applying them.
 */
import {
  findInChildren,
  forEachChild,
  getAttr,
  hasChildren,
  localName,
  numericAttr
} from "../xml/readXml.ts"
import type { XmlNode } from "../xml/XmlElement.ts"
import { presetColorHex } from "./presetColorHex.ts"
import { COLOR_TRANSFORM_KINDS, type ColorTransform, type SourceColor } from "./SourceColor.ts"

/** The colour inside an element such as "solidFill" or "gs". */
export function parseColorElement(element: XmlNode | undefined): SourceColor | undefined {
  return findInChildren(element, parseColorChild)
}

/**
 * Unlike `parseColorElement`, gathers every colour among the children and passes over the rest;
 * without any the list is empty.
 */
export function collectColorChildren(element: XmlNode | undefined): SourceColor[] {
  const colors: SourceColor[] = []
  forEachChild(element, (name, child) => {
    const color = parseColorChild(name, child)
    if (color) colors.push(color)
  })
  return colors
}

/** Nothing when the name is none of a colour. */
export function parseColorChild(name: string, element: XmlNode): SourceColor | undefined {
  switch (localName(name)) {
    case "srgbClr": {
      // Kept as written, even if malformed: `normalizeHex` deals with it when the colour is
      // resolved.
      const hex = getAttr(element, "val")
      return hex === undefined ? undefined : withTransforms({ kind: "srgb", hex }, element)
    }
    case "schemeClr": {
      const scheme = getAttr(element, "val")
      return scheme === undefined ? undefined : withTransforms({ kind: "scheme", scheme }, element)
    }
    case "sysClr": {
      const lastColor = getAttr(element, "lastClr")
      // A system colour counts even without its last value; `resolveBaseHex` then takes black.
      return withTransforms(
        lastColor === undefined ? { kind: "system" } : { kind: "system", lastColor },
        element
      )
    }
    case "prstClr": {
      const hex = presetColorHex(getAttr(element, "val") ?? "")
      return hex === undefined ? undefined : withTransforms({ kind: "srgb", hex }, element)
    }
    case "scrgbClr":
      return parseScRgbColor(element)
    case "hslClr":
      return parseHslColor(element)
    default:
      return undefined
  }
}

/** Linear light, as thousandths of a percent. */
export function parseScRgbColor(element: XmlNode): SourceColor {
  const channel = (name: string) => {
    // A channel that is absent is 0. Clamping comes before the curve, so 120% ends as FF.
    const linear = clampUnit((numericAttr(element, name) ?? 0) / 100000)
    return linear <= 0.0031308 ? 12.92 * linear : 1.055 * linear ** (1 / 2.4) - 0.055
  }
  const hex = rgbHex([channel("r"), channel("g"), channel("b")])
  return withTransforms({ kind: "srgb", hex }, element)
}

export function parseHslColor(element: XmlNode): SourceColor {
  // Sixty-thousandths of a degree become 0 up to but not including 360. The second remainder is
  // needed because % keeps the sign: -120 becomes 240, and 360 becomes 0.
  const hue = ((((numericAttr(element, "hue") ?? 0) / 60000) % 360) + 360) % 360
  const saturation = clampUnit((numericAttr(element, "sat") ?? 0) / 100000)
  const lightness = clampUnit((numericAttr(element, "lum") ?? 0) / 100000)
  // The distance between the highest and the lowest channel: widest at half lightness, none at
  // black or white.
  const chroma = (1 - Math.abs(2 * lightness - 1)) * saturation
  const second = chroma * (1 - Math.abs(((hue / 60) % 2) - 1))
  // One row for each 60 degrees, as red, green and blue. Hue 240 with full saturation and half
  // lightness has chroma 1 and second 0, so row 4 gives 0, 0, 1: 0000FF.
  const sectors = [
    [chroma, second, 0],
    [second, chroma, 0],
    [0, chroma, second],
    [0, second, chroma],
    [second, 0, chroma],
    [chroma, 0, second]
  ]
  // The hue is below 360, so the row is 0 to 5. Adding the same amount to all three channels sets
  // the lightness.
  const hex = rgbHex(
    sectors[Math.floor(hue / 60)]!.map((channel) => channel + lightness - chroma / 2)
  )
  return withTransforms({ kind: "srgb", hex }, element)
}

/** Real colours have up to five, and thousands of shapes may take theirs from the theme. */
const MAX_TRANSFORMS = 20

/** Transforms of one kind stand together, the kinds in order of first appearance. */
export function withTransforms(color: SourceColor, element: XmlNode): SourceColor {
  return hasChildren(element) ? transformed(color, element) : color
}

function transformed(color: SourceColor, element: XmlNode): SourceColor {
  const transforms: ColorTransform[] = []
  forEachChild(element, (name, transform) => {
    const kind = COLOR_TRANSFORM_KINDS.find((kind) => kind === localName(name))
    const value = kind && numericAttr(transform, "val")
    // Compared with undefined, since 0 is a real value: a shade of 0 is black.
    if (kind && value !== undefined) transforms.push({ kind, value })
  })
  // Without usable transforms the field stays absent, and `applyColorTransforms` then returns the
  // colour at once.
  return transforms.length > 0
    ? { ...color, transforms: transforms.slice(0, MAX_TRANSFORMS) }
    : color
}

const clampUnit = (value: number): number => Math.min(1, Math.max(0, value))

/** Six digits from channels of 0 to 1. */
function rgbHex(channels: readonly number[]): string {
  return channels
    .map((channel) =>
      Math.round(channel * 255)
        .toString(16)
        .toUpperCase()
        .padStart(2, "0")
    )
    .join("")
}
