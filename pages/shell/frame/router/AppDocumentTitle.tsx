import { useRouter, useRouterState, type AnyRoute } from "@tanstack/react-router"
import { useEffect } from "react"

declare module "@tanstack/react-router" {
  interface StaticDataRouteOption {
    /** Gives the title of the window while the route is shown. */
    readonly useDocumentTitle?: () => string | null
  }
}

const appTitle = "Oska"

/* oxlint-disable react/hooks -- a title is drawn anew for each route, so that its hook never changes */

/** Keeps the title of the window with the page in it. */
export function AppDocumentTitle() {
  const { routesById } = useRouter()
  const routeId = useRouterState({
    select: ({ matches }): string | undefined => matches.at(-1)?.routeId
  })
  const route = routeId === undefined ? undefined : (routesById[routeId] as AnyRoute)
  const { useDocumentTitle } = route?.options.staticData ?? {}
  return useDocumentTitle ? <DocumentTitle key={routeId} useTitle={useDocumentTitle} /> : null
}

function DocumentTitle({ useTitle }: { readonly useTitle: () => string | null }) {
  const title = useTitle()
  useEffect(() => {
    document.title = title ?? appTitle
    return () => {
      document.title = appTitle
    }
  }, [title])
  return null
}
