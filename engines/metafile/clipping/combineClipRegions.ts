import type { ClipDomain, ClipRegion, ClipShape } from "../geometry/ClipRegion.ts"
import type { WorkBudget } from "../surface/WorkBudget.ts"
import { rectClipShape, uprightBox } from "./clipShapes.ts"
import { scanlineCombine, type CombineOp } from "./scanlineRegions.ts"

export interface CombinedClip {
  readonly region: ClipRegion | null
  /** False when the result reaches beyond what could be held. */
  readonly exact: boolean
}

/** The intersection of two regions; null is everything. */
export function concatClip(a: ClipRegion | null, b: ClipRegion | null): ClipRegion | null {
  return a && b ? b.reduce(narrowed, a) : (a ?? b)
}

/** Pictures narrow their clip thousands of times, mostly from rectangle to rectangle. */
function narrowed(region: ClipRegion, shape: ClipShape): ClipRegion {
  const box = uprightBox(shape)
  const at = box ? region.findIndex((other) => uprightBox(other) !== null) : -1
  const other = at < 0 ? null : uprightBox(region[at]!)
  if (box && other) {
    const met = meetingBox(box, other)
    return isSameBox(met, other)
      ? region
      : region.with(at, rectClipShape(met.x, met.y, met.w, met.h))
  }
  const last = region.at(-1)
  return last && isSameShape(last, shape) ? region : [...region, shape]
}

function meetingBox(a: ClipDomain, b: ClipDomain): ClipDomain {
  const x = Math.max(a.x, b.x)
  const y = Math.max(a.y, b.y)
  const w = Math.min(a.x + a.w, b.x + b.w) - x
  const h = Math.min(a.y + a.h, b.y + b.h) - y
  return w > 0 && h > 0 ? { x, y, w, h } : { x, y, w: 0, h: 0 }
}

function isSameBox(a: ClipDomain, b: ClipDomain): boolean {
  return a.x === b.x && a.y === b.y && a.w === b.w && a.h === b.h
}

function isSameShape(one: ClipShape, other: ClipShape): boolean {
  return (
    one.fillRule === other.fillRule &&
    one.cmds.length === other.cmds.length &&
    one.cmds.every((cmd, index) => {
      const values = Object.values(other.cmds[index]!)
      return Object.values(cmd).every((value, field) => value === values[field])
    })
  )
}

/**
 * `current` op `incoming`, where null is everything. Shapes stay exact where the operation allows it; all
 * else is combined on whole pixels, as long as the budget has room for it.
 */
export function combineClipRegions(
  current: ClipRegion | null,
  incoming: ClipRegion | null,
  op: CombineOp,
  domain?: ClipDomain,
  budget?: WorkBudget
): CombinedClip {
  if (op === "replace") return { region: incoming, exact: true }
  if (op === "intersect") return { region: concatClip(current, incoming), exact: true }
  if (op === "union" && !(current && incoming)) return { region: null, exact: true }
  if (op === "exclude" && domain && incoming?.length === 1 && incoming[0]!.simple) {
    return { region: concatClip(current, [outside(incoming[0]!, domain)]), exact: true }
  }
  return scanlineCombine(current, incoming, op, domain, budget)
}

/** All of the domain but the shape. */
function outside({ cmds }: ClipShape, { x, y, w, h }: ClipDomain): ClipShape {
  return { cmds: [{ op: "rect", x, y, w, h }, ...cmds], fillRule: "evenodd", simple: false }
}
