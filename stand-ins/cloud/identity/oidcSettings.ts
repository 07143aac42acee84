import type { ServerDesktopConfig } from "#shared/service/desktop.ts"

export const issuerPath = "/oidc"

/** What a server tells its apps of the issuer that it has at its own address. */
export const oidcSettingsAt = (host: string): NonNullable<ServerDesktopConfig["oidc"]> => ({
  issuer: `https://${host}${issuerPath}`,
  audience: `https://${host}/`,
  clientId: "oska-desktop"
})
