/*
 * Takes a page away while its beforeLoad still waits, then lets it go on and counts how often the
 * route was entered. The redirect that comes too late must not start another round.
 */
import {
  createMemoryHistory,
  createRootRoute,
  createRoute,
  createRouter,
  redirect,
  RouterProvider
} from "@tanstack/react-router"
import { expect, it } from "vitest"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import type { AppRouter } from "./createAppRouter.ts"
import { useRouterForMount } from "./useRouterForMount.ts"

it("lets a page that has gone before it was there lead on once, and not for ever", async () => {
  const { promise: answer, resolve: tellAnswer } = Promise.withResolvers<void>()
  let visits = 0
  const rootRoute = createRootRoute()
  const homeRoute = createRoute({
    getParentRoute: () => rootRoute,
    path: "/",
    async beforeLoad() {
      await answer
      visits++
      // Whoever is led on without end would keep this test from saying so.
      if (visits < 5) throw redirect({ href: "/work", replace: true })
    }
  })
  const create = () => {
    const routeTree = rootRoute.addChildren([homeRoute])
    return createRouter({ routeTree, history: createMemoryHistory() }) as unknown as AppRouter
  }
  const Pages = () => <RouterProvider router={useRouterForMount(create)} />
  const leave = await mount(<Pages />)
  leave()
  // Only after the page has gone: the other way round, the redirect would come from a page that is
  // still there.
  tellAnswer()
  // Leaves time for further rounds, which would go unseen if the count were read at once.
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(visits).toBe(1)
})
