import type { PanelSide, PanelSplit } from "./PanelLayoutNode.ts"

/** In a page that runs from right to left, "left" and "right" are mirrored when they are drawn. */
export type PanelEdge = "left" | "right" | "top" | "bottom"

/** The part of the primary's place that a new pane takes, by the edge where it opens. */
export const NEW_PANEL_SIZE: Readonly<Record<PanelEdge, number>> = {
  left: 0.42,
  right: 0.42,
  top: 0.35,
  bottom: 0.35
}

const MIN_RATIO = 0.1
const MAX_RATIO = 0.9

export function clampSplitRatio(ratio: number): number {
  return Math.min(MAX_RATIO, Math.max(MIN_RATIO, ratio))
}

export function edgeDirection(edge: PanelEdge): PanelSplit["direction"] {
  return edge === "left" || edge === "right" ? "horizontal" : "vertical"
}

/** The side of a split on which a pane at `edge` of the other one lies. */
export function edgeSide(edge: PanelEdge): PanelSide {
  return edge === "left" || edge === "top" ? "first" : "second"
}

export function paneEdge({ direction }: PanelSplit, side: PanelSide): PanelEdge {
  if (direction === "horizontal") return side === "first" ? "left" : "right"
  return side === "first" ? "top" : "bottom"
}

export function otherSide(side: PanelSide): PanelSide {
  return side === "first" ? "second" : "first"
}

/** The ratio of a split whose pane at `edge` takes the fraction `size` of it. */
export function edgeSplitRatio(edge: PanelEdge, size: number): number {
  return edgeSide(edge) === "first" ? size : 1 - size
}
