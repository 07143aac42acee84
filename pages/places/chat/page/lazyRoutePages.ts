/*
 * Makes the route pages load on demand, and starts fetching the editor as soon as one of the chat
 * pages is asked for.
 */
import { lazyRouteComponent } from "@tanstack/react-router"
import { desktopApi } from "../../../base/desktop-api/index.ts"
import { DockedPanels } from "../panels/lateDockedPanels.ts"
import { ChatInputPlace } from "./latePageParts.tsx"

function load() {
  // The page is drawn without the editor, but not for long.
  ChatInputPlace.preload().catch(() => {})
  return import("./routePages.tsx")
}

async function loadWork() {
  // In the desktop app a work page waits for its dock as well, and fails if that preload fails.
  // Elsewhere the second entry settles at once.
  const [pages] = await Promise.all([load(), desktopApi && DockedPanels.preload()])
  return pages
}

export const ChatConversationRoutePage = lazyRouteComponent(load, "ChatConversationRoutePage")
export const WorkConversationRoutePage = lazyRouteComponent(loadWork, "WorkConversationRoutePage")
export const IncognitoRoutePage = lazyRouteComponent(load, "IncognitoRoutePage")
export const WorkTemporaryChatRoutePage = lazyRouteComponent(loadWork, "WorkTemporaryChatRoutePage")
export const ChatConversationNotFound = lazyRouteComponent(
  () => import("../access-errors/ChatConversationNotFound.tsx"),
  "ChatConversationNotFound"
)
