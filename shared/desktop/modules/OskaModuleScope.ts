import { Schema } from "effect"

/** What a module's host works for: one code session, or the conversations of the work surface. */
export const OskaModuleScope = Schema.Union([
  Schema.TaggedStruct("session", { codeSessionId: Schema.String }),
  Schema.TaggedStruct("work", {})
])
export type OskaModuleScope = typeof OskaModuleScope.Type

export function oskaModuleScopeKey(scope: OskaModuleScope): string {
  return "codeSessionId" in scope ? `session:${scope.codeSessionId}` : "work"
}

export function codeSessionScope(codeSessionId: string): OskaModuleScope {
  return { _tag: "session", codeSessionId }
}
