/*
 * Turns what is known of a server into the one status that a person is told. The relation comes
 * from comparing addresses, the sign-in status from the server's own settings, and `toServerCheck`
 * joins the two. Nothing here sends a request, so "unreachable" has to come from the caller.
 */
import type { ServerCheck } from "#shared/desktop/server/rpc.ts"
import { parseQuorvelChatHostname } from "./hostedService.ts"
import type { DomainOptions } from "./parseServerURL.ts"
import { validateServerOidc, type ServerOidcSettings } from "./signInScope.ts"

/** What a server is to the one that the app comes with. */
export type ServerRelation = "build_server" | "quorvel_host" | "other"

export type ServerSignInConfig =
  | { readonly status: "configured"; readonly oidc: ServerOidcSettings }
  | { readonly status: "not_configured"; readonly reason: "missing" | "invalid" }
  | { readonly status: "unreachable" }

export function classifyServerRelation(serverURL: string, buildURL: string): ServerRelation {
  const server = URL.parse(serverURL)
  const build = URL.parse(buildURL)
  if (!server || !build) return "other"
  if (server.origin === build.origin) return "build_server"
  const chatHost = parseQuorvelChatHostname(server.hostname)
  return chatHost !== null && `https://${chatHost}/` === serverURL ? "quorvel_host" : "other"
}

export function classifyServerSignInConfig(
  settings: ServerOidcSettings | null,
  serverURL: string,
  buildHostname: string,
  options?: DomainOptions
): ServerSignInConfig {
  if (!settings) return { status: "not_configured", reason: "missing" }
  const oidc = validateServerOidc(settings, serverURL, buildHostname, options)
  return oidc ? { status: "configured", oidc } : { status: "not_configured", reason: "invalid" }
}

/** What a person is told of a server in normal form. */
export function toServerCheck(
  config: ServerSignInConfig,
  relation: ServerRelation,
  wendleURL: string
): ServerCheck {
  const { host } = new URL(wendleURL)
  if (config.status === "configured") return { status: "ready", wendleURL, host }
  if (config.status === "unreachable") return { status: "unreachable", host }
  // Only missing settings lead to "quorvel_account". Settings that are there but fail validation
  // stay "not_configured", even on a host of ours.
  const isOurs = config.reason === "missing" && relation === "quorvel_host"
  return { status: isOurs ? "quorvel_account" : "not_configured", host }
}
