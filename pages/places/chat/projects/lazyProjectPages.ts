import { lazyRouteComponent } from "@tanstack/react-router"
import { ChatInputPlace } from "../page/latePageParts.tsx"

function load() {
  // The page is drawn without the editor, but not for long.
  ChatInputPlace.preload().catch(() => {})
  return import("./projectRoutePages.tsx")
}

export const ChatProjectRoutePage = lazyRouteComponent(load, "ChatProjectRoutePage")
export const WorkProjectRoutePage = lazyRouteComponent(load, "WorkProjectRoutePage")
