/*
 * Tests who gets to see the apps, and how an app's view follows its place on the page. Both tests
 * mount through one helper that supplies session, catalog, navigation and desktop runtime, and
 * that hands back a way to read the current path. The second test plays the desktop side itself:
 * it sends statuses and records the places that come back.
 */
import type { ReactNode } from "react"
import { expect, it } from "vitest"
import type { AppViewStatus } from "#shared/desktop/quorvel-apps/rpc.ts"
import type { RuntimeOf, SubscriptionSnapshot } from "#shared/desktop/rpc/index.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { RpcRuntimeProvider } from "../../base/rpc/index.ts"
import { useAppView } from "../../parts/web-apps/index.ts"
import { answerService } from "../../service/account/examples/answerService.ts"
import { aSession } from "../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../service/account/examples/ExampleAccount.tsx"
import {
  AppNavigationProvider,
  createAppLinks,
  createAppNavigationLocationStore
} from "../../service/navigation/index.ts"
import { queryClient } from "../../service/query/index.ts"
import { AppsRoute } from "./AppsRoute.tsx"

async function open(page: ReactNode, featureFlags = {}, runtime = {}) {
  // The cache is shared by all mounts, so without this the session with the flag could still
  // answer for the one without.
  queryClient.clear()
  answerService({
    "user.session": () =>
      aSession({ organization: { id: "tidewater", name: "Tidewater", featureFlags } }),
    "apps.catalog": () => [
      { id: "tide-table", title: "Tide table", description: "When the water comes", url: "" }
    ]
  })
  const store = createAppNavigationLocationStore({ pathname: "/apps", queryString: "" })
  // Push and replace both just set the path, as the tests look only at where one ends up.
  const go = (pathname: string) => store.setState({ pathname, queryString: "" })
  const movement = { push: go, replace: go, prefetch: () => {} }
  await mount(
    <RpcRuntimeProvider runtime={runtime as RuntimeOf<{}, {}>}>
      <ExampleAccount>
        <AppNavigationProvider store={store} actions={{ ...movement, ...createAppLinks(movement) }}>
          {page}
        </AppNavigationProvider>
      </ExampleAccount>
    </RpcRuntimeProvider>
  )
  // A function and not a value, since the path changes after mounting.
  return () => store.getState().pathname
}

it("lists the apps, and leads those away who have none", async () => {
  const place = await open(<AppsRoute />, { quorvel_apps: true })
  await expect.poll(() => document.body.innerText).toContain("When the water comes")
  document.querySelector<HTMLElement>("[role=button], [tabindex='0']")!.click()
  expect(place()).toBe("/apps/tide-table")
  // The same route without the flag, so the redirect is the only thing that can change the path.
  const placeWithout = await open(<AppsRoute />)
  await expect.poll(placeWithout).toBe("/chat")
})

/**
 * The rounded corner and the clipping belong to the outer box, while placeRef sits on the inner
 * one. The view must therefore take its corners from what surrounds it: "9px 0 0 0" arrives as [9,
 * 0, 0, 0].
 */
function Place() {
  const { placeRef, status } = useAppView("https://tides.example/")
  return (
    <div
      id="place"
      style={{ position: "fixed", left: 20, top: 30, borderRadius: "9px 0 0 0", overflow: "clip" }}
    >
      <div ref={placeRef} style={{ width: 200, height: 100 }}>
        {status}
      </div>
    </div>
  )
}

it("lays an app's view over its place while there is something to see", async () => {
  const places: unknown[] = []
  const listeners = new Set<() => void>()
  let snapshot: SubscriptionSnapshot<AppViewStatus> = { status: "loading" }
  // The snapshot is replaced before the listeners are called, because they read it when told.
  const tell = (value: AppViewStatus) => {
    snapshot = { status: "ready", value, stale: false }
    for (const listener of listeners) listener()
  }
  // Stands in for the desktop: it records the place of every command, whatever its tag, and offers
  // one subscription with the status above.
  const runtime = {
    command: async (_tag: string, { place }: { readonly place: unknown }) => places.push(place),
    subscription: () => ({
      getSnapshot: () => snapshot,
      subscribe: (listener: () => void) => {
        listeners.add(listener)
        return () => listeners.delete(listener)
      }
    })
  }
  await open(<Place />, {}, runtime)
  await expect.poll(() => listeners.size).toBe(1)
  // While the status is still loading, no place may be sent.
  expect(places).toEqual([])
  tell("shown")
  const place = { x: 20, y: 30, width: 200, height: 100, cornerRadii: [9, 0, 0, 0] }
  await expect.poll(() => places).toEqual([place])
  document.querySelector<HTMLElement>("#place > div")!.style.width = "300px"
  await expect.poll(() => places.at(-1)).toEqual({ ...place, width: 300 })
  // As beside the sidebar: at once as large as at the end of the slide, and still elsewhere.
  const box = document.querySelector<HTMLElement>("#place")!
  // Slides the box from 40 pixels to the right back to its place, while the width below changes at
  // once. A measurement taken only at the change of size would keep x near 60; the last one sent
  // must have x 20 again.
  box.animate({ transform: ["translateX(40px)", "none"] }, 200)
  box.querySelector("div")!.style.width = "250px"
  await expect.poll(() => places.at(-1)).toEqual({ ...place, width: 250 })
  tell("failed")
  // After a failure null is sent in place of a rectangle, as there is no longer a view to lay over
  // the page.
  await expect.poll(() => places.at(-1)).toBe(null)
})
