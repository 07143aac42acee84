/*
 * Drives RouteMemory on a real SettingsStore in a fresh temporary folder. `goTo` reports a
 * navigation inside the page and `load` one that loaded a document; the tests then check the
 * landing that `enterOrganization` returns and the address that `getBundledMainViewURL` would
 * start with. Both read the same settings, so the order of calls matters: a route counts for the
 * organization entered last, and a held link goes first until the page moves on or another
 * organization is entered.
 */
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it } from "vitest"
import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { SettingsStore } from "../../../base/settings/index.ts"
import { getBundledMainViewURL } from "./getBundledMainViewURL.ts"
import { RouteMemory } from "./RouteMemory.ts"

let folder: string
let settings: SettingsStore
let memory: RouteMemory
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "route-memory-"))
  settings = new SettingsStore(join(folder, "settings.json"))
  memory = new RouteMemory(settings)
})
afterEach(() => {
  // Routes are stored with a delay of 250 ms, so a write may still be waiting here; it has to go
  // out while its folder exists.
  settings.flushPendingWrites()
  rmSync(folder, { recursive: true })
})

const at = (path: string): string => `${DESKTOP_APP_ORIGIN}${path}`
const goTo = (path: string): void => memory.rememberMainViewRoute(at(path), { inPage: true })
const load = (path: string): void => memory.rememberMainViewRoute(at(path), { inPage: false })

it("brings the user back to where each organization was left", () => {
  goTo("/code/nobody")
  expect(memory.enterOrganization("a")).toEqual({ status: "new" })
  // `a` has no route yet, so a load is ignored and the start stays at the root. The in-page move
  // below is what counts.
  load("/work")
  expect(getBundledMainViewURL(settings)).toBe(at("/"))
  goTo("/code/a/1?x=1#y")
  expect(memory.enterOrganization("a")).toEqual({ status: "stay" })
  expect(getBundledMainViewURL(settings)).toBe(at("/code/a/1?x=1#y"))

  expect(memory.enterOrganization("b")).toEqual({ status: "new" })
  goTo("/work")
  // `b` has `/work` by now, so this load replaces it, while the foreign address after it changes
  // nothing.
  load("/chat")
  memory.rememberMainViewRoute("https://example.com/", { inPage: true })
  expect(memory.enterOrganization("a")).toEqual({ status: "open", path: "/code/a/1?x=1#y" })
  expect(memory.enterOrganization("b")).toEqual({ status: "open", path: "/chat" })
})

it.each([
  { legacy: at("/chat"), landing: { status: "stay" }, url: at("/chat") },
  { legacy: "https://example.com/", landing: { status: "new" }, url: at("/") },
  { legacy: 5, landing: { status: "new" }, url: at("/") }
])("gives the one route of older versions to the first organization: $legacy", (row) => {
  settings.setSetting("lastMainViewURL", row.legacy)
  expect(memory.enterOrganization("a")).toEqual(row.landing)
  expect(settings.getSetting("lastMainViewURL")).toBeUndefined()
  expect(getBundledMainViewURL(settings)).toBe(row.url)
})

it("opens the page of a link in the first organization, until the page has gone on", () => {
  const held = { status: "open", path: "/code/p/s" }
  memory.holdLaunchPath("/code/p/s")
  // Being asked does not use the link up: the page may need more than one try to get there.
  expect([memory.enterOrganization("a"), memory.enterOrganization("a")]).toEqual([held, held])
  goTo("/code/p/s")
  expect(memory.enterOrganization("a")).toEqual({ status: "stay" })

  memory.holdLaunchPath("/code/p/s")
  expect(memory.enterOrganization("a")).toEqual(held)
  expect(memory.enterOrganization("b")).toEqual({ status: "new" })
  // Entering `b` dropped the held link. This equal answer comes from the route that the `goTo`
  // above stored for `a`.
  expect(memory.enterOrganization("a")).toEqual(held)
})

it("keeps the page of a link while its user signs in again", () => {
  memory.enterOrganization("a")
  goTo("/work")
  load("/work")
  memory.holdLaunchPath("/code/p/s")
  // The same address as the last one told, so it does not count as a move and the held link
  // survives.
  goTo("/work")
  expect(memory.enterOrganization("a")).toEqual({ status: "open", path: "/code/p/s" })
})

const elsewhere = `share_context=${encodeURIComponent('{"organizationId":"b"}')}`

it("leaves an organization by a link, and comes back to the page before it", () => {
  memory.enterOrganization("a")
  goTo("/work/1")
  // This is no place to come back to, and the stored `/work/1` has another pathname, so it stays.
  goTo(`/work/2?${elsewhere}`)
  expect(memory.enterOrganization("b")).toEqual({ status: "new" })
  expect(memory.enterOrganization("a")).toEqual({ status: "open", path: "/work/1" })
  // This time from the page that tells where the chat is.
  goTo("/work/2")
  // Now the stored route is `/work/2` itself. The pathnames match, so it is deleted and `a` has
  // nothing to return to.
  goTo(`/work/2?${elsewhere}`)
  memory.enterOrganization("b")
  expect(memory.enterOrganization("a")).toEqual({ status: "new" })
  goTo("/work?context_restore=failed&x=1")
  expect(getBundledMainViewURL(settings)).toBe(at("/work?x=1"))
})

it("comes back to no temporary chat", () => {
  memory.enterOrganization("a")
  goTo("/work/1")
  goTo("/work/temporary-chat")
  goTo("/work/2?temporary=1")
  expect(getBundledMainViewURL(settings)).toBe(at("/work/1"))
})

it("drops the links to other organizations that older versions have stored", () => {
  settings.setSetting("lastOrganizationId", "b")
  settings.setSetting("mainViewRoutes", {
    a: at(`/work/2?${elsewhere}`),
    b: at(`/work/3?${elsewhere}`)
  })
  expect(getBundledMainViewURL(settings)).toBe(at("/"))
  expect(memory.enterOrganization("a")).toEqual({ status: "new" })
})

it("outlives settings that somebody has damaged", () => {
  settings.setSetting("lastOrganizationId", { a: 1 })
  settings.setSetting("mainViewRoutes", ["x"])
  goTo("/work")
  expect(getBundledMainViewURL(settings)).toBe(at("/"))
  // `Object.fromEntries` makes `__proto__` an ordinary own key, so even this id gets a route that
  // can be read back.
  expect(memory.enterOrganization("__proto__")).toEqual({ status: "new" })
  goTo("/work")
  expect(getBundledMainViewURL(settings)).toBe(at("/work"))
})

it("leads on to a link's page that was loaded before the page knew whose it is", () => {
  memory.holdLaunchPath("/code/p/s")
  // No organization has been entered, so this report and the next return before they could drop
  // the held link.
  load("/code/p/s")
  goTo("/")
  expect(memory.enterOrganization("b")).toEqual({ status: "open", path: "/code/p/s" })
  goTo("/work")
  expect(memory.enterOrganization("b")).toEqual({ status: "stay" })
})
