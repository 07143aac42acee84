/*
 * Turns an effect list into a record with a field for each effect that could be read, and leaves
 * the others out. Both shadows and the glow depend on a colour: if none can be read, the effect is
 * undefined. A soft edge depends on its radius, while a reflection needs only its element, because
 * every value it has comes with a default. Defaults are written in the file's units, where 100000
 * is the whole and 60000 is one degree.
 */
import {
  asEmu,
  asOoxmlAngle,
  asOoxmlPercent,
  emuAttr,
  getAttr,
  getChild,
  numericAttr,
  parseColorElement,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import type {
  EffectList,
  Glow,
  InnerShadow,
  OuterShadow,
  Reflection,
  SoftEdge
} from "./EffectList.ts"
import { parseRectangleAlignment } from "./RectangleAlignment.ts"

export function parseEffectList(list: XmlNode | undefined): EffectList | undefined {
  if (list === undefined) return undefined
  return withoutUndefined({
    outerShadow: parseOuterShadow(getChild(list, "outerShdw")),
    innerShadow: parseInnerShadow(getChild(list, "innerShdw")),
    glow: parseGlow(getChild(list, "glow")),
    softEdge: parseSoftEdge(getChild(list, "softEdge")),
    reflection: parseReflection(getChild(list, "reflection"))
  })
}

export function parseInnerShadow(shadow: XmlNode | undefined): InnerShadow | undefined {
  const color = parseColorElement(shadow)
  return (
    color && {
      blurRadius: emuAttr(shadow, "blurRad") ?? asEmu(0),
      distance: emuAttr(shadow, "dist") ?? asEmu(0),
      direction: asOoxmlAngle(numericAttr(shadow, "dir") ?? 0),
      color
    }
  )
}

/**
 * Blur, distance, direction and colour come from the inner shadow's reader, so an outer shadow
 * without a colour is undefined too. Scales and skews stay absent when unwritten, whereas a
 * reflection fills them in.
 */
export function parseOuterShadow(shadow: XmlNode | undefined): OuterShadow | undefined {
  const inner = parseInnerShadow(shadow)
  return (
    inner &&
    withoutUndefined({
      ...inner,
      alignment: parseRectangleAlignment(getAttr(shadow, "algn"), "b"),
      rotateWithShape: rotatesWithShape(shadow),
      scaleX: numericAttr(shadow, "sx"),
      scaleY: numericAttr(shadow, "sy"),
      skewX: numericAttr(shadow, "kx"),
      skewY: numericAttr(shadow, "ky")
    })
  )
}

export function parseGlow(glow: XmlNode | undefined): Glow | undefined {
  const color = parseColorElement(glow)
  return color && { radius: emuAttr(glow, "rad") ?? asEmu(0), color }
}

/**
 * Tests for undefined, not for falsiness, so a written radius of 0 still gives a record.
 */
export function parseSoftEdge(edge: XmlNode | undefined): SoftEdge | undefined {
  const radius = emuAttr(edge, "rad")
  return radius === undefined ? undefined : { radius }
}

/**
 * An element without attributes gives a full record: opaque at position 0, transparent at 100000,
 * fading along 5400000, which is 90 degrees.
 */
export function parseReflection(reflection: XmlNode | undefined): Reflection | undefined {
  if (reflection === undefined) return undefined
  const percent = (name: string, fallback: number) =>
    asOoxmlPercent(numericAttr(reflection, name) ?? fallback)
  const angle = (name: string, fallback: number) =>
    asOoxmlAngle(numericAttr(reflection, name) ?? fallback)
  return {
    blurRadius: emuAttr(reflection, "blurRad") ?? asEmu(0),
    startAlpha: percent("stA", 100000),
    startPosition: percent("stPos", 0),
    endAlpha: percent("endA", 0),
    endPosition: percent("endPos", 100000),
    distance: emuAttr(reflection, "dist") ?? asEmu(0),
    direction: angle("dir", 0),
    fadeDirection: angle("fadeDir", 5400000),
    scaleX: percent("sx", 100000),
    scaleY: percent("sy", 100000),
    skewX: angle("kx", 0),
    skewY: angle("ky", 0),
    alignment: parseRectangleAlignment(getAttr(reflection, "algn"), "b"),
    rotateWithShape: rotatesWithShape(reflection)
  }
}

/**
 * A missing attribute means true; just "0" and "false" switch the rotation off.
 */
function rotatesWithShape(effect: XmlNode | undefined): boolean {
  const written = getAttr(effect, "rotWithShape")
  return written !== "0" && written !== "false"
}
