import { Schema } from "effect"

const BrowserAgentActivity = Schema.Struct({
  kind: Schema.Literals(["reading", "acting"]),
  /** What the panel says of it. */
  action: Schema.Literals(["opening", "reading", "inspecting", "scrolling", "clicking", "typing"])
})
/** What the assistant does on a page right now. */
export type BrowserAgentActivity = typeof BrowserAgentActivity.Type

/** What the panel knows of its page. */
export const BrowserState = Schema.Struct({
  /** "about:blank" while nothing was opened. */
  url: Schema.String,
  title: Schema.String,
  /** An address that the panel may show as it is. */
  favicon: Schema.NullOr(Schema.String),
  isLoading: Schema.Boolean,
  canGoBack: Schema.Boolean,
  canGoForward: Schema.Boolean,
  /** Out of reach, without a process, or without an answer. The next load ends each of them. */
  problem: Schema.NullOr(Schema.Literals(["failed", "crashed", "hanging"])),
  zoomPercent: Schema.Int,
  agentActivity: Schema.optionalKey(BrowserAgentActivity)
})
export type BrowserState = typeof BrowserState.Type

export const EMPTY_BROWSER_STATE: BrowserState = {
  url: "about:blank",
  title: "",
  favicon: null,
  isLoading: false,
  canGoBack: false,
  canGoForward: false,
  problem: null,
  zoomPercent: 100
}

/** Where the panel has left a place for the page, in pixels of the panel's own page. */
export const BrowserLayout = Schema.Struct({
  bounds: Schema.Struct({
    x: Schema.Finite,
    y: Schema.Finite,
    width: Schema.Finite,
    height: Schema.Finite
  }),
  /** The top left corner first, then clockwise. */
  cornerRadii: Schema.Array(Schema.Finite),
  visible: Schema.Boolean
})
export type BrowserLayout = typeof BrowserLayout.Type

/** Where an address opens, seen from the tab that wants it. */
export const BrowserNavigationTarget = Schema.Literals([
  "current-tab",
  "foreground-tab",
  "background-tab"
])
export type BrowserNavigationTarget = typeof BrowserNavigationTarget.Type
