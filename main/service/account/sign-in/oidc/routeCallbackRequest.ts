export const OIDC_CALLBACK_PATH = "/callback"
const LOOPBACK_HOST = /^127\.0\.0\.1:\d+$/

export interface CallbackRequest {
  readonly method: string | undefined
  /** Of the header. */
  readonly host: string | undefined
  /** The path with its query. */
  readonly target: string | undefined
}

export type CallbackRoute =
  | { readonly type: "not_found" | "invalid" }
  | { readonly type: "callback"; readonly query: URLSearchParams }

/** Any page and any program of this machine can ask the app's port. */
export function routeCallbackRequest({ method, host, target }: CallbackRequest): CallbackRoute {
  if (method !== "GET" || !host || !LOOPBACK_HOST.test(host) || !target?.startsWith("/")) {
    return { type: "not_found" }
  }
  const url = URL.parse(`http://127.0.0.1${target}`)
  if (url?.pathname !== OIDC_CALLBACK_PATH) return { type: "not_found" }
  const query = url.searchParams
  return query.getAll("state").length === 1 ? { type: "callback", query } : { type: "invalid" }
}
