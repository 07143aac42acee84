import { useLayoutEffect, useState, type RefObject } from "react"
import { SivoSlide } from "../../../base/design-system/index.ts"
import type { PanelPaneAtEdge } from "../layout/besidePrimary.ts"
import { findClosingSplit, findOpenedPane } from "../layout/comparePanelStates.ts"
import type { PanelState } from "../layout/PanelState.ts"
import type { PanelView } from "../layout/PanelView.ts"
import { slidePaneIn } from "./slidePaneIn.ts"

export interface PanelSlideProps {
  readonly root: RefObject<HTMLElement | null>
  readonly state: PanelState
  readonly view: PanelView
}

interface Slides {
  readonly state: PanelState
  readonly view: PanelView
  readonly count: number
  readonly opened: PanelPaneAtEdge | null
}

/**
 * Lets a new pane come in from its edge, and the others make room. What people drag is at its place
 * already, and a pane that closes leaves at once.
 */
export function PanelSlide({ root, state, view }: PanelSlideProps) {
  const [last, setLast] = useState<Slides>({ state, view, count: 0, opened: null })
  if (last.state !== state || last.view !== view) {
    const opened = findOpenedPane(last.state, state)
    const isSlide =
      opened !== null ||
      last.view.kind !== view.kind ||
      findClosingSplit(last.state, state) !== null
    setLast({ state, view, count: last.count + (isSlide ? 1 : 0), opened: opened ?? last.opened })
  }
  const { count, opened } = last
  useLayoutEffect(() => {
    if (opened && root.current) slidePaneIn(root.current, opened)
  }, [root, opened])
  return <SivoSlide root={root} on={count} />
}
