import { createRootRouteWithContext, createRoute, Outlet, redirect } from "@tanstack/react-router"
import type { CodeProcedures } from "../../../service/code-procedures/index.ts"
import { isChatWorkMigrated, resolveHomeHref } from "../../../service/product-surfaces/index.ts"
import type { AppRouteContext } from "../../../service/routes/index.ts"
import { AppDocumentTitle } from "./AppDocumentTitle.tsx"
import { AppNotFound } from "./AppNotFound.tsx"
import { followShareContext } from "./share-context/followShareContext.ts"

export interface RootRouteContext extends AppRouteContext {
  /** Where the user was last, or wanted to go before signing in. Null to stay, and after the first call. */
  readonly takeLanding: () => Promise<string | null>
  /** Missing where nobody can code. */
  readonly codeProcedures?: CodeProcedures | undefined
}

export const rootRoute = createRootRouteWithContext<RootRouteContext>()({
  async beforeLoad({ context, preload }) {
    // Nobody has gone there yet.
    if (preload) return
    const href = (await context.takeLanding()) ?? (await followShareContext(context))
    if (href !== null) throw redirect({ href, replace: true })
  },
  component: () => (
    <>
      <AppDocumentTitle />
      <Outlet />
    </>
  ),
  notFoundComponent: AppNotFound
})

/** Leads to the user's own first page. */
export const homeRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: "/",
  async beforeLoad({ context: { access, queryClient, procedureUtils }, location }) {
    const href = await resolveHomeHref({
      ...access,
      isChatWorkMigrated: () => isChatWorkMigrated(queryClient, procedureUtils),
      searchParams: new URLSearchParams(location.searchStr)
    })
    throw redirect({ href, replace: true })
  }
})
