import { HATCH_SIZE, hatchWeight } from "../../../../metafile/index.ts"

export interface PatternContent {
  readonly size: number
  /** The marks of the foreground, one element. */
  readonly marks: string
}

/** The hatch of each preset. "cross" and "lgGrid" are the same. */
const hatches: ReadonlyMap<string, number> = new Map(
  Object.entries({
    horz: 0,
    vert: 1,
    dnDiag: 2,
    upDiag: 3,
    cross: 4,
    lgGrid: 4,
    diagCross: 5,
    pct5: 6,
    pct10: 7,
    pct20: 8,
    pct25: 9,
    pct30: 10,
    pct40: 11,
    pct50: 12,
    pct60: 13,
    pct70: 14,
    pct75: 15,
    pct80: 16,
    pct90: 17,
    ltDnDiag: 18,
    ltUpDiag: 19,
    dkDnDiag: 20,
    dkUpDiag: 21,
    wdDnDiag: 22,
    wdUpDiag: 23,
    ltVert: 24,
    ltHorz: 25,
    narVert: 26,
    narHorz: 27,
    dkVert: 28,
    dkHorz: 29,
    dashDnDiag: 30,
    dashUpDiag: 31,
    dashHorz: 32,
    dashVert: 33,
    smConfetti: 34,
    lgConfetti: 35,
    zigZag: 36,
    wave: 37,
    diagBrick: 38,
    horzBrick: 39,
    weave: 40,
    plaid: 41,
    divot: 42,
    dotGrid: 43,
    dotDmnd: 44,
    shingle: 45,
    trellis: 46,
    sphere: 47,
    smGrid: 48,
    smCheck: 49,
    lgCheck: 50,
    openDmnd: 51,
    solidDmnd: 52
  })
)

/** One tile of a preset pattern: the dots that show the foreground. */
export function getPatternContent(
  preset: string,
  color: string,
  opacity: string
): PatternContent | undefined {
  const hatch = hatches.get(preset)
  if (hatch === undefined) return undefined
  let dots = ""
  for (let y = 0; y < HATCH_SIZE; y++) {
    for (let x = 0; x < HATCH_SIZE; x++) {
      const start = x
      while (x < HATCH_SIZE && isForeground(hatch, x, y)) x++
      if (x > start) dots += `M${start} ${y}h${x - start}v1h${start - x}z`
    }
  }
  const marks = `<path fill="${color}"${opacity} shape-rendering="crispEdges" d="${dots}"/>`
  return { size: HATCH_SIZE, marks }
}

/** Some diagonals have soft edges, which a slide's patterns have not. */
function isForeground(hatch: number, x: number, y: number): boolean {
  return hatchWeight(hatch, x, y) > 128
}
