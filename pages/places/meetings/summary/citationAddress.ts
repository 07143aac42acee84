/** The service writes `citation:12` for the passage with the key 12. */
const citationAddress = /^\s*citation:(\d+)\s*$/i

export const isSummaryCitationDestination = (destination: string): boolean =>
  /^\s*<?citation:/i.test(destination)

export function getCitationKeyFromUri(uri: string): number | null {
  const key = Number(citationAddress.exec(uri)?.[1] ?? NaN)
  return Number.isSafeInteger(key) ? key : null
}
