import { gatewayHeaders, type ChatError } from "#shared/records/chat/index.ts"

/** What a failed answer tells of its way here. */
export interface ChatHttpErrorResponse {
  readonly requestPath: string
  readonly requestId: string | null
  readonly contentType: string | null
  /** Whether the service itself has answered, or the gateway in front of it. Null when unknown. */
  readonly forwardedByGateway: boolean | null
}

export function getChatHttpErrorResponse(
  { headers }: Response,
  requestPath: string
): ChatHttpErrorResponse {
  const isForwarded = headers.has(gatewayHeaders.upstreamLatency)
  return {
    requestPath,
    requestId: headers.get(gatewayHeaders.requestId),
    contentType: headers.get("content-type"),
    forwardedByGateway: isForwarded || (headers.has(gatewayHeaders.responseLatency) ? false : null)
  }
}

/** Empty when the body says nothing that the chat understands, as a page for people does. */
export async function readChatHttpErrorBody(response: Response): Promise<ChatError> {
  const body: unknown = await response.json().catch(() => null)
  if (typeof body !== "object" || body === null) return {}
  const { code, detail, type } = body as Readonly<Record<string, unknown>>
  return {
    ...(typeof code === "number" && { code }),
    ...(typeof detail === "string" && { detail }),
    ...(typeof type === "string" && { type })
  }
}
