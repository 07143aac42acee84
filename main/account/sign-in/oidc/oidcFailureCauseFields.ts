import { AuthorizationResponseError, ClientError, ResponseBodyError } from "openid-client"

type Fields = Readonly<Record<string, unknown>>

/** What of a failure may go into logs and events: names and codes, never a text that could quote. */
export function oidcFailureCauseFields(cause: unknown): Fields {
  if (cause instanceof ResponseBodyError) {
    return { errorClass: cause.name, oauthError: cause.error, status: cause.status }
  }
  if (cause instanceof AuthorizationResponseError) {
    return { errorClass: cause.name, oauthError: cause.error }
  }
  if (!(cause instanceof ClientError)) {
    return { errorClass: classOf(cause), ...networkFailureFields(cause) }
  }
  const { code, cause: inner } = cause
  return {
    errorClass: cause.name,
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
