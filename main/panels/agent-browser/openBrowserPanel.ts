/*
 * Turns the agent's request for a page into an open tab and a description of it. The input is
 * decoded, its address parsed, and only then is the opener asked for a tab. Failures of decoding
 * and opening become tool errors with a code that the agent can read.
 */
import { Effect, Schema } from "effect"
import {
  OskaModuleAgentToolError,
  type PanelOpenContext,
  type PanelOpenOutcome
} from "../modules/index.ts"
import { describeTab } from "./describeTab.ts"
import type { BrowserAgentOpen } from "./guards/BrowserAgentOpen.ts"
import { parseBrowserUrl } from "./guards/parseBrowserUrl.ts"
import { BrowserAgentErrorCode, toBrowserAgentToolError } from "./service/BrowserOperationError.ts"
import type { BrowserService } from "./service/BrowserService.ts"

/** What the agent says to open a page. */
export const BrowserPanelRequest = Schema.Struct({
  url: Schema.String.annotate({ description: "The page to show: an http or https address." })
})
const decodeRequest = Schema.decodeUnknownEffect(BrowserPanelRequest)

/** Opens a page beside the agent's conversation. */
export const openBrowserPanel = Effect.fnUntraced(function* (
  service: Pick<BrowserService, "state">,
  opener: BrowserAgentOpen,
  { input, focus, placement }: PanelOpenContext
): Effect.fn.Return<PanelOpenOutcome, OskaModuleAgentToolError> {
  // The schema's own error is replaced by the expected shape, which tells the agent how to repeat
  // the call.
  const { url: raw } = yield* Effect.mapError(
    decodeRequest(input),
    () =>
      new OskaModuleAgentToolError({
        code: BrowserAgentErrorCode.InvalidParams,
        message: 'The input of the panel "browser" is { "url": "ADDRESS" }'
      })
  )
  const { href } = yield* parseBrowserUrl(raw)
  const instanceId = yield* Effect.tryPromise({
    // Interrupting the effect aborts the signal, which lets the opener give up. The placement key
    // is left out altogether when none was given.
    try: (signal) => opener.open(href, { focus, ...(placement && { placement }) }, signal),
    catch: (cause) => toBrowserAgentToolError(cause, "The browser did not open")
  })
  return { target: "app", instanceId, metadata: describeTab(service.state(instanceId)) }
})
