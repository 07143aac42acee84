import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useClientEnv } from "../../../service/account/index.ts"

/** How the service hands on pictures of other sites; undefined when it does not. */
export function useThumbnailUrlTemplate(): string | undefined {
  const template = useClientEnv("THUMBNAIL_URL_TEMPLATE")
  const serviceUrl = useClientEnv("WENDLE_URL")
  const { isDesktop } = useDesktop()
  return isDesktop && template ? resolveThumbnailUrlTemplate(template, serviceUrl) : template
}

/** A path of the service stands on the service's own site, not on that of the app's page. */
export function resolveThumbnailUrlTemplate(template: string, serviceUrl: string): string {
  return template.startsWith("/") ? new URL(serviceUrl).origin + template : template
}
