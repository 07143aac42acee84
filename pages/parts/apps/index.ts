export { AppPage, type AppPageProps } from "./AppPage.tsx"
export { useCatalogEntry, appsCatalogRead, useAppsTitle, useAppPageTitle } from "./appsCatalog.ts"
export { useAppView } from "./useAppView.ts"
export { type QuorvelAppWebMcp, useDesktopQuorvelAppWebMcp } from "./useDesktopQuorvelAppWebMcp.ts"
