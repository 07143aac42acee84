import { FILE_PROTOCOL_SCHEME } from "../../../base/app/index.ts"
import { isDesktopAppDocument } from "../app-origin/desktopApp.ts"

/** Whether the address is one of the pages that ship with the app. */
export function isDesktopPage(address: string): boolean {
  const url = URL.parse(address)
  const isSmallPage = url?.protocol === `${FILE_PROTOCOL_SCHEME}:` && url.host === "."
  return isSmallPage || isDesktopAppDocument(address)
}

/** Links into the app, also those of its builds for developers. */
export function isOwnSchemeUrl({ protocol }: URL): boolean {
  return /^wendle(?:dev-.*|local-.*)?:$/.test(protocol)
}
