/** Gone when the machine is back in a network, or the feed on its feet. */
const transient =
  /\b(ERR_(INTERNET_DISCONNECTED|NETWORK_CHANGED|NETWORK_IO_SUSPENDED|NAME_NOT_RESOLVED|ADDRESS_UNREACHABLE|CONNECTION_(RESET|REFUSED|CLOSED|ABORTED|FAILED|TIMED_OUT)|TIMED_OUT|EMPTY_RESPONSE)|ENOTFOUND|EAI_AGAIN|ECONNRESET|ECONNREFUSED|ECONNABORTED|ETIMEDOUT|ENETUNREACH|ENETDOWN|EHOSTUNREACH|FEED_TIMEOUT|UND_ERR_(CONNECT_TIMEOUT|HEADERS_TIMEOUT|BODY_TIMEOUT|SOCKET))\b|\bsocket hang up\b|\bfetch failed\b/

/** Stays until somebody changes the network: a proxy, a filter or its certificate is in the way. */
const persistent =
  /^(ERR_(CERT_\w+|SSL_\w+|PROXY_\w+|TUNNEL_CONNECTION_FAILED|BLOCKED_BY_\w+|NETWORK_ACCESS_DENIED|MANDATORY_PROXY_\w+|TLS_CERT_\w+)|CERT_\w+|DEPTH_ZERO_SELF_SIGNED_CERT|SELF_SIGNED_CERT_IN_CHAIN|UNABLE_TO_GET_ISSUER_CERT(_LOCALLY)?|UNABLE_TO_VERIFY_LEAF_SIGNATURE)$/

export const isTransientNetworkError = (message: string): boolean => transient.test(message)

/** Null for all other errors. The browser names its errors in the message, Node in a field. */
export function persistentNetworkErrorCode(error: unknown): string | null {
  if (!(error instanceof Error)) return null
  const { code, cause } = error as NodeJS.ErrnoException
  const named = code ?? /\bnet::(ERR_\w+)/.exec(error.message)?.[1]
  if (named && persistent.test(named)) return named
  return cause === error ? null : persistentNetworkErrorCode(cause)
}
