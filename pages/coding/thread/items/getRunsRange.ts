/** From when until when a loop has run with nothing new to tell; null when nobody knows. */
export function getRunsRange(
  runs: readonly { readonly firedAt?: number | undefined }[],
  locale: string
): string | null {
  const times = runs.flatMap(({ firedAt }) => firedAt ?? [])
  const [first] = times
  const last = times.at(-1)
  if (first === undefined || last === undefined) return null
  const format = new Intl.DateTimeFormat(locale, { hour: "numeric", minute: "2-digit" })
  return format.formatRange(first, last)
}
