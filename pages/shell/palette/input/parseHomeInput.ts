import type { PaletteScope } from "../PaletteSource.ts"

const CMDK_HELP_PREFIX = "?"

export type HomeInput<Scope> =
  | { readonly type: "help" }
  | { readonly type: "scope"; readonly scope: Scope; readonly search: string }
  | { readonly type: "search"; readonly search: string }

/** What somebody means who types on the first page. */
export function parseHomeInput<Scope extends Pick<PaletteScope, "prefix">>(
  input: string,
  scopes: readonly Scope[]
): HomeInput<Scope> {
  if (input === CMDK_HELP_PREFIX) return { type: "help" }
  const scope = scopes.find(({ prefix }) => input.startsWith(prefix))
  if (!scope) return { type: "search", search: input }
  return { type: "scope", scope, search: input.slice(scope.prefix.length).trimStart() }
}
