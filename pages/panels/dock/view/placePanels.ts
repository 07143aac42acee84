import { findPanelGroup } from "../layout/findInLayout.ts"
import { primaryNode, type PanelLayoutNode, type PanelSplit } from "../layout/PanelLayoutNode.ts"
import type { PanelView } from "../layout/PanelView.ts"

/** A part of the dock, in fractions of it. */
export interface PanelBox {
  readonly start: number
  readonly top: number
  readonly width: number
  readonly height: number
}

export interface PanelPlaces {
  /** By the id of each leaf that is shown. */
  readonly panes: ReadonlyMap<string, PanelBox>
  readonly splits: readonly { readonly split: PanelSplit; readonly box: PanelBox }[]
}

const whole: PanelBox = { start: 0, top: 0, width: 1, height: 1 }

/**
 * Where each pane lies. They are drawn side by side, not one inside the other, so that no pane is
 * made anew when the tree around it changes.
 */
export function placePanels(root: PanelLayoutNode, view: PanelView): PanelPlaces {
  const panes = new Map<string, PanelBox>()
  const splits: PanelPlaces["splits"][number][] = []
  const place = (node: PanelLayoutNode, box: PanelBox): void => {
    if (node.kind !== "split") {
      panes.set(node.id, box)
      return
    }
    splits.push({ split: node, box })
    const [first, second] = halves(node, box)
    place(node.first, first)
    place(node.second, second)
  }
  place(shownNode(root, view), whole)
  return { panes, splits }
}

function shownNode(root: PanelLayoutNode, view: PanelView): PanelLayoutNode {
  if (view.kind === "layout") return root
  return (view.kind === "maximized" && findPanelGroup(root, view.groupId)) || primaryNode
}

function halves({ direction, ratio }: PanelSplit, box: PanelBox): readonly [PanelBox, PanelBox] {
  if (direction === "horizontal") {
    const width = box.width * ratio
    return [
      { ...box, width },
      { ...box, start: box.start + width, width: box.width - width }
    ]
  }
  const height = box.height * ratio
  return [
    { ...box, height },
    { ...box, top: box.top + height, height: box.height - height }
  ]
}

/** The place of an element; `topPx` leaves room above it. */
export function boxStyle({ start, top, width, height }: PanelBox, topPx = 0) {
  return {
    insetInlineStart: percent(start),
    top: `calc(${percent(top)} + ${topPx}px)`,
    width: percent(width),
    height: `calc(${percent(height)} - ${topPx}px)`
  }
}

function percent(fraction: number): string {
  return `${fraction * 100}%`
}
