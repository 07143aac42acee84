export const issuerPath = "/oidc"

/** What the service tells its apps of its issuer. */
export const oidcSettings = {
  issuer: "https://oska-cloud.localhost/oidc",
  audience: "https://oska-cloud.localhost/",
  clientId: "oska-desktop"
}
