/** The address of a page, as people write it: mostly without "https://". Null for what is none. */
export function normalizeWebpageUrl(text: string): string | null {
  const typed = text.trim()
  const url = URL.parse(/^[a-z][a-z\d+.-]*:\/\//i.test(typed) ? typed : `https://${typed}`)
  if (!url || !/^https?:$/.test(url.protocol) || !url.hostname.includes(".")) return null
  // The same page, wherever in it somebody was.
  url.hash = ""
  return url.href
}
