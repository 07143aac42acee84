import { Component, type RefObject } from "react"

export interface KeptPanelFocusProps {
  readonly root: RefObject<HTMLElement | null>
  /** Every change of it may take the focused element away. */
  readonly on: unknown
}

interface FocusBefore {
  readonly focused: HTMLElement
  readonly isOfPage: boolean
}

/**
 * When panels change, the focus stays where it is. If that has gone or is hidden, the focus falls to
 * the selected tab of the group that had it last, or to the page itself. What the page takes away from
 * itself at the same moment is its own matter. It is a class because React tells only classes when the
 * page is about to change.
 */
export class KeptPanelFocus extends Component<KeptPanelFocusProps> {
  override getSnapshotBeforeUpdate({ on }: KeptPanelFocusProps): FocusBefore | null {
    const focused = document.activeElement
    const isInside = on !== this.props.on && this.props.root.current?.contains(focused)
    if (!isInside || !(focused instanceof HTMLElement)) return null
    return { focused, isOfPage: focused.closest("[data-panel-primary]") !== null }
  }

  override componentDidUpdate(
    _props: KeptPanelFocusProps,
    _state: unknown,
    before: FocusBefore | null
  ): void {
    const root = this.props.root.current
    if (!root || !before) return
    const { focused, isOfPage } = before
    if (isOfPage && !focused.isConnected) return
    const now = document.activeElement
    if (now && now !== document.body && now.checkVisibility(strictly)) return
    const heirs = [
      focused,
      root.querySelector<HTMLElement>("[data-panel-focused] [role=tab][aria-selected=true]"),
      root.querySelector<HTMLElement>("[data-panel-primary]")
    ]
    heirs
      .find((heir) => heir?.isConnected && heir.checkVisibility(strictly))
      ?.focus({ preventScroll: true })
  }

  override render() {
    return null
  }
}

/** What stands in a hidden panel has its place, but nobody sees it. */
const strictly = { visibilityProperty: true, contentVisibilityAuto: true }
