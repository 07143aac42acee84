/*
 * Reads the effects among the children of a picture element into one record, or gives undefined
 * when there are none. Each kind has its own small parser, which returns undefined for a missing
 * or unusable element, and those gaps are removed before the record is judged.
 */
import {
  asEmu,
  asOoxmlPercent,
  collectColorChildren,
  emuAttr,
  getAttr,
  getChild,
  hasChild,
  isTrue,
  numericAttr,
  parseColorElement,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import type {
  BiLevelEffect,
  BlipEffects,
  BlurEffect,
  ColorChangeEffect,
  DuotoneEffect,
  LumEffect
} from "./BlipEffects.ts"

export function parseBlipEffects(blip: XmlNode | undefined): BlipEffects | undefined {
  const effects: BlipEffects = withoutUndefined({
    grayscale: hasChild(blip, "grayscl"),
    biLevel: parseBiLevel(getChild(blip, "biLevel")),
    blur: parseBlurEffect(getChild(blip, "blur")),
    lum: parseLumEffect(getChild(blip, "lum")),
    duotone: parseDuotoneEffect(getChild(blip, "duotone")),
    clrChange: parseColorChangeEffect(getChild(blip, "clrChange")),
    alphaModFix: numericAttr(getChild(blip, "alphaModFix"), "amt")
  })
  // `grayscale` is always a key, so a count of 1 means that nothing else was found. This relies on
  // the undefined fields being gone; a duotone with an opacity leaves 3 keys.
  return effects.grayscale || Object.keys(effects).length > 1 ? effects : undefined
}

function parseBiLevel(effect: XmlNode | undefined): BiLevelEffect | undefined {
  const threshold = numericAttr(effect, "thresh")
  return threshold === undefined ? undefined : { threshold: asOoxmlPercent(threshold) }
}

function parseBlurEffect(effect: XmlNode | undefined): BlurEffect | undefined {
  if (effect === undefined) return undefined
  return {
    radius: emuAttr(effect, "rad") ?? asEmu(0),
    grow: isTrue(getAttr(effect, "grow") ?? "1")
  }
}

function parseLumEffect(effect: XmlNode | undefined): LumEffect | undefined {
  if (effect === undefined) return undefined
  return {
    brightness: asOoxmlPercent(numericAttr(effect, "bright") ?? 0),
    contrast: asOoxmlPercent(numericAttr(effect, "contrast") ?? 0)
  }
}

function parseDuotoneEffect(effect: XmlNode | undefined): DuotoneEffect | undefined {
  const [color1, color2] = collectColorChildren(effect)
  // One colour alone is no duotone, so the effect is then left out.
  return color1 && color2 && { color1, color2 }
}

function parseColorChangeEffect(effect: XmlNode | undefined): ColorChangeEffect | undefined {
  const from = parseColorElement(getChild(effect, "clrFrom"))
  const to = parseColorElement(getChild(effect, "clrTo"))
  return from && to && { from, to }
}
