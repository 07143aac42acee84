import { codeSessionIdFromAppLink, codeSessionPath } from "#shared/desktop/navigation/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"

/** Where the app shows the coding session that a link names; null for every other link. */
export function useSessionPath(href: string | undefined): string | null {
  const scheme = useDesktop().desktopApi?.scheme
  const id = href && scheme ? codeSessionIdFromAppLink(href, scheme) : null
  return id && codeSessionPath(id)
}
