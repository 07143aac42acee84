import { useQuery } from "@tanstack/react-query"
import { useParams } from "@tanstack/react-router"
import type { AppEntry } from "#shared/service/apps.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { procedureUtils } from "../../service/query/index.ts"
import { routeRead, type AppRouteContext } from "../../service/routes/index.ts"

/** The apps that people can open inside of Oska. */
export const appsCatalogRead = (procedures: AppRouteContext["procedureUtils"]) =>
  routeRead(procedures.apps.catalog.queryOptions())

/** Undefined while the catalogue loads, too. */
export const useCatalogEntry = (entryId: string | undefined): AppEntry | undefined =>
  useQuery(appsCatalogRead(procedureUtils)).data?.find(({ id }) => id === entryId)

export const useAppsTitle = (): string => useTranslations("Apps")("title")

/** The title of the app that the address names, or of all apps. */
export function useAppPageTitle(): string {
  const { entryId }: { readonly entryId?: string } = useParams({ strict: false })
  const appsTitle = useAppsTitle()
  return useCatalogEntry(entryId)?.title ?? appsTitle
}
