/*
 * Ranks scopes by their place in READ_SCOPES, so the order of that object decides which one is
 * narrower.
 */
import { READ_SCOPES, type ReadScope } from "#shared/desktop/files-layer/readScopes.ts"

const fromNarrowest: readonly ReadScope[] = Object.values(READ_SCOPES)

export function narrowReadScope(left: ReadScope, right: ReadScope): ReadScope {
  return fromNarrowest.indexOf(left) < fromNarrowest.indexOf(right) ? left : right
}

/** The scopes that lie within the widest one. */
export function listReadScopesUpTo(maximum: ReadScope): readonly ReadScope[] {
  // The maximum itself passes, since narrowing it by itself changes nothing.
  return fromNarrowest.filter((scope) => narrowReadScope(scope, maximum) === scope)
}
