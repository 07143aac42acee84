// oxlint-disable-next-line eslint/no-control-regex -- these are what is refused
const unsafeCharacters = /[\u0000-\u001F\u007F\\]/
const anyOrigin = "https://return.invalid"

/** An address to return to after signing in: only one of the app's own, else nothing. */
export function getAuthReturnTo(
  value: string | readonly string[] | null | undefined
): string | undefined {
  const text = typeof value === "string" ? value : value?.[0]
  if (!text?.startsWith("/") || text.startsWith("//") || unsafeCharacters.test(text)) {
    return undefined
  }
  // Such as "/.//other.example": only once resolved it shows that it leads away.
  const resolved = URL.parse(text, anyOrigin)
  return resolved && !resolved.pathname.startsWith("//") ? text : undefined
}
