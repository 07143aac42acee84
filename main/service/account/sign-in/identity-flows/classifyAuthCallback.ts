export type AuthCallback =
  | { readonly type: "Provider" | "TokenExchange" }
  | { readonly type: "Unsupported"; readonly path: string }

/** What a link back into the app brings. In the app's own scheme "auth" is the host. */
export function classifyAuthCallback({ host, pathname: path }: URL): AuthCallback {
  const isAuth = host === "auth"
  if (path === "/auth/provider" || (isAuth && path === "/provider")) return { type: "Provider" }
  if (path === "/auth/session-token-exchange" || (isAuth && (path === "" || path === "/"))) {
    return { type: "TokenExchange" }
  }
  return { type: "Unsupported", path }
}
