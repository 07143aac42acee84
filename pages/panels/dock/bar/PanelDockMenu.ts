import type { ReactNode } from "react"
import type { PanelBadge } from "../dock/PanelContribution.ts"

/** A collection that the page offers, such as the outputs of a session. */
export interface PanelDockMenu {
  readonly id: string
  readonly label: string
  readonly icon: ReactNode
  readonly badge?: PanelBadge | undefined
  readonly count: number
  /**
   * "dock" wants a button of its own, "overflow" has one only while it is open, "none" is listed
   * nowhere.
   */
  readonly presence: "dock" | "overflow" | "none"
  /** Stands beside the label, such as opening the collection as a panel. */
  readonly headerAction?: PanelDockMenuAction | undefined
  /** Names the search that finds the collection's items. */
  readonly searchSourceId?: string
  readonly items: readonly PanelDockMenuItem[]
}

export interface PanelDockMenuAction {
  readonly label: string
  readonly icon: ReactNode
  readonly onSelect: () => void
  readonly isPending?: boolean
}

/** The modifier keys that were down when an item was chosen. */
export type HeldKeys = Pick<MouseEvent, "ctrlKey" | "metaKey">

export interface PanelDockMenuItem {
  readonly key: string
  readonly icon?: ReactNode
  readonly title: string
  readonly subtitle?: string
  readonly tooltip?: string
  /** On a line of its own, unless it stands beside the title. */
  readonly detail?: ReactNode
  readonly isDetailInline?: boolean
  readonly status?: string
  readonly isFinished?: boolean
  /** Opens outside the app. */
  readonly isExternal?: boolean
  /** Always shown at the item's end. */
  readonly control?: ReactNode
  /** Left out where nothing opens. */
  readonly onSelect?: (held: HeldKeys) => void
}
