/*
 * Turns path data into a polyline that can be measured as straight segments. The loop walks the
 * records of parsePathData, while x and y hold the current place, from which the next command
 * starts.
 */
import { flattenArc } from "./flattenArc.ts"
import { parsePathData } from "./parsePathData.ts"

const curveSteps = 8

/** Points along a path as a flat list of x and y. Knows the commands M, L, H, V, C, Q, A and Z. */
export function flattenPath(path: string): number[] {
  const data = parsePathData(path)
  const points: number[] = []
  let [x, y, startX, startY] = [0, 0, 0, 0]
  const go = (toX: number, toY: number) => {
    points.push(toX, toY)
    x = toX
    y = toY
  }
  for (let at = 0; at < data.length;) {
    const command = String.fromCharCode(data[at]!)
    const numbers = data.slice(at + 2, at + 2 + data[at + 1]!)
    // A record is the code, the count and the numbers: M with 10 and 10 takes four places.
    at += 2 + numbers.length
    const size = { M: 2, L: 2, H: 1, V: 1, C: 6, Q: 4, A: 7 }[command] ?? 0
    if (command === "Z") go(startX, startY)
    if (size === 0) continue
    // Further full sets repeat the command, so L with four numbers gives two points. An incomplete
    // rest is dropped.
    for (let first = 0; first + size <= numbers.length; first += size) {
      const [a, b, c, d, e, f, g] = numbers.slice(first, first + size) as [
        ...[number, number, number, number, number, number, number]
      ]
      if (command === "H") go(a, y)
      else if (command === "V") go(x, a)
      else if (command === "C") sample((t) => [cubic(x, a, c, e, t), cubic(y, b, d, f, t)], [e, f])
      else if (command === "Q")
        sample((t) => [quadratic(x, a, c, t), quadratic(y, b, d, t)], [c, d])
      else if (command === "A") {
        // This appends to the points but leaves x and y alone, so they are set here, to the end as
        // written and free of rounding.
        flattenArc(points, { x, y }, [a, b], d === 1, e === 1, { x: f, y: g })
        x = f
        y = g
      } else {
        go(a, b)
        if (command === "M" && first === 0) [startX, startY] = [a, b]
      }
    }
  }
  return points

  function sample(
    pointAt: (t: number) => readonly [number, number],
    end: readonly [number, number]
  ): void {
    // Pushes without go, since pointAt still reads x and y as the start of the curve. Only the
    // exact end moves them.
    for (let step = 1; step < curveSteps; step++) points.push(...pointAt(step / curveSteps))
    go(...end)
  }
}

const cubic = (a: number, b: number, c: number, d: number, t: number): number => {
  const u = 1 - t
  return u * u * u * a + 3 * u * u * t * b + 3 * u * t * t * c + t * t * t * d
}
const quadratic = (a: number, b: number, c: number, t: number): number => {
  const u = 1 - t
  return u * u * a + 2 * u * t * b + t * t * c
}
