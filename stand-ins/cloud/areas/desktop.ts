import type { DesktopHandlers } from "#shared/service/desktop.ts"

/** People sign in with accounts of the service itself. */
export const desktop: DesktopHandlers = {
  config: () => ({ oidc: null, minimumVersion: null })
}
