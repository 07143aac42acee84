export { appsCatalogRead, useAppPageTitle, useAppsTitle, useCatalogEntry } from "./appsCatalog.ts"
