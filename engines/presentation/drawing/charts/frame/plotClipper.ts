import type { ChartValueAxis } from "../../../reading/charts/ChartModel.ts"
import { createId } from "../../markup/createId.ts"
import { round } from "../../markup/round.ts"

export interface PlotClipper {
  /** To stand before the plot. */
  readonly defs: string
  readonly clip: (content: string) => string
}

/** Values can only leave the plot when the file says where an axis ends. */
export function plotClipper(
  axes: readonly ChartValueAxis[],
  x: number,
  y: number,
  w: number,
  h: number
): PlotClipper {
  if (axes.every(({ min, max }) => min === undefined && max === undefined)) {
    return { defs: "", clip: (content) => content }
  }
  const id = createId("chart-plot")
  const rect = `<rect x="${round(x)}" y="${round(y)}" width="${round(w)}" height="${round(h)}"/>`
  return {
    defs: `<defs><clipPath id="${id}">${rect}</clipPath></defs>`,
    clip: (content) => (content === "" ? "" : `<g clip-path="url(#${id})">${content}</g>`)
  }
}
