import { lazy } from "react"

// Few starts of the app change the place: the lists, and the search in them, come when they are opened.
export const OrganizationList = lazy(async () => {
  const { OrganizationList } = await import("./ContextLists.tsx")
  return { default: OrganizationList }
})

export const WorkspaceList = lazy(async () => {
  const { WorkspaceList } = await import("./ContextLists.tsx")
  return { default: WorkspaceList }
})
