/**
 * What a dock shows is a tree: splits with two panes each, whose leaves are the page's own content,
 * once, and groups of tabs. Every operation on it is pure and gives back what it did not change.
 */
export type PanelLayoutNode = PanelPrimary | PanelGroup | PanelSplit

export interface PanelPrimary {
  readonly kind: "primary"
  readonly id: typeof PANEL_PRIMARY_NODE_ID
}

export interface PanelGroup {
  readonly kind: "group"
  readonly id: string
  /** Never empty. */
  readonly tabIds: readonly string[]
  readonly activeTabId: string
}

export interface PanelSplit {
  readonly kind: "split"
  readonly id: string
  /** "horizontal" puts `first` at the left of `second`, "vertical" above it. */
  readonly direction: "horizontal" | "vertical"
  /** The part of the length that `first` takes, between 0 and 1. */
  readonly ratio: number
  readonly first: PanelLayoutNode
  readonly second: PanelLayoutNode
}

/** One of the two places in a split. */
export type PanelSide = "first" | "second"

export const PANEL_PRIMARY_NODE_ID = "primary"

export const primaryNode: PanelPrimary = { kind: "primary", id: PANEL_PRIMARY_NODE_ID }
