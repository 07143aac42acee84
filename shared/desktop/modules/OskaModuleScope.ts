import { Schema } from "effect"

/** What a module's host works for: one code session, or the conversations of the work surface. */
export const OskaModuleScope = Schema.Union([
  Schema.TaggedStruct("session", { codeSessionId: Schema.String }),
  Schema.TaggedStruct("work", {})
])
export type OskaModuleScope = typeof OskaModuleScope.Type

const WORK_SCOPE: OskaModuleScope = { _tag: "work" }

export function oskaModuleScopeKey(scope: OskaModuleScope): string {
  return "codeSessionId" in scope ? `session:${scope.codeSessionId}` : "work"
}

export function codeSessionScope(codeSessionId: string): OskaModuleScope {
  return { _tag: "session", codeSessionId }
}

/** Session ids of all kinds. */
const SESSION_ID = /^[\w.-]+$/

/** Names a scope where only a text fits: the session's id, or the key of the work surface. */
export function hostIdOfOskaModuleScope(scope: OskaModuleScope): string {
  return "codeSessionId" in scope ? scope.codeSessionId : oskaModuleScopeKey(scope)
}

/** Null when the text names no scope. */
export function oskaModuleScopeFromHostId(hostId: string): OskaModuleScope | null {
  if (hostId === oskaModuleScopeKey(WORK_SCOPE)) return WORK_SCOPE
  return SESSION_ID.test(hostId) ? codeSessionScope(hostId) : null
}
