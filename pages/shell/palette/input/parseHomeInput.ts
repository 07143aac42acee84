/*
 * Sorts the palette's first-page input into help, a search in one scope, or a plain search.
 */
import type { PaletteScope } from "../PaletteSource.ts"

/** Also as Arabic keyboards type it. */
const CMDK_HELP_PREFIXES: ReadonlySet<string> = new Set(["?", "؟"])

export type HomeInput<Scope> =
  | { readonly type: "help" }
  | { readonly type: "scope"; readonly scope: Scope; readonly search: string }
  | { readonly type: "search"; readonly search: string }

/** What somebody means who types on the first page. */
export function parseHomeInput<Scope extends Pick<PaletteScope, "prefix">>(
  input: string,
  scopes: readonly Scope[]
): HomeInput<Scope> {
  // Just the lone character counts: "?x" is a plain search.
  if (CMDK_HELP_PREFIXES.has(input)) return { type: "help" }
  // The input is not trimmed first, so " #cold" is a plain search. The first fitting scope wins.
  const scope = scopes.find(({ prefix }) => input.startsWith(prefix))
  if (!scope) return { type: "search", search: input }
  return { type: "scope", scope, search: input.slice(scope.prefix.length).trimStart() }
}
