/*
 * Maps the child element of a "transition" to a typed effect. The element's name picks the case,
 * and its attributes are matched against fixed lists of values, so an unknown value can't reach
 * the result.
 */
import {
  elementKeys,
  getAttr,
  getChild,
  isTrue,
  localName,
  numericAttr,
  type XmlNode
} from "../../../office-files/index.ts"
import type { TransitionEffect } from "./SlideTransition.ts"

/**
 * The order matters in these lists: the first value stands in for a missing or unknown attribute.
 * "strips" without a "dir" goes "lu", and "split" goes "out".
 */
const SIDES = ["l", "r", "u", "d"] as const
const CORNERS = ["lu", "ru", "ld", "rd"] as const
const ORIENTATIONS = ["horz", "vert"] as const
const WAYS = ["out", "in"] as const
/** A wheel with more spokes than this would show nothing but lines. */
const MAX_SPOKES = 32

/** Nothing for an effect without a reader; "none" when the slide just changes. */
export function parseEffect(transition: XmlNode): TransitionEffect | undefined {
  // Sound and extensions may stand beside the effect and are none themselves, so the first other
  // child is taken.
  const name = elementKeys(transition)
    .map(localName)
    .find((child) => child !== "sndAc" && child !== "extLst")
  if (name === undefined) return { kind: "none" }
  const effect = getChild(transition, name)
  /** The first value is what an effect does that doesn't say. */
  const oneOf = <Value extends string>(attribute: string, values: readonly Value[]): Value =>
    values.find((value) => value === getAttr(effect, attribute)) ?? values[0]!
  switch (name) {
    case "circle":
    case "diamond":
    case "dissolve":
    case "newsflash":
    case "plus":
    case "random":
    case "wedge":
      return { kind: name }
    case "cut":
    case "fade":
      return { kind: name, throughBlack: isTrue(getAttr(effect, "thruBlk")) }
    case "wipe":
    case "push":
      return { kind: name, direction: oneOf("dir", SIDES) }
    case "cover":
    case "pull":
      return { kind: name, direction: oneOf("dir", [...SIDES, ...CORNERS]) }
    case "strips":
      return { kind: name, direction: oneOf("dir", CORNERS) }
    case "blinds":
    case "checker":
    case "comb":
    case "randomBar":
      // These keep their orientation in "dir", whereas "split" has it in "orient" and uses "dir"
      // for in or out.
      return { kind: name, orientation: oneOf("dir", ORIENTATIONS) }
    case "split":
      return {
        kind: name,
        orientation: oneOf("orient", ORIENTATIONS),
        direction: oneOf("dir", WAYS)
      }
    case "wheel": {
      // Four spokes when none are given; otherwise whole and from 1 to 32, so 0 becomes 1 and 100
      // becomes 32.
      const spokes = Math.floor(numericAttr(effect, "spokes") ?? 4)
      return { kind: name, spokes: Math.min(MAX_SPOKES, Math.max(1, spokes)) }
    }
    case "zoom":
      return { kind: name, direction: oneOf("dir", WAYS) }
    default:
      return undefined
  }
}
