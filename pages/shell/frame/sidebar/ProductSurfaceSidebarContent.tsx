/*
 * Picks the sidebar's content by the active surface. Chat and work get the remaining props just as
 * they came; code and bots take none, so that those props change nothing there.
 */
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import {
  BotsSidebarContent,
  ChatSidebarContent,
  CodeSidebarContent,
  WorkSidebarContent,
  type SidebarContentProps
} from "../../sidebar/index.ts"

export interface ProductSurfaceSidebarContentProps extends SidebarContentProps {
  readonly activeSurface: ProductSurface
}

/** What the sidebar shows below its tabs. */
export function ProductSurfaceSidebarContent({
  activeSurface,
  ...contentProps
}: ProductSurfaceSidebarContentProps) {
  // There is no default: a surface without a case of its own would show nothing.
  switch (activeSurface) {
    case "chat":
      return <ChatSidebarContent {...contentProps} />
    case "work":
      return <WorkSidebarContent {...contentProps} />
    case "code":
      return <CodeSidebarContent />
    case "bots":
      return <BotsSidebarContent />
  }
}
