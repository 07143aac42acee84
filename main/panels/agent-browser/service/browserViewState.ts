/*
 * Turns stored data of unknown shape into the tabs' histories. The current form is tried first,
 * then the older one with a single address per tab; data that fits neither gives an empty record.
 */
import { Option, Schema } from "effect"
import { BrowserHistory, browserHistoryForUrl } from "./BrowserHistory.ts"

/** The histories of all tabs, as they are kept for the next start. */
export const BrowserViewState = Schema.Struct({
  version: Schema.Literal(2),
  histories: Schema.Record(Schema.String, BrowserHistory)
})
export type BrowserViewState = typeof BrowserViewState.Type

/** Before there were histories. */
const LegacyViewState = Schema.Struct({ urls: Schema.Record(Schema.String, Schema.String) })

const decode = Schema.decodeUnknownOption(BrowserViewState)
const decodeLegacy = Schema.decodeUnknownOption(LegacyViewState)

export function restoreBrowserViewState(stored: unknown): BrowserViewState {
  // One malformed history fails the whole decode, so the valid ones beside it are dropped too.
  return Option.getOrElse(decode(stored), () => {
    const urls = Option.match(decodeLegacy(stored), {
      onNone: () => ({}),
      onSome: ({ urls }) => urls
    })
    const histories = Object.entries(urls).map(([id, url]) => [id, browserHistoryForUrl(url)])
    return { version: 2, histories: Object.fromEntries(histories) }
  })
}
