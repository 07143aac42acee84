import { mulDiv, mulDivGdi } from "./fixedPoint.ts"
import { TAG, type Zone } from "./Zone.ts"

/** Moves the points that no instruction touched with their touched neighbours on the contour. */
export function interpolateUntouched(zone: Zone, alongX: boolean, gdiMath: boolean): void {
  const org = alongX ? zone.orgX : zone.orgY
  const cur = alongX ? zone.curX : zone.curY
  const orus = alongX ? zone.orusX : zone.orusY
  const touched = alongX ? TAG.touchedX : TAG.touchedY
  let first = 0
  for (const last of zone.endPts) {
    let start = first
    while (start <= last && !(zone.tags[start]! & touched)) start++
    if (start <= last) {
      let before = start
      for (let point = start + 1; point <= last; point++) {
        if (!(zone.tags[point]! & touched)) continue
        iupInterpolate(org, cur, orus, before + 1, point - 1, before, point, gdiMath)
        before = point
      }
      // The rest lies between the last touched point and, around the end, the first.
      iupInterpolate(org, cur, orus, before + 1, last, before, start, gdiMath)
      iupInterpolate(org, cur, orus, first, start - 1, before, start, gdiMath)
    }
    first = last + 1
  }
}

/** One axis of the points `p1` to `p2`, which lie between two touched ones. */
export function iupInterpolate(
  orgs: Int32Array,
  curs: Int32Array,
  orus: Int32Array,
  p1: number,
  p2: number,
  ref1: number,
  ref2: number,
  gdiMath: boolean
): void {
  if (p1 > p2) return
  const [low, high] = orus[ref1]! <= orus[ref2]! ? [ref1, ref2] : [ref2, ref1]
  const lowMove = curs[low]! - orgs[low]!
  const highMove = curs[high]! - orgs[high]!
  const range = orus[high]! - orus[low]!
  const curRange = curs[high]! - curs[low]!
  const isFlat = range === 0 || curRange === 0
  const scale = gdiMath ? mulDivGdi : mulDiv
  for (let point = p1; point <= p2; point++) {
    const org = orgs[point]!
    if (org <= orgs[low]!) curs[point] = org + lowMove
    else if (org >= orgs[high]!) curs[point] = org + highMove
    else {
      const inside = isFlat ? 0 : scale(orus[point]! - orus[low]!, curRange, range)
      curs[point] = curs[low]! + inside
    }
  }
}
