export { hasAppsAccess } from "./hasAppsAccess.ts"
export { appsCatalogRead, useAppPageTitle, useAppsTitle, useCatalogEntry } from "./appsCatalog.ts"

/** With the first of them that somebody opens. */
export const loadAppsPages = () => import("./pages.ts")
