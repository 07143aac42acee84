/*
 * Opens one web app by the id in the address, if the user's organization has the apps at all.
 */
import { useParams } from "@tanstack/react-router"
import { AppPage, useCatalogEntry } from "../../parts/web-apps/index.ts"
import { useAuthenticatedSession } from "../../service/account/index.ts"
import { AppRedirect } from "../../service/navigation/index.ts"
import { SurfaceRouteNotFound } from "../../service/routes/index.ts"
import { hasAppsAccess } from "./hasAppsAccess.ts"

export function AppPageRoute() {
  // Not bound to one route, so the id may be missing.
  const { entryId }: { readonly entryId?: string } = useParams({ strict: false })
  const { session } = useAuthenticatedSession()
  const entry = useCatalogEntry(entryId)
  // Stands below the hooks, which must run in every render.
  if (!hasAppsAccess(session)) return <AppRedirect href="/chat" />
  // The key makes a different app start with fresh state.
  return entry ? <AppPage key={entry.id} entry={entry} /> : <SurfaceRouteNotFound />
}
