/*
 * Runs the hook under a real router with its history in memory, and compares what the page shows
 * with what is left of the address.
 */
import {
  createMemoryHistory,
  createRootRoute,
  createRouter,
  RouterProvider
} from "@tanstack/react-router"
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { useAskedParam } from "./useAskedParam.ts"

function Asked() {
  const thread = useAskedParam("thread", "ask")
  const post = useAskedParam("post")
  return (
    <p>{[thread, post].map((asked) => `${asked?.value} ${asked?.request ?? ""}`).join(", ")}</p>
  )
}

it("hears the same link again, and leaves the rest of the address alone", async () => {
  const history = createMemoryHistory({ initialEntries: ["/?thread=a&ask=7&post=b&tab=c"] })
  const router = createRouter({ routeTree: createRootRoute({ component: Asked }), history })
  await mount(<RouterProvider router={router} />)
  await expect.element(page.getByText("a 1, b 1")).toBeVisible()
  await expect.poll(() => history.location.href).toBe("/?tab=c")
  // Once taken out, thread was undefined in between, so the same "a" counts as a new value and its
  // request goes from 1 to 2. The post keeps its last answer.
  history.push("/?thread=a&tab=c")
  await expect.element(page.getByText("a 2, b 1")).toBeVisible()
  await expect.poll(() => history.location.href).toBe("/?tab=c")
})
