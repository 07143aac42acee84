import { canonicalBrowserDomainOrigin } from "#shared/desktop/links/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { ChunkOf } from "#shared/records/chat/index.ts"
import { parseToolCallArguments } from "#shared/records/tool-calls/index.ts"

const DESKTOP_APP_TOOL_INTEGRATION_ID = "desktop_app"
const DESKTOP_OPEN_TAB_FUNCTION_NAME = "open_tab"

/** What the user allows when a tool call asks for it. */
export interface ToolPermissionIdentity {
  readonly integrationId?: string | null | undefined
  readonly functionName?: string | null | undefined
}

export interface OpenTabTarget {
  readonly origin: string
  readonly url: string
}

/** The web page that a tool call wants to open in the app's own browser, or null for other calls. */
export function getDesktopBrowserOpenTabTarget(
  { name, publicArguments }: Pick<ChunkOf<"tool_call">, "name" | "publicArguments">,
  { integrationId, functionName }: ToolPermissionIdentity
): OpenTabTarget | null {
  const isOpenTab =
    name === DESKTOP_OPEN_TAB_FUNCTION_NAME &&
    functionName === DESKTOP_OPEN_TAB_FUNCTION_NAME &&
    integrationId === DESKTOP_APP_TOOL_INTEGRATION_ID
  if (!isOpenTab || !publicArguments) return null
  const { kind, input } = parseToolCallArguments(publicArguments)
  if (kind !== "browser" || !isRecord(input) || typeof input["url"] !== "string") return null
  const url = input["url"].trim()
  const origin = canonicalBrowserDomainOrigin(url)
  return origin ? { origin, url } : null
}
