/*
 * Uses the sidebar in an example window as a person would, by mouse and keys, and checks the
 * chosen tab, the address, the state of the buttons and the events that were tracked. The helper
 * open sets the address before it mounts, so that the window starts on that page. Tracked events
 * go to a list that is emptied before each test.
 */
import { beforeEach, expect, it, vi } from "vitest"
import { page as browser, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { installTelemetrySink } from "../../../base/telemetry/index.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { commandPaletteState } from "../../palette/index.ts"
import { address, ExampleWindow, type SignedInAccount } from "../examples/ExampleWindow.tsx"
import { SidebarLayout } from "./SidebarLayout.tsx"

let tracked: unknown[] = []
beforeEach(async () => {
  // A fixed size, as the room for the tabs' names depends on the layout.
  await browser.viewport(1200, 700)
  tracked = []
  installTelemetrySink({
    report: () => {},
    track: (_, properties) => tracked.push(properties)
  })
})

const open = (href: string, account?: SignedInAccount) => {
  address.go(href)
  return mount(
    <ExampleWindow account={account}>
      <SidebarLayout>page</SidebarLayout>
    </ExampleWindow>
  )
}
const isOpen = () => document.querySelector("aside")?.dataset["state"] === "expanded"
const tab = (name: string) => browser.getByRole("tab", { name })
/**
 * Looks for a tab inside the marked row, so that the mark does not count without tabs.
 */
const isTight = () => document.querySelector("[data-tight] [role=tab]") !== null
const tabs = () => Array.from(document.querySelectorAll("[role=tab]"), (tab) => tab.textContent)

it("switches to where the user was on the other surface, by mouse and keys", async () => {
  await open("/work/projects/plans?view=list")
  await expect.poll(tabs, { timeout: 20_000 }).toEqual(["Chat", "Work", "Code"])
  commandPaletteState.setOpen(true)
  // A click on the tab that is already chosen keeps the address and tracks nothing, yet it still
  // closes the palette.
  await tab("Work").click()
  expect(address.read()).toBe("/work/projects/plans?view=list")
  expect(commandPaletteState.isOpen()).toBe(false)
  expect(tracked).toEqual([])

  await tab("Chat").click()
  expect(address.read()).toBe("/chat")
  await expect.element(tab("Chat")).toHaveAttribute("aria-selected", "true")
  expect(tracked).toEqual([
    { has_unseen_activity: false, product_surface: "chat", trigger: "click" }
  ])

  // The arrow moves the focus alone, and the address waits for Enter. A press by key has a click
  // count of 0, which is why the trigger is then "keyboard".
  await userEvent.keyboard("{ArrowRight}")
  await expect.element(tab("Work")).toHaveFocus()
  expect(address.read()).toBe("/chat")
  await userEvent.keyboard("{Enter}")
  await vi.waitFor(() => expect(address.read()).toBe("/work/projects/plans?view=list"))
  expect(tracked.at(-1)).toMatchObject({ trigger: "keyboard" })

  // This page stays open under either surface: choosing Chat moves the selection but not the
  // address.
  address.go("/libraries")
  await expect.element(tab("Work")).toHaveAttribute("aria-selected", "true")
  await tab("Chat").click()
  expect(address.read()).toBe("/libraries")
  await expect.element(tab("Chat")).toHaveAttribute("aria-selected", "true")
})

it("shows the chosen surface's name alone as soon as larger texts leave no room for all", async () => {
  await open("/chat")
  await expect.element(tab("Work"), { timeout: 20_000 }).toBeVisible()
  const { style } = document.documentElement
  expect(isTight()).toBe(false)
  // The window keeps its size while the texts grow to 2.5 times theirs. Taking the scale away
  // again shows that the names come back too, and are not just dropped once.
  style.setProperty("--text-scale", "2.5")
  await expect.poll(isTight).toBe(true)
  style.removeProperty("--text-scale")
  await expect.poll(isTight).toBe(false)
})

it("does not come back to a link that leads to another organization", async () => {
  await open("/chat")
  const projects = "/work/projects"
  const context = encodeURIComponent('{"organizationId":"o","workspaceId":"w"}')
  const elsewhere = `${projects}/theirs?share_context=${context}`
  const leaveAndReturn = async (href: string) => {
    address.go(href)
    await tab("Chat").click()
    await tab("Work").click()
    return address.read()
  }
  await expect.element(tab("Work"), { timeout: 20_000 }).toBeVisible()
  expect(await leaveAndReturn(`${projects}/plans`)).toBe(`${projects}/plans`)
  // The link's address was not kept as Work's last page, so the way back leads to the plans seen
  // before it.
  expect(await leaveAndReturn(elsewhere)).toBe(`${projects}/plans`)
  // This time from the page that tells where it is.
  expect(await leaveAndReturn(`${projects}/theirs`)).toBe(`${projects}/theirs`)
  // Now the page kept for Work has the same path as the link. It is not returned to either, and
  // Work opens at its start.
  expect(await leaveAndReturn(elsewhere)).toBe("/work")
})

it("stays on the surface that a page of all surfaces was opened from", async () => {
  await open("/work/a")
  await expect.element(tab("Work"), { timeout: 20_000 }).toHaveAttribute("aria-selected", "true")
  // The same address is opened from Work and later from Chat. As the chosen tab differs, it must
  // come from the page before and not from the address.
  address.go("/connections")
  await expect.element(tab("Work")).toHaveAttribute("aria-selected", "true")
  address.go("/chat/a")
  await expect.element(tab("Chat")).toHaveAttribute("aria-selected", "true")
  address.go("/connections")
  await expect.element(tab("Chat")).toHaveAttribute("aria-selected", "true")
})

it("takes a click while the page is still on its way home", async () => {
  const workspace = { id: "new", name: "New", icon: null }
  await open("/", { session: aSession({ workspace }) })
  // Waits for the tab but not for the address, so that the click can come while "/" is still
  // leading on.
  await expect.element(tab("Work")).toHaveAttribute("aria-selected", "true")
  await tab("Chat").click()
  expect(address.read()).toBe("/chat")
})

it("offers no choice where there is none", async () => {
  await open("/work", { isMigrated: true, off: ["codeTabEnabled"] })
  // The click waits for the button, so that the tabs are not looked for before the sidebar is
  // drawn. With fewer than two surfaces to show, the switcher draws no tabs.
  await browser.getByRole("button", { name: /New chat/ }).click()
  expect(tabs()).toEqual([])
  expect(address.read()).toBe("/work")
})

it("opens and closes the sidebar by its keys and its button", async () => {
  await open("/work")
  expect(isOpen()).toBe(true)
  // Closed by the keys and opened by the button, which shows that both change the same state.
  await userEvent.keyboard("{Control>}.{/Control}")
  expect(isOpen()).toBe(false)
  await browser.getByRole("button", { name: "Show or hide the sidebar" }).click()
  expect(isOpen()).toBe(true)
})

it("goes back and forward as far as the history leads", async () => {
  await open("/work")
  const [back, forward] = ["Go back", "Go forward"].map((name) =>
    browser.getByRole("button", { name })
  )
  const start = location.href
  history.pushState(null, "", "#next")
  await expect.element(back!).toBeEnabled()
  await expect.element(forward!).toBeDisabled()
  await back!.click()
  await expect.element(forward!).toBeEnabled()
  expect(location.href).toBe(start)
  // A new entry after a step back drops those ahead of it, so that forward is off again.
  history.pushState(null, "", "#other")
  await expect.element(forward!).toBeDisabled()
  // Leaves the pushed entry, so that the address is again the one from the start.
  history.back()
})
