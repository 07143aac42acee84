/** What a search can be narrowed to. */
export const CMDK_SCOPES = ["commands", "session", "sessions", "chats", "agents"] as const

export type CmdkScope = (typeof CMDK_SCOPES)[number]

export const CMDK_SCOPE_PREFIXES: Readonly<Record<CmdkScope, string>> = {
  commands: ">",
  /** What can be done to the open one. */
  session: "/",
  sessions: "@",
  chats: "#",
  agents: "*"
}

export const CMDK_HELP_PREFIX = "?"

export type HomeInput =
  | { readonly type: "help" }
  | { readonly type: "scope"; readonly scope: CmdkScope; readonly search: string }
  | { readonly type: "search"; readonly search: string }

/** What somebody means who types on the first page. */
export function parseHomeInput(input: string): HomeInput {
  if (input === CMDK_HELP_PREFIX) return { type: "help" }
  const scope = CMDK_SCOPES.find((scope) => input.startsWith(CMDK_SCOPE_PREFIXES[scope]))
  if (!scope) return { type: "search", search: input }
  const search = input.slice(CMDK_SCOPE_PREFIXES[scope].length).trimStart()
  return { type: "scope", scope, search }
}
