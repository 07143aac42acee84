import { Component, type ReactNode, type RefObject } from "react"
import { blockPositionsIn, movedBy, type BlockPosition } from "../../../bots/documents/index.ts"

interface KeptLineProps {
  readonly place: RefObject<HTMLElement | null>
  /** What is shown there. Null while its user writes: they go their own way. */
  readonly text: string | null
  readonly children: ReactNode
}

/** Whoever reads keeps their line when the text around it is another one. */
export class KeptLine extends Component<KeptLineProps> {
  override getSnapshotBeforeUpdate({ text }: KeptLineProps): readonly BlockPosition[] | null {
    const scroller = scrollerIn(this.props.place.current)
    const isSame = this.props.text === text || this.props.text === null || text === null
    // At the beginning the beginning is read.
    return isSame || !scroller || scroller.scrollTop === 0 ? null : blockPositionsIn(scroller)
  }

  override componentDidUpdate(
    _props: unknown,
    _state: unknown,
    before: readonly BlockPosition[] | null
  ): void {
    const scroller = before && scrollerIn(this.props.place.current)
    if (scroller) scroller.scrollTop += movedBy(before, blockPositionsIn(scroller))
  }

  override render(): ReactNode {
    return this.props.children
  }
}

/** The part that scrolls, around the text. */
function scrollerIn(place: HTMLElement | null): HTMLElement | null {
  const text = place?.querySelector(".markdown") ?? null
  for (let box = text?.parentElement; box && box !== place; box = box.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(box).overflowY)) return box
  }
  return null
}
