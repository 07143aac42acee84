export { AppPage } from "./lateAppPage.ts"
export { useCatalogEntry, appsCatalogRead, useAppsTitle, useAppPageTitle } from "./appsCatalog.ts"
export { useAppView } from "./useAppView.ts"
export { type QuorvelAppWebMcp, useDesktopQuorvelAppWebMcp } from "./useDesktopQuorvelAppWebMcp.ts"
