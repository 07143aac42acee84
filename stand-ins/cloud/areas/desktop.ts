import type { DesktopHandlers } from "#shared/service/desktop.ts"
import type { IdentityService } from "../identity/IdentityService.ts"
import { oidcSettings } from "../identity/oidcSettings.ts"

/** People sign in with accounts of the service itself, unless a test wants it otherwise. */
export const desktop = (identity: IdentityService): DesktopHandlers => ({
  config: () => ({ oidc: identity.issuer && oidcSettings, minimumVersion: null })
})
