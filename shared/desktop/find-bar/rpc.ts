import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

const FindBarEvent = Schema.Union([
  Schema.TaggedStruct("Shown", {}),
  Schema.TaggedStruct("Hidden", {}),
  /** The match that is shown, from 1, and how many there are. */
  Schema.TaggedStruct("Found", { activeMatchOrdinal: Schema.Int, matches: Schema.Int })
])
export type FindBarEvent = typeof FindBarEvent.Type

/** What the bar that finds text in the window asks of the main process. */
export class FindBarRpcs extends RpcGroup.make(
  Rpc.make("findBar.events", { success: FindBarEvent, stream: true }),
  /** For the page that has the focus. */
  Rpc.make("findBar.open"),
  /** The next match, or the first of another text. An empty text ends the search. */
  Rpc.make("findBar.find", { payload: { text: Schema.String, isBackwards: Schema.Boolean } }),
  Rpc.make("findBar.close")
) {}
