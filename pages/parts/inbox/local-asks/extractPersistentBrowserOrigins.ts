import { canonicalBrowserDomainOrigin, isLocalAddress } from "#shared/desktop/links/index.ts"
import type { PermissionOption, PermissionRequest } from "#shared/service/code/callbacks.ts"

/** A site, also with all that is below it, as in "https://docs.example/*". */
const BROWSER_GRANT_ORIGIN_PATTERN = /^(https?:\/\/[^\s/?#*]+)(?:\/\*{0,2})?$/i

/** The websites that an agent's browser may always use after this answer. */
export function extractPersistentBrowserOrigins(
  { effect }: Pick<PermissionRequest, "effect">,
  { kind, grantScopes = [], scopeLabel }: PermissionOption
): readonly string[] {
  if (kind !== "allow_persistent" || !effect.toolName.startsWith("browser.")) return []
  const granted = grantScopes.flatMap((scope) =>
    scope.kind === "permission" && scope.subject !== undefined ? [scope.subject] : []
  )
  const subjects = granted.length > 0 || scopeLabel === undefined ? granted : [scopeLabel]
  const origins = subjects.flatMap((subject) => {
    const [, site] = BROWSER_GRANT_ORIGIN_PATTERN.exec(subject.trim()) ?? []
    const origin = site === undefined ? null : canonicalBrowserDomainOrigin(site)
    const url = origin === null ? null : URL.parse(origin)
    return url && !isLocalAddress(url.hostname) ? [url.origin] : []
  })
  return [...new Set(origins)]
}
