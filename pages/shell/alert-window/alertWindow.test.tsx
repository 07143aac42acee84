/*
 * Runs the alert window in a real browser page against a hand-made runtime. `openWindow` mounts it
 * and returns `tell`, which plays the main process, and `heard`, which collects the commands sent
 * back. The tests cover the way of an alert and its answer, and the layout of a long text.
 */
import { Suspense } from "react"
import { createRoot } from "react-dom/client"
import { expect, it, onTestFinished } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { AlertCard } from "#shared/desktop/alerts/rpc.ts"
import type { RuntimeOf, SubscriptionSnapshot } from "#shared/desktop/rpc/index.ts"
import { EnglishTexts } from "../../base/i18n/index.ts"
import { RpcRuntimeProvider } from "../../base/rpc/index.ts"
import { AlertWindow } from "./AlertWindow.tsx"
import "./styles.css"

const anAlert: AlertCard = {
  alertId: "disk",
  title: "This disk is almost full",
  body: "1.2 GB are left.",
  isDismissable: true,
  actions: [{ id: "free", label: "Free space", variant: "primary" }]
}

/** The window beside a main process that tells alerts and hears answers. */
function openWindow() {
  const listeners = new Set<() => void>()
  const heard: unknown[] = []
  // The window starts without an alert, so it suspends and the empty fallback stands in its place.
  let snapshot: SubscriptionSnapshot<AlertCard> = { status: "loading" }
  const { promise: ready, resolve } = Promise.withResolvers<void>()
  const store = {
    getSnapshot: () => snapshot,
    subscribe: (listener: () => void) => {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    ready: () => ready
  }
  // Only the two members that the window uses are there, hence the cast. Each command is kept with
  // all its arguments, as in `["alert.respond", answer]`.
  const runtime = {
    command: async (...command: readonly unknown[]) => void heard.push(command),
    subscription: () => store
  } as unknown as RuntimeOf<{}, {}>
  const container = document.body.appendChild(document.createElement("div"))
  const root = createRoot(container)
  onTestFinished(() => {
    root.unmount()
    container.remove()
  })
  root.render(
    <EnglishTexts>
      <RpcRuntimeProvider runtime={runtime}>
        <Suspense fallback={null}>
          <AlertWindow />
        </Suspense>
      </RpcRuntimeProvider>
    </EnglishTexts>
  )
  return {
    heard,
    tell: (value: AlertCard): void => {
      // The snapshot has to be replaced before anybody is told, because listeners and the waiting
      // window read it as soon as they wake.
      snapshot = { status: "ready", value, stale: false }
      listeners.forEach((listener) => listener())
      // Ends the first wait. On later calls the promise is settled already, and the listeners
      // alone carry the news.
      resolve()
    }
  }
}

it("shows each alert, and gives back what the user answers, once", async () => {
  const { heard, tell } = openWindow()
  expect(page.getByRole("alertdialog").query()).toBeNull()
  tell(anAlert)
  await userEvent.click(page.getByRole("button", { name: "Free space" }))
  // Compares the whole list, so a second command for the same click would fail here.
  expect(heard).toEqual([["alert.respond", { alertId: "disk", actionId: "free" }]])
  tell({ ...anAlert, alertId: "meeting", title: "The meeting has ended" })
  await expect.element(page.getByText("The meeting has ended")).toBeVisible()
  await userEvent.click(page.getByRole("button", { name: "Dismiss" }))
  expect(heard.at(-1)).toEqual(["alert.respond", { alertId: "meeting", actionId: null }])
})

it("scrolls a long text, and keeps its buttons within reach", async () => {
  const { tell } = openWindow()
  // 12 characters 5000 times make 60,000, far more than a window can show.
  tell({ ...anAlert, body: "Many words. ".repeat(5000) })
  const button = page.getByRole("button", { name: "Free space" })
  await expect.element(button).toBeInViewport({ ratio: 1 })
  // Two steps up from the body lies the row that scrolls. Its lower edge must end above the
  // button, or the text would run beneath it.
  const text = page.getByText(/^Many words/).element().parentElement!.parentElement!
  expect(text.getBoundingClientRect().bottom).toBeLessThan(
    button.element().getBoundingClientRect().top
  )
})
