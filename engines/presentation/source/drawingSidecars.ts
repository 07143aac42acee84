/*
 * Gathers what a drawing's XML holds beyond the records made from it, as raw sidecars. Two kinds
 * are kept: elements whose names aren't known here, and known effects for which the parsed record
 * has no value. The second kind is found by comparing the XML with the record, so effects have to
 * be parsed before they are passed in.
 */
import type { BlipEffects } from "../paint/BlipEffects.ts"
import type { EffectList } from "../paint/EffectList.ts"
import { childrenNamed, elementKeys, getChild } from "../xml/readXml.ts"
import type { XmlNode } from "../xml/XmlElement.ts"
import type { RawSidecar, SidecarIdFactory } from "./RawSidecar.ts"
import { collectUnknownSidecars, sidecarOf } from "./rawSidecars.ts"

/** What a drawing's non-visual properties and its shape properties say beyond its record, such as a link. */
export function collectPropertySidecars(
  nonVisual: XmlNode | undefined,
  properties: XmlNode | undefined,
  nextId: SidecarIdFactory
): RawSidecar[] {
  // The non-visual properties are searched one level deeper: not their children but their
  // grandchildren are compared with the known names. Slots are counted anew under each parent, so
  // two sidecars in this list may have the same slot.
  return [
    ...elementKeys(nonVisual).flatMap((name) =>
      childrenNamed(nonVisual, name).flatMap((child) =>
        collectUnknownSidecars(child, NON_VISUAL_CHILDREN, nextId)
      )
    ),
    ...collectUnknownSidecars(properties, PROPERTY_CHILDREN, nextId)
  ]
}

const NON_VISUAL_CHILDREN = new Set(["ph", "stCxn", "endCxn"])
/**
 * `effectLst` counts as known because `collectEffectSidecars` looks through it; otherwise its
 * effects would be kept twice.
 */
const PROPERTY_CHILDREN = new Set([
  "xfrm",
  "prstGeom",
  "custGeom",
  "noFill",
  "solidFill",
  "gradFill",
  "blipFill",
  "pattFill",
  "grpFill",
  "ln",
  "effectLst"
])

/** Effects that have no record: unknown ones, and known ones that lack what they need. */
export function collectEffectSidecars(
  properties: XmlNode | undefined,
  effects: EffectList | undefined,
  nextId: SidecarIdFactory
): RawSidecar[] {
  const list = getChild(properties, "effectLst")
  return collectUnread(list, nextId, {
    outerShdw: effects?.outerShadow !== undefined,
    innerShdw: effects?.innerShadow !== undefined,
    glow: effects?.glow !== undefined,
    softEdge: effects?.softEdge !== undefined,
    reflection: effects?.reflection !== undefined
  })
}

/**
 * The effects are direct children of the blip, so unlike a shape's effects they need no list to be
 * looked up first.
 */
export function collectBlipEffectSidecars(
  blip: XmlNode | undefined,
  effects: BlipEffects | undefined,
  nextId: SidecarIdFactory
): RawSidecar[] {
  // Grayscale is a flag and has to be true to count as read; the others count as soon as they have
  // a value.
  return collectUnread(blip, nextId, {
    grayscl: effects?.grayscale === true,
    biLevel: effects?.biLevel !== undefined,
    blur: effects?.blur !== undefined,
    lum: effects?.lum !== undefined,
    duotone: effects?.duotone !== undefined,
    clrChange: effects?.clrChange !== undefined
  })
}

/** `wasRead` tells by name which of the known effects have a record. */
function collectUnread(
  parent: XmlNode | undefined,
  nextId: SidecarIdFactory,
  wasRead: Readonly<Record<string, boolean>>
): RawSidecar[] {
  const unread = Object.keys(wasRead).flatMap((name) => {
    // An effect that was read is not looked up again, and one that is absent from the XML yields
    // nothing.
    const effect = wasRead[name] ? undefined : getChild(parent, name)
    // The keys have no prefix, so "a:" is put back to give the name as written. No slot is passed,
    // so these sidecars have none.
    return effect === undefined ? [] : [sidecarOf(`a:${name}`, effect, nextId)]
  })
  // All known names are excluded here, read or not, so an unread effect appears once, through
  // `unread`.
  return [...collectUnknownSidecars(parent, new Set(Object.keys(wasRead)), nextId), ...unread]
}
