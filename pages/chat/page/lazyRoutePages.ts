import { lazyRouteComponent } from "@tanstack/react-router"

// Composer, markdown and messages are half of the app: they come once somebody opens a chat.
const load = () => import("./routePages.tsx")

export const ChatConversationRoutePage = lazyRouteComponent(load, "ChatConversationRoutePage")
export const WorkConversationRoutePage = lazyRouteComponent(load, "WorkConversationRoutePage")
export const IncognitoRoutePage = lazyRouteComponent(load, "IncognitoRoutePage")
export const WorkTemporaryChatRoutePage = lazyRouteComponent(load, "WorkTemporaryChatRoutePage")
export const ChatConversationNotFound = lazyRouteComponent(
  () => import("../access-errors/ChatConversationNotFound.tsx"),
  "ChatConversationNotFound"
)
