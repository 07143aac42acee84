/*
 * Measures a pane that is already in the DOM and glides it in along with the tab content over it,
 * which is no child of the pane and has to be moved separately.
 */
import { glide, runsRightToLeft } from "../../../base/design-system/index.ts"
import type { PanelPaneAtEdge } from "../layout/besidePrimary.ts"
import { intersect, measureLayout, readPanelFrame } from "./readPanelFrame.ts"

/** Moves a new pane, with what it shows, from beyond its edge to its place. */
export function slidePaneIn(root: HTMLElement, { nodeId, edge }: PanelPaneAtEdge): void {
  const frame = readPanelFrame(root)
  const pane = frame?.layout.querySelector(`[data-panel-group-id="${CSS.escape(nodeId)}"]`)
  if (!frame || !pane) return
  const box = frame.boxOf(pane)
  const { handle } = measureLayout(frame)
  const isMirrored = runsRightToLeft(root)
  const toEnd = edge === "right" ? 1 : edge === "left" ? -1 : 0
  const toBottom = edge === "bottom" ? 1 : edge === "top" ? -1 : 0
  // A pane 400px wide with a 1px line starts 401px to the right for the edge `right`, or at -401px
  // when mirrored.
  const x = toEnd * (isMirrored ? -1 : 1) * (box.width + handle)
  const y = toBottom * (box.height + handle)
  // Hidden tabs keep their boxes, so overlap alone would pick them too.
  const content = frame.surfaces.filter(
    (surface) =>
      surface.checkVisibility({ visibilityProperty: true }) && intersect(frame.boxOf(surface), box)
  )
  for (const part of [pane, ...content]) glide(part, x, y, "slow")
}
