export { hasAppsAccess } from "./hasAppsAccess.ts"
export { appsCatalogRead, useAppPageTitle, useAppsTitle } from "./appsCatalog.ts"

export type { AppPageProps } from "./AppPage.tsx"
export { useDesktopQuorvelAppWebMcp, type QuorvelAppWebMcp } from "./useDesktopQuorvelAppWebMcp.ts"

/** With the first of them that somebody opens. */
export const loadAppsPages = () => import("./pages.ts")
