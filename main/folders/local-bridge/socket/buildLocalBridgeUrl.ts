import { LOCAL_BRIDGE_PATH } from "#shared/service/local-bridge/localBridge.ts"

/** Where the computer waits for the workspace of a request. The service's address may carry a path. */
export function buildLocalBridgeUrl(baseUrl: string, requestId: string): string {
  const base = baseUrl.endsWith("/") ? baseUrl : `${baseUrl}/`
  const url = new URL(`.${LOCAL_BRIDGE_PATH}/${encodeURIComponent(requestId)}`, base)
  url.protocol = url.protocol === "http:" ? "ws:" : "wss:"
  return url.href
}
