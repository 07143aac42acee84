/** The address when it is one of the web, else null. */
export function parseWebUrl(text: string): URL | null {
  const url = URL.parse(text)
  return url && isWebUrl(url) ? url : null
}

export function isWebUrl({ protocol }: URL): boolean {
  return protocol === "https:" || protocol === "http:"
}
