import type { DesktopHandlers } from "#shared/service/desktop.ts"
import type { IdentityService } from "../identity/IdentityService.ts"

/** People sign in with accounts of the service itself, unless a test wants it otherwise. */
export const desktop = (identity: IdentityService): DesktopHandlers => ({
  config: () => ({ oidc: identity.issuer?.settings ?? null, minimumVersion: null })
})
