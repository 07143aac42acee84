/** The service writes `citation:12` for the passage with the key 12. */
export const SUMMARY_CITATION_SCHEME = "citation:"
const SUMMARY_CITATION_URI_REGEX = /^\s*citation:(\d+)\s*$/i

export const isSummaryCitationDestination = (destination: string): boolean =>
  destination.trimStart().replace(/^</, "").toLowerCase().startsWith(SUMMARY_CITATION_SCHEME)

export function getCitationKeyFromUri(uri: string): number | null {
  const key = Number(SUMMARY_CITATION_URI_REGEX.exec(uri)?.[1] ?? NaN)
  return Number.isSafeInteger(key) ? key : null
}
