import { lazyRouteComponent } from "@tanstack/react-router"
import { ChatInputPlace } from "./latePageParts.tsx"

function load() {
  // The page is drawn without the editor, but not for long.
  ChatInputPlace.preload().catch(() => {})
  return import("./routePages.tsx")
}

export const ChatConversationRoutePage = lazyRouteComponent(load, "ChatConversationRoutePage")
export const WorkConversationRoutePage = lazyRouteComponent(load, "WorkConversationRoutePage")
export const IncognitoRoutePage = lazyRouteComponent(load, "IncognitoRoutePage")
export const WorkTemporaryChatRoutePage = lazyRouteComponent(load, "WorkTemporaryChatRoutePage")
export const ChatConversationNotFound = lazyRouteComponent(
  () => import("../access-errors/ChatConversationNotFound.tsx"),
  "ChatConversationNotFound"
)
