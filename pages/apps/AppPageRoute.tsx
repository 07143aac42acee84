/*
 * Turns the entry id of the route into an app page, sends people without access to the chat, and
 * shows the not-found page for an id without an entry.
 */
import { useParams } from "@tanstack/react-router"
import { useAuthenticatedSession } from "../account/index.ts"
import { AppRedirect } from "../navigation/index.ts"
import { SurfaceRouteNotFound } from "../routes/index.ts"
import { AppPage } from "./AppPage.tsx"
import { useCatalogEntry } from "./appsCatalog.ts"
import { hasAppsAccess } from "./hasAppsAccess.ts"

export function AppPageRoute() {
  const { entryId }: { readonly entryId?: string } = useParams({ strict: false })
  const { session } = useAuthenticatedSession()
  const entry = useCatalogEntry(entryId)
  if (!hasAppsAccess(session)) return <AppRedirect href="/chat" />
  // The key remounts the page for another entry, so no state of the previous app carries over.
  return entry ? <AppPage key={entry.id} entry={entry} /> : <SurfaceRouteNotFound />
}
