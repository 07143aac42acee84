import type { WorkBudget } from "../surface/WorkBudget.ts"
import { compositeRowOf } from "./compositeRow.ts"
import type { Shader } from "./paints.ts"
import type { VisitBand } from "./scanBands.ts"
import type { SoftwareRasterCanvas } from "./SoftwareRasterCanvas.ts"

/**
 * Costs in pixels that are mixed with a colour: of one that is only filled, of one that is filled in memory
 * too large for the processor to keep at hand, and of each run besides.
 */
const FILLED = 1 / 200
const FILLED_FAR = 1 / 48
const LARGE = 1 << 20
const RUN = 2
/** Of one that gets a colour of its own, and of one under another operation than "source-over". */
const SHADED = 3
const BLENDED = 3
const OPAQUE = 255

export interface Painter {
  /** Paints some rows where the runs cover them. They must lie on the surface. */
  readonly paintBand: VisitBand
  /** Paints a part of one pixel, from 0 to 1, if that lies on the surface. */
  readonly paintPixel: (x: number, y: number, weight: number) => void
}

/** Paints with one paint under one composite operation, as long as the budget lasts. */
export function createPainter(
  canvas: SoftwareRasterCanvas,
  shader: Shader,
  globalAlpha: number,
  operation: string,
  budget: WorkBudget | null
): Painter {
  const { data, words, width, height } = canvas
  const composite = compositeRowOf(operation)
  const colors = new Float64Array("solid" in shader ? 4 : width * 4)
  const step = "solid" in shader ? 0 : 4
  const mixed = (step === 0 ? 1 : SHADED) * (operation === "source-over" ? 1 : BLENDED)
  const filled = words.length > LARGE ? FILLED_FAR : FILLED
  let word: number | null = null
  if ("solid" in shader) {
    for (let i = 0; i < 4; i++) colors[i] = shader.solid[i]! * globalAlpha
    if (operation === "source-over" && colors[3] === OPAQUE) word = asWord(colors)
  }

  const paintRow = (y: number, x0: number, x1: number, weight: number) => {
    const count = x1 - x0
    if ("shadeRow" in shader) {
      shader.shadeRow(x0, y, count, colors)
      if (globalAlpha < 1) for (let i = 0; i < count * 4; i++) colors[i]! *= globalAlpha
    }
    composite(data, (y * width + x0) * 4, count, colors, step, weight)
  }

  const paintBand: VisitBand = (y0, y1, runs) => {
    const { numbers } = runs
    for (let at = 0, end = runs.length * 3; at < end; at += 3) {
      const x0 = numbers[at]!
      const x1 = numbers[at + 1]!
      const coverage = numbers[at + 2]!
      const isFilled = word !== null && coverage === OPAQUE
      const cost = (y1 - y0) * (RUN + (x1 - x0) * (isFilled ? filled : mixed))
      if (budget && !budget.takePixels(cost)) return
      if (isFilled && x1 - x0 === width) {
        words.fill(word!, y0 * width, y1 * width)
        continue
      }
      for (let y = y0; y < y1; y++) {
        if (isFilled) words.fill(word!, y * width + x0, y * width + x1)
        else paintRow(y, x0, x1, coverage / 255)
      }
    }
  }
  return {
    paintBand,
    paintPixel: (x, y, weight) => {
      if (!(weight > 0 && x >= 0 && y >= 0 && x < width && y < height)) return
      if (word !== null && weight === 1) words[y * width + x] = word
      else paintRow(y, x, x + 1, weight)
    }
  }
}

/** A colour as the number that a pixel's four bytes make on this machine. */
function asWord(colors: Float64Array): number {
  return new Uint32Array(Uint8ClampedArray.from(colors).buffer)[0]!
}
