import { botPageHref } from "../../../../service/navigation/index.ts"

/** Where the same pages are read in a browser, without the machine that a local thread runs on. */
const DESKTOP_WEB_ORIGIN = "https://oska-cloud.localhost"
/** Opens the desktop app at one of its pages. */
const DESKTOP_LINK_ORIGIN = "wendle://."

/** Leads from a browser to a thread in the desktop app. Null within the app itself. */
export const desktopThreadLinkFor = (
  origin: string,
  botId: string
): ((threadId: string) => string) | null =>
  origin === DESKTOP_WEB_ORIGIN
    ? (threadId) => `${DESKTOP_LINK_ORIGIN}${botPageHref({ botId, threadId, documentPath: null })}`
    : null
