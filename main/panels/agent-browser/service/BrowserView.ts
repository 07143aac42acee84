import type {
  BrowserLayout,
  BrowserNavigationTarget,
  BrowserPanelRequest,
  BrowserState
} from "#shared/desktop/modules/index.ts"
import type { SearchedView } from "../../../desktop/native-views/index.ts"
import type { BrowserHistory } from "./BrowserHistory.ts"
import type { BrowserInterruptReason } from "./BrowserOperationError.ts"
import type {
  BrowserAction,
  BrowserPageText,
  BrowserScrollOptions,
  BrowserScrollResult,
  BrowserSnapshotOptions,
  BrowserSnapshotResult
} from "./pageOperations.ts"

/** Makes the pages of all tabs. They share their cookies, and nothing with the app. */
export interface BrowserViewAdapter {
  /** The app's window has the keyboard. */
  readonly isHostFocused: () => boolean
  /** The text that the user has copied last, in whatever program. */
  readonly readCopied: () => Promise<string>
  /** Told when the page that draws the panels ends or loads again: it takes no leave. */
  readonly onPanelsGone: (listener: () => void) => () => void
  /** Loads the history's current entry, which the user may have asked for. */
  readonly create: (history: BrowserHistory, instanceId: string, isWanted: boolean) => BrowserView
  /** The picture of a page's icon as a data address, or null where it may not or cannot be shown. */
  readonly loadIcon: (pageUrl: string, icon: string) => Promise<string | null>
  /** Signs out everywhere, and forgets all that pages have stored. */
  readonly clearData: () => Promise<void>
}

export type BrowserViewEvent =
  /** The user has typed, clicked or navigated, not the agent: whatever the agent does here ends. */
  | { readonly _tag: "UserInteraction"; readonly kind: "Input" | "Navigation" }
  /** A link or a script wants a page. A view never opens windows. */
  | {
      readonly _tag: "NavigationRequested"
      readonly url: string
      readonly target: BrowserNavigationTarget
    }
  /** A key that was pressed in the page and means the panel. */
  | { readonly _tag: "PanelRequested"; readonly request: BrowserPanelRequest }

/**
 * The live page of a tab. Where a reason can be given, `user_takeover` says that the user wants it, and
 * any other one interrupts what the agent does on the page. Operations fail with a `BrowserOperationError`.
 */
export interface BrowserView {
  readonly isClosed: () => boolean
  /** False also while a dialog of the app lies over it. */
  readonly isVisible: () => boolean
  /** Null before there is one. */
  readonly history: () => BrowserHistory | null
  readonly state: () => BrowserState
  /** Each state that follows. */
  readonly subscribe: (listener: (state: BrowserState) => void) => () => void
  readonly subscribeEvents: (listener: (event: BrowserViewEvent) => void) => () => void

  readonly setLayout: (layout: BrowserLayout) => void
  /** Keys go to the page from now on. */
  readonly focus: () => void
  /** In steps; 0 gives the page its own size again. */
  readonly zoomBy: (steps: number) => void
  readonly search: SearchedView
  readonly close: () => void

  /** Settles with the load, whatever became of it. */
  readonly navigate: (url: string, reason?: BrowserInterruptReason) => Promise<void>
  readonly reload: (reason?: BrowserInterruptReason) => void
  readonly stop: (reason?: BrowserInterruptReason) => void
  readonly goBack: (reason?: BrowserInterruptReason) => void
  readonly goForward: (reason?: BrowserInterruptReason) => void

  /** Settles once the page can be read. */
  readonly ready?: (signal: AbortSignal) => Promise<void>
  readonly read: (signal: AbortSignal) => Promise<BrowserPageText>
  readonly snapshot?: (
    options: BrowserSnapshotOptions,
    signal: AbortSignal
  ) => Promise<BrowserSnapshotResult>
  readonly scroll?: (
    options: BrowserScrollOptions,
    signal: AbortSignal
  ) => Promise<BrowserScrollResult>
  readonly act?: (action: BrowserAction, signal: AbortSignal) => Promise<void>
  /** What a snapshot said of an element, for whoever has to allow an action on it. */
  readonly describeRef?: (ref: string, snapshotId?: string) => string | undefined
}
