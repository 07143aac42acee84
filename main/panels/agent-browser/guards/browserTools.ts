/*
 * Declares what the agent may send to each browser tool and what it gets back. The input schemas
 * share an optional `pageId` and take most other fields from the page operations, so that a change
 * there reaches the tools. `browserTools` joins them with names, descriptions and outputs; the
 * names have to match the keys of `calls` in `makeBrowserAgentTools`, which does the work.
 */
import { Schema } from "effect"
import type { ModuleAgentTool } from "../../modules/index.ts"
import {
  BrowserClick,
  BrowserFill,
  BrowserKeyPress,
  BrowserScrollOptions,
  BrowserScrollResult,
  BrowserSnapshotOptions,
  BrowserSnapshotResult
} from "../service/pageOperations.ts"

/** How much of a page the agent reads at once, in UTF-16 units. */
export const READ_CHARS = 20_000
/**
 * The most that an agent may ask for in one call, five times what it gets when it names no size.
 */
const MOST_CHARS = 100_000

const page = { pageId: Schema.optionalKey(Schema.String) }
/**
 * A chunk of one unit can come out empty before a character that takes two, and a reader who goes
 * on from its end would stay there. The minimum of 100 rules that out.
 */
const maxChars = Schema.optionalKey(
  Schema.Int.check(Schema.isBetween({ minimum: 100, maximum: MOST_CHARS }))
)

/** The page that was meant, as it is afterwards. */
const shownPage = { pageId: Schema.String, url: Schema.String, title: Schema.String }

/**
 * The schema accepts "goto" without `url`. The call itself parses the address before it looks for
 * a page.
 */
export const NavigateInput = Schema.Struct({
  ...page,
  action: Schema.Literals(["goto", "back", "forward", "reload"]),
  /** For "goto". */
  url: Schema.optionalKey(Schema.String)
})

export const ReadInput = Schema.Struct({
  ...page,
  offset: Schema.optionalKey(Schema.Int.check(Schema.isGreaterThanOrEqualTo(0))),
  maxChars
})

/**
 * Taken one by one because the two switches are declared anew as optional. The call fills in what
 * is left out from the default options.
 */
const { scopeRef, snapshotId, find, includeUrls } = BrowserSnapshotOptions.fields
export const SnapshotInput = Schema.Struct({
  ...page,
  scopeRef,
  snapshotId,
  find,
  interactiveOnly: Schema.optionalKey(Schema.Boolean),
  viewportOnly: Schema.optionalKey(Schema.Boolean),
  includeUrls,
  maxChars
})

export const ScrollInput = Schema.Struct({ ...page, ...BrowserScrollOptions.fields })
export const ClickInput = Schema.Struct({ ...page, ...BrowserClick.fields })
/**
 * `clear` stands after the spread, so this optional one wins. The call takes it as true when it is
 * missing.
 */
export const FillInput = Schema.Struct({
  ...page,
  ...BrowserFill.fields,
  clear: Schema.optionalKey(Schema.Boolean)
})
export const PressInput = Schema.Struct({ ...page, ...BrowserKeyPress.fields })

/**
 * `problem` is left out altogether when there is none, and is never null here.
 */
const ShownPage = Schema.Struct({
  ...shownPage,
  problem: Schema.optionalKey(Schema.Literals(["failed", "crashed", "hanging"]))
})

/**
 * Added to each description, and has to agree with how `findPage` chooses.
 */
const which = "Without pageId it works on the page that is open, if there is only one."

/** What agents can do with pages. `desktop-panels.open_tab` opens one, with the kind "browser". */
export const browserTools: readonly ModuleAgentTool[] = [
  {
    name: "navigate",
    description: `Takes a page of the browser beside this conversation to an address, or back, forward, or loads it again. ${which}`,
    input: NavigateInput,
    output: ShownPage
  },
  {
    name: "read",
    description: `Reads the text of a page. A long one comes in parts: go on with the end of the last as the offset. ${which}`,
    input: ReadInput,
    output: Schema.Struct({
      ...shownPage,
      offset: Schema.Int,
      end: Schema.Int,
      text: Schema.String,
      /** There is more to read after the end. */
      hasMore: Schema.Boolean,
      /** The page has more text than anybody can read here. */
      truncated: Schema.Boolean
    })
  },
  {
    name: "snapshot",
    description: `Lists the elements of a page. Those that can be clicked or filled in have a ref, such as e12, for the other tools. ${which}`,
    input: SnapshotInput,
    output: Schema.Struct({ ...shownPage, ...BrowserSnapshotResult.fields })
  },
  {
    name: "scroll",
    description: `Scrolls a page, or an element in it. The user has to see the page. ${which}`,
    input: ScrollInput,
    output: Schema.Struct({ ...shownPage, ...BrowserScrollResult.fields })
  },
  {
    name: "click",
    description: `Clicks an element of a snapshot. The user has to see the page. ${which}`,
    input: ClickInput,
    output: ShownPage
  },
  {
    name: "fill",
    description: `Types into a field of a snapshot, or chooses an entry of a list by its text. It replaces what was there unless clear is false. The user has to see the page. ${which}`,
    input: FillInput,
    output: ShownPage
  },
  {
    name: "press",
    description: `Presses a key on a page, such as Enter or Control+A. The user has to see the page. ${which}`,
    input: PressInput,
    output: ShownPage
  }
]
