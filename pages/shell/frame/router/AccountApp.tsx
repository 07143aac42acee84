/*
 * Runs the app for one person in one organization and workspace. AccountApp waits for the restored
 * queries, reads the access and remembers the identity it was mounted with; a different one later
 * replaces the pages with the step into the other context. Otherwise Pages makes the router once,
 * connects it to the app's navigation and puts the sidebar, the commands and the reporters around
 * the routes. The router's loaders receive the access and the code procedures through its context.
 */
import { createBrowserHistory, RouterProvider } from "@tanstack/react-router"
import { use, useCallback, useEffect, useState } from "react"
import { createLateComponent } from "../../../base/design-system/index.ts"
import { ipc } from "../../../base/rpc/index.ts"
import { RecentVisitsProvider } from "../../../coding/session-lists/index.ts"
import { WendleProfileDialog } from "../../../places/settings/index.ts"
import {
  enterOrganization,
  useAccess,
  useClientEnv,
  type Access
} from "../../../service/account/index.ts"
import { useOptionalCodeTRPC } from "../../../service/code-procedures/index.ts"
import { AppNavigationProvider } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient, whenRestored } from "../../../service/query/index.ts"
import { WindowFindBar } from "../../find-bar/index.ts"
import { CommandPalette, DictationHistoryCommands } from "../../palette/index.ts"
import { DesktopInternalReport } from "../../report/index.ts"
import { enterContext } from "../account-switch/switchContext.ts"
import { SidebarLayout } from "../sidebar/SidebarLayout.tsx"
import { AppInitialPending } from "./AppInitialPending.tsx"
import { CodeAccess } from "./CodeAccess.tsx"
import { ContextRestoreNotice } from "./ContextRestoreNotice.tsx"
import { CountLocalAsks } from "./CountLocalAsks.tsx"
import { createAppRouter, type AppRouter } from "./createAppRouter.ts"
import { enterAfterReload } from "./enterAfterReload.ts"
import { rememberPlace, returnToPlace } from "./placeLeft.ts"
import { ReportAccountChange } from "./ReportAccountChange.tsx"
import { ReportConnectorChanges } from "./ReportConnectorChanges.tsx"
import { ReportMisdirectedRequests } from "./ReportMisdirectedRequests.tsx"
import { useDeferredPendingMs } from "./useDeferredPendingMs.ts"
import { useHostNavigation } from "./useHostNavigation.ts"
import { useReloadOnAccessChange } from "./useReloadOnAccessChange.ts"
import { useRouterForMount } from "./useRouterForMount.ts"
import { useSendUnsaved } from "./useSendUnsaved.ts"
import { WindowPending } from "./WindowPending.tsx"

// Built pages leave it out: only the menu of those who develop the app can begin it.
const StressTest = import.meta.env.DEV
  ? createLateComponent(async () => (await import("../../developer-tools/index.ts")).StressTest)
  : null

/** The app of one person at one place in the service. */
export function AccountApp() {
  // Suspends until the restoring is done, so nothing below reads the queries before that.
  use(whenRestored())
  const access = useAccess()
  const identity = identityOf(access)
  // State keeps the identity of the first rendering, while `identity` follows the access.
  // Comparing the two reveals a move: if only the workspace goes from "w1" to "w2", the joined
  // strings already differ.
  const [ownIdentity] = useState(identity)
  const isOther = Object.values(identity).join() !== Object.values(ownIdentity).join()
  // Dropping Pages also runs its cleanup, which remembers the place under the identity that is
  // being left.
  return isOther ? <EnterOtherContext /> : <Pages access={access} />
}

/** Another window, or the service itself, has moved the person. */
function EnterOtherContext() {
  useEffect(() => void enterContext(), [])
  return <WindowPending />
}

function Pages({ access }: { readonly access: Access }) {
  const { session, settings } = access
  const workPluginsDeployed = useClientEnv("WORK_PLUGINS_ENABLED")
  const identity = Object.values(identityOf(access)).join()
  // The order counts: both calls come before createBrowserHistory, which reads the address of the
  // window. Whatever they do to the address is thus what the router starts from.
  const router = useRouterForMount(() => {
    enterAfterReload(identity)
    returnToPlace(identity)
    return createAppRouter(
      {
        access,
        queryClient,
        procedureUtils,
        // Handed over as a function, so that the service is asked only when the router wants a
        // landing.
        findLanding: () => findLanding(session.organization.id)
      },
      createBrowserHistory()
    )
  })
  // The effect does nothing on mounting; the inner function is its cleanup. The place is
  // remembered when the pages go away, under the same joined identity that returnToPlace is given.
  useEffect(() => () => rememberPlace(identity), [identity])
  useSendUnsaved()
  const { store, actions } = useHostNavigation(router)
  useDeferredPendingMs(router)
  // Takes the template of the third matched route, counted from the root, so reports carry a
  // pattern instead of the actual path. A path that matches fewer than three routes counts as
  // "other". The callback stays the same as long as the router does.
  const classifyRouteTemplate = useCallback(
    (pathname: string) => router.getMatchedRoutes(pathname)[2]?.fullPath ?? "other",
    [router]
  )
  // Receives the current values on every rendering, whereas the router was created with the access
  // of the first one.
  useReloadOnAccessChange(router, { session, settings, workPluginsDeployed })
  return (
    <AppNavigationProvider store={store} actions={actions}>
      <CodeAccess session={session}>
        <RecentVisitsProvider>
          <SidebarLayout>
            <AppInitialPending router={router} />
            <Routes router={router} access={access} />
          </SidebarLayout>
          <CommandPalette />
          <DictationHistoryCommands />
          <WindowFindBar />
        </RecentVisitsProvider>
        <ReportAccountChange {...identityOf(access)} />
        <ReportConnectorChanges />
        <ReportMisdirectedRequests />
        <CountLocalAsks />
        <ContextRestoreNotice />
        <WendleProfileDialog />
        {StressTest && <StressTest />}
        <DesktopInternalReport session={session} classifyRouteTemplate={classifyRouteTemplate} />
      </CodeAccess>
    </AppNavigationProvider>
  )
}

interface RoutesProps {
  readonly router: AppRouter
  readonly access: Access
}

/** With all that their loaders need. */
function Routes({ router, access }: RoutesProps) {
  // Read here rather than in Pages, because this component is drawn below CodeAccess and Pages is
  // above it. A null becomes undefined, which the router's context takes as absent.
  const codeProcedures = useOptionalCodeTRPC() ?? undefined
  return <RouterProvider router={router} context={{ access, codeProcedures }} />
}

/**
 * The order of these three decides the joined string, such as "o1,u1,w1", by which moves are
 * noticed and places are kept. Every use in this module goes through this function, so the strings
 * stay comparable.
 */
const identityOf = ({ session: { organization, user, workspace } }: Access) => ({
  organizationId: organization.id,
  userId: user.id,
  workspaceId: workspace.id
})

/** Null when the page is already where it should be. */
async function findLanding(organizationId: string): Promise<string | null> {
  try {
    const landing = await enterOrganization(ipc, organizationId)
    // Only an open landing has a path to go to. A failed answer or any other status gives null,
    // the same as no move at all.
    return landing !== "failed" && landing.status === "open" ? landing.path : null
  } catch {
    // A landing is a convenience: when the request throws, the app stays where it is instead of
    // failing to start.
    return null
  }
}
