import { lazy } from "react"

// Few starts of the app open these: they, the search and the menus in them, come when they are opened.
export const HelpMenu = lazy(async () => {
  const { HelpMenu } = await import("./HelpMenu.tsx")
  return { default: HelpMenu }
})

export const OrganizationList = lazy(async () => {
  const { OrganizationList } = await import("./ContextLists.tsx")
  return { default: OrganizationList }
})

export const WorkspaceList = lazy(async () => {
  const { WorkspaceList } = await import("./ContextLists.tsx")
  return { default: WorkspaceList }
})
