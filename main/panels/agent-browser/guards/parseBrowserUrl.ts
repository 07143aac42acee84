import { Effect } from "effect"
import { programmaticBrowserUrl } from "#shared/desktop/links/index.ts"
import { OskaModuleAgentToolError } from "../../modules/index.ts"
import { BrowserAgentErrorCode } from "../service/BrowserOperationError.ts"

/** An address that the agent may open. It reads why it may not. */
export function parseBrowserUrl(raw: string): Effect.Effect<URL, OskaModuleAgentToolError> {
  const url = programmaticBrowserUrl(raw)
  return url
    ? Effect.succeed(url)
    : new OskaModuleAgentToolError({
        code: BrowserAgentErrorCode.InvalidParams,
        message:
          "Expected an absolute HTTP(S) URL without credentials or cloud metadata/link-local destinations"
      })
}
