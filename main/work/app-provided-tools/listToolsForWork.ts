import { Effect } from "effect"
import { getLogger } from "../../base/telemetry/index.ts"
import { LocalMcpHost, type LocalMcpTool } from "./LocalMcpHost.ts"

const logger = getLogger("app-provided-tools")

/** A question waits for the list before it goes out. */
const LISTING_TIMEOUT = "3 seconds"

type ToolListing =
  | { readonly status: "off" | "unavailable" | "late" }
  | { readonly status: "listed"; readonly tools: readonly LocalMcpTool[] }

/** What the programs on this machine offer. One that does not answer holds up nothing for long. */
export const listToolsForWork = Effect.fn("listToolsForWork")(function* () {
  const host = yield* LocalMcpHost
  const list = Effect.gen(function* (): Effect.fn.Return<ToolListing> {
    if (!(yield* host.isOn)) return { status: "off" }
    return yield* host.listTools.pipe(
      Effect.map((tools): ToolListing => ({ status: "listed", tools })),
      Effect.catchTag("LocalMcpUnavailable", ({ message }) =>
        Effect.sync((): ToolListing => {
          logger.info("Local MCP tools unavailable for Work", { message })
          return { status: "unavailable" }
        })
      )
    )
  })
  return yield* Effect.timeoutOrElse(list, {
    duration: LISTING_TIMEOUT,
    orElse: () =>
      Effect.sync((): ToolListing => {
        logger.warn("Local MCP tools not listed in time for Work")
        return { status: "late" }
      })
  })
})
