import { Schema } from "effect"

// What the agent asks of a page, and what it gets. All lengths are UTF-16 units.

/** An element of a snapshot, and the snapshot that named it. */
const element = {
  /** As "e12". */
  ref: Schema.String,
  snapshotId: Schema.optionalKey(Schema.String)
}

export const BrowserSnapshotOptions = Schema.Struct({
  /** Only what is inside this element. */
  scopeRef: Schema.optionalKey(Schema.String),
  /** The snapshot that named `scopeRef`. */
  snapshotId: Schema.optionalKey(Schema.String),
  find: Schema.optionalKey(Schema.String),
  interactiveOnly: Schema.Boolean,
  viewportOnly: Schema.Boolean,
  /** Addresses of links. */
  includeUrls: Schema.optionalKey(Schema.Boolean),
  maxChars: Schema.Int
})
export type BrowserSnapshotOptions = typeof BrowserSnapshotOptions.Type

export const DEFAULT_BROWSER_SNAPSHOT_OPTIONS: BrowserSnapshotOptions = {
  interactiveOnly: false,
  viewportOnly: false,
  maxChars: 20_000
}

export const BrowserSnapshotResult = Schema.Struct({
  snapshotId: Schema.String,
  /** A line for each element; one that takes actions has its reference. */
  tree: Schema.String,
  /** Something was left out for room. */
  truncated: Schema.Boolean,
  refs: Schema.Array(Schema.String)
})
export type BrowserSnapshotResult = typeof BrowserSnapshotResult.Type

/** All text that the page shows. */
export interface BrowserPageText {
  readonly text: string
  /** The page had more. */
  readonly truncated: boolean
}

export const BrowserScrollOptions = Schema.Struct({
  direction: Schema.Literals(["up", "down", "left", "right"]),
  /** Of what is seen at once; one when missing. */
  pages: Schema.optionalKey(Schema.Finite),
  /** What scrolls; the page itself when missing. */
  ref: Schema.optionalKey(element.ref),
  snapshotId: element.snapshotId
})
export type BrowserScrollOptions = typeof BrowserScrollOptions.Type

/** Where it stands now and how far it goes, in pixels of the page. */
export const BrowserScrollResult = Schema.Struct({
  x: Schema.Finite,
  y: Schema.Finite,
  maxX: Schema.Finite,
  maxY: Schema.Finite
})
export type BrowserScrollResult = typeof BrowserScrollResult.Type

export const BrowserClick = Schema.Struct(element)
export const BrowserFill = Schema.Struct({
  /** What has the keyboard, when missing. In a list, the text chooses the entry. */
  ref: Schema.optionalKey(element.ref),
  snapshotId: element.snapshotId,
  text: Schema.String,
  /** Takes out first what was there. */
  clear: Schema.Boolean
})
/** As "Enter" or "Control+A". */
export const BrowserKeyPress = Schema.Struct({ key: Schema.String })

/** What the agent does on a page. */
export type BrowserAction =
  | ({ readonly kind: "click" } & typeof BrowserClick.Type)
  | ({ readonly kind: "fill" } & typeof BrowserFill.Type)
  | ({ readonly kind: "press" } & typeof BrowserKeyPress.Type)
