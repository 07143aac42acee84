import { TRPC_ERROR_CODES_BY_KEY, type TRPC_ERROR_CODE_KEY } from "@trpc/server/rpc"
import { transformer } from "#shared/service/transformer.ts"

/** What gateways say in the service's place, often with a page for people or without any word. */
const gatewayRefusals: Readonly<Record<number, TRPC_ERROR_CODE_KEY>> = {
  413: "PAYLOAD_TOO_LARGE",
  429: "TOO_MANY_REQUESTS",
  502: "BAD_GATEWAY",
  503: "SERVICE_UNAVAILABLE",
  504: "GATEWAY_TIMEOUT"
}

/**
 * Says a gateway's refusal as the service would have said it. Callers would take it for a lost connection,
 * and try again and again what is too large.
 */
export async function explainRefusal(response: Response): Promise<Response> {
  const code = gatewayRefusals[response.status]
  if (code === undefined || isJSON(response)) return response
  await response.body?.cancel()
  const { status, headers } = response
  const retryAfter = headers.get("retry-after")
  const seconds = Number(retryAfter)
  const rateLimit = retryAfter && Number.isFinite(seconds) && { retryAfterSeconds: seconds }
  const error = {
    message: code,
    code: TRPC_ERROR_CODES_BY_KEY[code],
    data: { code, httpStatus: status, ...(rateLimit && { rateLimit }) }
  }
  return Response.json(
    { error: transformer.serialize(error) },
    { status, headers: retryAfter ? { "retry-after": retryAfter } : {} }
  )
}

const isJSON = ({ headers }: Response): boolean =>
  /^\s*application\/json\b/i.test(headers.get("content-type") ?? "")
