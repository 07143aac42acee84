/** Where envelopes go, from an address of the form "https://KEY@HOST/PROJECT". */
export function envelopeUrl(address: string): string {
  const { protocol, host, username, pathname } = new URL(address)
  const [project = "", ...folders] = pathname.split("/").filter(Boolean).toReversed()
  const path = [...folders.toReversed(), "api", project, "envelope", ""].join("/")
  return `${protocol}//${host}/${path}?sentry_version=7&sentry_key=${username}`
}
