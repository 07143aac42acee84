import type { ClipDomain, ClipRegion, ClipShape } from "./ClipRegion.ts"
import { rectClipShape } from "./clipShapes.ts"
import { scanlineCombine, type CombineOp } from "./scanlineRegions.ts"

export interface CombinedClip {
  readonly region: ClipRegion | null
  /** False when the result reaches beyond what could be held. */
  readonly exact: boolean
}

/** The intersection of two regions; null is everything. */
export function concatClip(a: ClipRegion | null, b: ClipRegion | null): ClipRegion | null {
  if (!a || !b) return a ?? b
  const last = a.at(-1)
  const [only, ...others] = b
  // Pictures narrow their clip thousands of times, mostly from rectangle to rectangle.
  const met = last && only && others.length === 0 ? meetingRect(last, only) : null
  return met ? [...a.slice(0, -1), met] : [...a, ...b]
}

function meetingRect(one: ClipShape, other: ClipShape): ClipShape | null {
  const a = uprightRect(one)
  const b = uprightRect(other)
  if (!a || !b) return null
  const x = Math.max(a.x, b.x)
  const y = Math.max(a.y, b.y)
  const w = Math.min(a.x + a.w, b.x + b.w) - x
  const h = Math.min(a.y + a.h, b.y + b.h) - y
  return w > 0 && h > 0 ? rectClipShape(x, y, w, h) : rectClipShape(x, y, 0, 0)
}

function uprightRect({ cmds }: ClipShape): ClipDomain | null {
  const [cmd] = cmds
  if (cmds.length !== 1 || cmd?.op !== "rect") return null
  return {
    x: Math.min(cmd.x, cmd.x + cmd.w),
    y: Math.min(cmd.y, cmd.y + cmd.h),
    w: Math.abs(cmd.w),
    h: Math.abs(cmd.h)
  }
}

/** `current` op `incoming`, where null is everything. Shapes stay exact where the operation allows it. */
export function combineClipRegions(
  current: ClipRegion | null,
  incoming: ClipRegion | null,
  op: CombineOp,
  domain?: ClipDomain
): CombinedClip {
  if (op === "replace") return { region: incoming, exact: true }
  if (op === "intersect") return { region: concatClip(current, incoming), exact: true }
  if (op === "exclude" && domain && incoming?.length === 1 && incoming[0]!.simple) {
    return { region: concatClip(current, [outside(incoming[0]!, domain)]), exact: true }
  }
  return scanlineCombine(current, incoming, op, domain)
}

/** All of the domain but the shape. */
function outside({ cmds }: ClipShape, { x, y, w, h }: ClipDomain): ClipShape {
  return { cmds: [{ op: "rect", x, y, w, h }, ...cmds], fillRule: "evenodd", simple: false }
}
