import { lazy } from "react"

// Few starts of the app open these: they, the search and the menus in them, come when they are opened.

const loadOverview = () => import("./AccountMenuOverview.tsx")

/** For whoever is about to open the menu: its first frame is then whole. */
export const prepareAccountMenu = () => void loadOverview()

export const AccountMenuOverview = lazy(async () => {
  const { AccountMenuOverview } = await loadOverview()
  return { default: AccountMenuOverview }
})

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
