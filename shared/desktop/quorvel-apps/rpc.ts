import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

const ViewPlace = Schema.Struct({
  x: Schema.Finite,
  y: Schema.Finite,
  width: Schema.Finite,
  height: Schema.Finite,
  /** The top left corner first, then clockwise. */
  cornerRadii: Schema.Array(Schema.Finite)
})
/** In the page's own pixels. */
export type ViewPlace = typeof ViewPlace.Type

const AppViewStatus = Schema.Literals([
  "loading",
  "shown",
  /** Out of reach, or its process has ended. */
  "failed",
  /** Its page does not answer, and may again. */
  "hanging",
  /** The address is not that of an app. */
  "refused"
])
export type AppViewStatus = typeof AppViewStatus.Type

const QuorvelAppWebMcpTool = Schema.Struct({
  viewId: Schema.String,
  name: Schema.String,
  title: Schema.String,
  description: Schema.String,
  /** Null where there is none. */
  inputSchema: Schema.Json,
  outputSchema: Schema.Json
})
/** A tool that an open app offers to the assistant. */
export type QuorvelAppWebMcpTool = typeof QuorvelAppWebMcpTool.Type

const QuorvelAppWebMcpCall = Schema.Struct({
  viewId: Schema.String,
  name: Schema.String,
  input: Schema.Json
})
export type QuorvelAppWebMcpCall = typeof QuorvelAppWebMcpCall.Type

/** Named as the errors of WebMCP are. */
export class QuorvelAppWebMcpFailed extends Schema.TaggedError<QuorvelAppWebMcpFailed>()(
  "QuorvelAppWebMcpFailed",
  { name: Schema.String }
) {}

/** The service's web apps, each in a view over the page, and the tools that they offer. */
export class QuorvelAppRpcs extends RpcGroup.make(
  /** The view is open as long as somebody follows this. */
  Rpc.make("quorvelApps.view", {
    payload: {
      viewId: Schema.String,
      url: Schema.String,
      /** Each person's apps have their own cookies. */
      userId: Schema.String
    },
    success: AppViewStatus,
    stream: true
  }),
  /** Null hides the view. */
  Rpc.make("quorvelApps.placeView", {
    payload: { viewId: Schema.String, place: Schema.NullOr(ViewPlace) }
  }),
  Rpc.make("quorvelApps.reloadView", { payload: { viewId: Schema.String } }),
  Rpc.make("quorvelApps.webMcpTools", { success: Schema.Array(QuorvelAppWebMcpTool) }),
  /** Gives the tool's output as JSON. */
  Rpc.make("quorvelApps.executeWebMcpTool", {
    payload: QuorvelAppWebMcpCall,
    success: Schema.String,
    error: QuorvelAppWebMcpFailed
  })
) {}
