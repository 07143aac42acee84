import type { Session } from "#desktop-shell"
import { browserPanelFavicon, isBlockedBrowserNetworkUrl } from "#shared/desktop/links/index.ts"
import { DESKTOP_APP_ORIGIN } from "../../../../base/app/index.ts"
import { blocksBundledImageRedirect } from "./blocksBundledImageRedirect.ts"

const MOST_REDIRECTS = 5
const LONGEST_WAIT_MS = 10_000
/** In bytes. */
const LARGEST_ICON = 100_000

/**
 * A page's icon as a data address: the app's own pages load nothing from websites. It is asked for without
 * cookies, and each redirect keeps to the rules for icons. Null when there is no picture.
 */
export async function loadFavicon(
  session: Pick<Session, "fetch">,
  pageUrl: string,
  faviconUrl: string
): Promise<string | null> {
  if (browserPanelFavicon(pageUrl, faviconUrl) === null) return null
  let address = faviconUrl
  const signal = AbortSignal.timeout(LONGEST_WAIT_MS)
  for (let step = 0; step <= MOST_REDIRECTS && !address.startsWith("data:"); step++) {
    if (isBlockedBrowserNetworkUrl(address)) return null
    const response = await session.fetch(address, {
      redirect: "manual",
      credentials: "omit",
      signal
    })
    const location = response.headers.get("location")
    if (response.ok) return readPicture(response)
    await response.body?.cancel()
    const isBlocked = blocksBundledImageRedirect({
      url: address,
      initiatorOrigin: DESKTOP_APP_ORIGIN,
      resourceType: "image",
      statusCode: response.status,
      responseHeaders: location === null ? {} : { location: [location] }
    })
    if (location === null || isBlocked) return null
    address = new URL(location, address).href
  }
  return address.startsWith("data:") ? address : null
}

async function readPicture(response: Response): Promise<string | null> {
  const [type = ""] = (response.headers.get("content-type") ?? "").split(";")
  const pieces: Uint8Array[] = []
  let size = 0
  for await (const piece of response.body ?? []) {
    size += piece.length
    // Leaving the loop ends the request.
    if (size > LARGEST_ICON) return null
    pieces.push(piece)
  }
  // Many servers do not know what an ICO file is; the browser does.
  const shownType = /^image\/[\w.+-]+$/.test(type.trim()) ? type.trim() : "image/x-icon"
  return size > 0 ? `data:${shownType};base64,${Buffer.concat(pieces).toString("base64")}` : null
}
