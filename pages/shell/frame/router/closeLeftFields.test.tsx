/*
 * Checks which typing a field takes while the next page is still loading. A small router with one
 * route stands in for the chats, and its loader is held open until the test calls `load`.
 */
import {
  createMemoryHistory,
  createRootRoute,
  createRoute,
  createRouter,
  Outlet,
  RouterProvider
} from "@tanstack/react-router"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { closeLeftFields } from "./closeLeftFields.ts"

/** Chats that are still being loaded when somebody types on. */
async function openNewChat() {
  const rootRoute = createRootRoute({ component: Outlet })
  const loading = Promise.withResolvers<void>()
  // The id in the path is optional, so "/" and "/7" share this route and its text field. Only an
  // address with an id waits for the promise.
  const chat = createRoute({
    getParentRoute: () => rootRoute,
    path: "/{-$chatId}",
    loader: ({ params }) => (params.chatId === undefined ? undefined : loading.promise),
    component: () => (
      <main>
        <textarea aria-label="Message" />
      </main>
    )
  })
  const history = createMemoryHistory()
  const router = createRouter({ routeTree: rootRoute.addChildren([chat]), history })
  await mount(<RouterProvider router={router} />)
  closeLeftFields(router)
  return { history, router, load: loading.resolve }
}

it.each([
  { to: "another chat", state: {}, written: "First" },
  { to: "the chat that the page has made", state: { createdChatId: "7" }, written: "First, next" }
])("on the way to $to there stands: $written", async ({ state, written }) => {
  const { history, router, load } = await openNewChat()
  const field = page.getByLabelText("Message")
  await userEvent.type(field, "First")
  // With an empty state the field turns inert and ", next" is lost, which leaves "First". With a
  // `createdChatId` it stays open and takes the text.
  history.push("/7", state)
  await userEvent.keyboard(", next")
  await expect.element(field).toHaveValue(written)
  load()
  await expect.poll(() => router.state.status).toBe("idle")
  // A page that has stayed can be written on as before.
  await userEvent.keyboard(".")
  // The full stop arrives without a click, so a field that was closed must also have got its focus
  // back.
  await expect.element(field).toHaveValue(`${written}.`)
})
