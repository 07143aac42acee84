import { useEffect, useMemo, useState } from "react"
import { SHARE_CONTEXT_PARAM } from "#shared/desktop/navigation/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { leaveOpenModal } from "../../../base/keybindings/index.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import { useSignOut } from "../../../service/account/index.ts"
import {
  createAppLinks,
  createAppNavigationLocationStore,
  type AppNavigationActions,
  type AppNavigationLocation,
  type AppNavigationLocationStore
} from "../../../service/navigation/index.ts"
import { askOpenDialogFirst } from "./askOpenDialogFirst.ts"
import { closeLeftFields } from "./closeLeftFields.ts"
import type { AppRouter } from "./createAppRouter.ts"
import { parseSearch } from "./searchText.ts"

export interface HostNavigation {
  readonly store: AppNavigationLocationStore
  readonly actions: AppNavigationActions
}

/** Lets all pages move through the router without knowing it. */
export function useHostNavigation(router: AppRouter): HostNavigation {
  const signOut = useSignOut()
  const { desktopApi } = useDesktop()
  const [store] = useState(() => createAppNavigationLocationStore(readLocation(router)))
  // Told by the history, the sidebar changes at once and not with the page.
  useEffect(
    () =>
      router.history.subscribe(() => {
        const location = readLocation(router)
        // The pages of now would take for themselves what a link brings to another organization.
        const isForContext = new URLSearchParams(location.queryString).has(SHARE_CONTEXT_PARAM)
        if (!isForContext) store.setState(location)
      }),
    [router, store]
  )
  const actions = useMemo(() => createActions(router, signOut), [router, signOut])
  useEffect(
    // A notice or a link takes nobody away from what they write in a dialog.
    () => desktopApi?.onNavigateToPath((href) => leaveOpenModal(() => actions.push(href))),
    [desktopApi, actions]
  )
  useEffect(askOpenDialogFirst, [])
  useEffect(() => closeLeftFields(router), [router])
  return { store, actions }
}

function createActions(router: AppRouter, signOut: () => Promise<void>): AppNavigationActions {
  const { history } = router
  const go = (method: "push" | "replace") => (href: string) => {
    if (href === "/logout") signOut().catch((error: unknown) => captureException(error))
    // Who asks for the same page again does not want to go back to it twice.
    else history[href === history.location.href ? "replace" : method](href)
  }
  const movement = {
    push: go("push"),
    replace: go("replace"),
    prefetch(href: string) {
      const { pathname, search } = new URL(href, location.origin)
      // Whoever goes there sees what was wrong.
      router.preloadRoute({ to: pathname, search: parseSearch(search) }).catch(() => {})
    }
  }
  return { ...movement, ...createAppLinks(movement) }
}

function readLocation({ history }: AppRouter): AppNavigationLocation {
  const { pathname, search } = history.location
  return { pathname, queryString: search.replace(/^\?/, "") }
}
