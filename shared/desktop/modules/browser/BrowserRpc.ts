import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import { BrowserLayout, BrowserNavigationTarget, BrowserState } from "./BrowserState.ts"
import { SearchEngine } from "./searchEngines.ts"

/** One tab of the panel. Its history outlives the page that it shows. */
const tab = { instanceId: Schema.String }
/** This tab, when missing. */
const target = Schema.optionalKey(BrowserNavigationTarget)

/** The tab is not there any more, or the browser refused. The message is for the log. */
export class BrowserError extends Schema.TaggedError<BrowserError>()("BrowserError", {
  message: Schema.String
}) {}

const BrowserNavigation = Schema.Union([
  Schema.Struct({ status: Schema.Literal("navigated") }),
  /** No address: it can be looked up, once somebody has chosen a search engine. */
  Schema.Struct({ status: Schema.Literal("search"), query: Schema.String }),
  /** The message says what is wrong with what was typed. */
  Schema.Struct({ status: Schema.Literal("invalid"), message: Schema.String }),
  /** No tab could be opened for it. */
  Schema.Struct({ status: Schema.Literal("unavailable") })
])
export type BrowserNavigation = typeof BrowserNavigation.Type

const FoundInPage = Schema.Struct({
  /** The match that is shown, from 1; 0 when there is none. */
  activeMatchOrdinal: Schema.Int,
  matches: Schema.Int
})
export type FoundInPage = typeof FoundInPage.Type

/** What a page wants of the panel around it. */
const BrowserPanelRequest = Schema.Literals(["focus-address", "home", "find"])
export type BrowserPanelRequest = typeof BrowserPanelRequest.Type

/** The browser beside a conversation. */
export class BrowserRpc extends RpcGroup.make(
  /** The tab's page stays open as long as somebody follows this. */
  Rpc.make("State", { payload: tab, success: BrowserState, error: BrowserError, stream: true }),
  Rpc.make("PanelRequests", {
    payload: tab,
    success: BrowserPanelRequest,
    error: BrowserError,
    stream: true
  }),
  Rpc.make("SetLayout", { payload: { ...tab, layout: BrowserLayout } }),
  /** An address that a link or a command has. */
  Rpc.make("Open", { payload: { ...tab, url: Schema.String }, success: BrowserNavigation }),
  /** What somebody has typed into the address field. */
  Rpc.make("Navigate", {
    payload: { ...tab, input: Schema.String, target },
    success: BrowserNavigation
  }),
  Rpc.make("Search", {
    payload: {
      ...tab,
      query: Schema.String,
      searchEngine: SearchEngine,
      /** Later searches use it without a question. */
      remember: Schema.Boolean,
      target
    },
    success: BrowserNavigation
  }),
  Rpc.make("Steer", {
    payload: { ...tab, step: Schema.Literals(["back", "forward", "reload", "stop"]) }
  }),
  /** The picture of a page's icon as a data address, or null. */
  Rpc.make("LoadIcon", {
    payload: { pageUrl: Schema.String, icon: Schema.String },
    success: Schema.NullOr(Schema.String)
  }),
  /** In steps; 0 gives the page its own size again. */
  Rpc.make("Zoom", { payload: { ...tab, steps: Schema.Int } }),
  /** The keyboard goes to the page. */
  Rpc.make("FocusPage", { payload: tab }),
  /** An empty text ends the search. */
  Rpc.make("Find", {
    payload: { ...tab, text: Schema.String, isBackwards: Schema.Boolean }
  }),
  Rpc.make("Found", { payload: tab, success: FoundInPage, error: BrowserError, stream: true }),
  /** The tab was closed. Its history waits a while for it to be opened again. */
  Rpc.make("Close", { payload: tab }),
  /** Signs out of all websites, in all tabs. */
  Rpc.make("ClearData", { error: BrowserError })
) {}
