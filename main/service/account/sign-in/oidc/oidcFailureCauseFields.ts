import type { ClientError, ResponseBodyError } from "openid-client"

type Fields = Readonly<Record<string, unknown>>

/**
 * What of a failure may go into logs and events: names and codes, never a text that could quote. The
 * client's errors go by their names, since the client itself is loaded only for those who need it.
 */
export function oidcFailureCauseFields(cause: unknown): Fields {
  const errorClass = classOf(cause)
  if (errorClass === "ResponseBodyError" || errorClass === "AuthorizationResponseError") {
    const { error, status } = cause as ResponseBodyError
    return { errorClass, oauthError: error, ...(status !== undefined && { status }) }
  }
  if (errorClass !== "ClientError") return { errorClass, ...networkFailureFields(cause) }
  const { code, cause: inner } = cause as ClientError
  return {
    errorClass,
    ...(code && { errorCode: code }),
    ...(inner instanceof Response
      ? { status: inner.status }
      : inner !== undefined && { causeClass: classOf(inner), ...networkFailureFields(inner) })
  }
}

/** The name that the network stack has for a failed request. */
function networkFailureFields(error: unknown): Fields {
  const name = error instanceof Error ? /\bnet::ERR_\w+/.exec(error.message)?.[0] : undefined
  return name ? { netError: name } : {}
}

const classOf = (value: unknown): string => (value instanceof Error ? value.name : typeof value)
