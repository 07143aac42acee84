import type { App } from "#desktop-shell"
import { parseWebUrl } from "#shared/desktop/links/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { shellFailureLog } from "./shellFailure.ts"

const logger = getLogger("links")

/** Opens a web address in the user's browser. False when it did not open: the log knows why. */
export async function openExternalSafely(
  { links }: Pick<App, "links">,
  address: string
): Promise<boolean> {
  const url = parseWebUrl(address)
  if (!url) {
    // Any other scheme could start a program that nobody meant to start.
    logger.warn("Refused to open a link of this kind", {
      scheme: URL.parse(address)?.protocol ?? null
    })
    return false
  }
  logger.debug("External navigation")
  try {
    await links.openExternal(url.href)
    return true
  } catch (error) {
    logger.warn("Could not open a link", { ...shellFailureLog(error) })
    return false
  }
}
