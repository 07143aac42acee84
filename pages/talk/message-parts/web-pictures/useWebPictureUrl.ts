import { isWhitelistedUrl, parseWebUrl } from "#shared/desktop/links/index.ts"
import { useClientEnv } from "../../../service/account/index.ts"
import { useThumbnailUrlTemplate } from "./useThumbnailUrlTemplate.ts"

/**
 * Where the page may load a picture from that was found on the web: its site must not learn who looks at
 * it. Null when there is no such place.
 */
export function useWebPictureUrl(url: string | null, widthPx: number): string | null {
  const template = useThumbnailUrlTemplate()
  const serviceUrl = useClientEnv("WENDLE_URL")
  return getWebPictureUrl({ url, widthPx, template, serviceUrl })
}

function getWebPictureUrl({
  url,
  widthPx,
  template,
  serviceUrl
}: {
  readonly url: string | null
  readonly widthPx: number
  readonly template: string | undefined
  readonly serviceUrl: string
}): string | null {
  if (!url) return null
  if (isWhitelistedUrl(url) || URL.parse(url)?.origin === new URL(serviceUrl).origin) return url
  if (!template || !parseWebUrl(url)) return null
  return template
    .replace("{url}", () => encodeURIComponent(url))
    .replace("{width}", String(Math.ceil(widthPx * devicePixelRatio)))
}
