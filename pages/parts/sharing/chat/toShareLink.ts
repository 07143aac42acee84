/** The address of a published chat. The service's website shows it, and so does the app. */
export const toShareLink = (copyId: string, serviceUrl: string): string =>
  new URL(`/chat/${encodeURIComponent(copyId)}`, serviceUrl).href
