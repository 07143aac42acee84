/*
 * Collects, as raw sidecars, the parts of a drawing's XML that its typed record does not hold.
 * Properties are judged by element name alone, against sets of known names. Effects are also
 * compared with the record already parsed from the same element, so parsing has to come first and
 * its result must be passed in.
 */
import {
  findInChildren,
  forEachChild,
  getChild,
  hasOtherChild,
  type XmlNode
} from "../../../office-files/index.ts"
import type { RawSidecar, SidecarIdFactory } from "../origin/RawSidecar.ts"
import { collectUnknownSidecars, sidecarOf } from "../origin/rawSidecars.ts"
import type { BlipEffects } from "../paint/BlipEffects.ts"
import type { EffectList } from "../paint/EffectList.ts"

/** What a drawing's non-visual properties and its shape properties say beyond its record, such as a link. */
export function collectPropertySidecars(
  nonVisual: XmlNode | undefined,
  properties: XmlNode | undefined,
  nextId: SidecarIdFactory
): readonly RawSidecar[] {
  // Hardly any drawing has a link or the like.
  const links = findInChildren(nonVisual, hasUnknown) && collectInChildren(nonVisual, nextId)
  // A known name is skipped here even if its reader failed. For fills, parseFill makes the raw
  // record itself; for effects, collectEffectSidecars looks inside "effectLst".
  const others = collectUnknownSidecars(properties, PROPERTY_CHILDREN, nextId)
  return links ? [...links, ...others] : others
}

/**
 * Turns false into undefined, so that a child with nothing unknown does not count as a find.
 */
const hasUnknown = (_: string, child: XmlNode): true | undefined =>
  hasOtherChild(child, NON_VISUAL_CHILDREN) || undefined

/**
 * Looks one level down: the unknown elements are sought inside each child of the non-visual
 * properties, not among those children themselves.
 */
function collectInChildren(nonVisual: XmlNode | undefined, nextId: SidecarIdFactory): RawSidecar[] {
  const lists: (readonly RawSidecar[])[] = []
  forEachChild(nonVisual, (_, child) =>
    lists.push(collectUnknownSidecars(child, NON_VISUAL_CHILDREN, nextId))
  )
  return lists.flat()
}

const NON_VISUAL_CHILDREN = new Set(["ph", "stCxn", "endCxn"])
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
): readonly RawSidecar[] {
  return collectUnread(getChild(properties, "effectLst"), EFFECT_FIELDS, effects, nextId)
}

/**
 * Picture effects are direct children of the blip, with no list element around them, so the blip
 * itself is the parent to search.
 */
export function collectBlipEffectSidecars(
  blip: XmlNode | undefined,
  effects: BlipEffects | undefined,
  nextId: SidecarIdFactory
): readonly RawSidecar[] {
  return collectUnread(blip, BLIP_EFFECT_FIELDS, effects, nextId)
}

/** The fields of the record by the names of the elements. */
const EFFECT_FIELDS: ReadonlyMap<string, keyof EffectList> = new Map([
  ["outerShdw", "outerShadow"],
  ["innerShdw", "innerShadow"],
  ["glow", "glow"],
  ["softEdge", "softEdge"],
  ["reflection", "reflection"]
])
/**
 * The keys also serve as the set of known names, so an effect added here needs a reader that fills
 * its field, or it stays raw.
 */
const BLIP_EFFECT_FIELDS: ReadonlyMap<string, keyof BlipEffects> = new Map([
  ["grayscl", "grayscale"],
  ["biLevel", "biLevel"],
  ["blur", "blur"],
  ["lum", "lum"],
  ["duotone", "duotone"],
  ["clrChange", "clrChange"]
])

/**
 * Runs two passes: first elements whose names are not in the map, then known ones whose field is
 * empty. A glow without a colour, for instance, leaves no glow in the record, so its element is
 * kept as "a:glow". With no record at all, every known effect present is kept.
 */
function collectUnread<Effects extends object>(
  parent: XmlNode | undefined,
  fields: ReadonlyMap<string, keyof Effects>,
  effects: Effects | undefined,
  nextId: SidecarIdFactory
): readonly RawSidecar[] {
  if (parent === undefined) return []
  // Copied because the collected list is readonly and the loop appends to it.
  const sidecars = [...collectUnknownSidecars(parent, fields, nextId)]
  for (const [name, field] of fields) {
    const effect = effects?.[field] ? undefined : getChild(parent, name)
    if (effect !== undefined) sidecars.push(sidecarOf(`a:${name}`, effect, nextId))
  }
  return sidecars
}
