/** When a JSON Web Token ends, in seconds since 1970; null when it does not say so. */
export function readJwtExpiry(jwt: unknown): number | null {
  if (typeof jwt !== "string") return null
  const [, payload] = jwt.split(".")
  if (payload === undefined) return null
  try {
    const text = atob(payload.replaceAll("-", "+").replaceAll("_", "/"))
    const { exp } = (JSON.parse(text) ?? {}) as { readonly exp?: unknown }
    return typeof exp === "number" ? exp : null
  } catch {
    return null
  }
}
