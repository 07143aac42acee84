/*
 * Runs RuntimeConfig against a settings store in memory, to show which server is in use after
 * moves, resets, late answers and a change of the home server. Handing the settings of one start
 * to the next plays a restart of the app, as nothing else carries over.
 */
import { expect, it, vi } from "vitest"
import { aSettingsStore } from "./fixtures/aSettingsStore.ts"
import { BUILD_HOME_SERVER } from "./hostedService.ts"
import { RuntimeConfig } from "./RuntimeConfig.ts"

const home = BUILD_HOME_SERVER.wendleURL
const acmeDomain = "acme.oska-cloud.localhost"
const acme = `https://${acmeDomain}/`

function start(settings = aSettingsStore(), config = BUILD_HOME_SERVER) {
  const runtimeConfig = new RuntimeConfig()
  const forgetAccount = vi.fn<() => void>()
  runtimeConfig.start(config, settings, forgetAccount)
  const moves: string[] = []
  // Subscribed after the start, so the list holds later moves only, not the server that the start
  // itself picked.
  runtimeConfig.subscribeToOrigin(() => void moves.push(runtimeConfig.resolved.wendleURL))
  const onMove = vi.fn<(notice: { readonly reloadPage: boolean }) => void>()
  runtimeConfig.setOriginChangeHandler(onMove)
  return { runtimeConfig, settings, moves, onMove, forgetAccount }
}

it("moves to an organization's domain, also at the next start, and back", () => {
  const { runtimeConfig, settings, moves, onMove } = start()
  expect(runtimeConfig.moveToOrganizationDomain(acmeDomain, { reloadPage: true })).toBe(true)
  expect(start(settings).runtimeConfig.resolved.wendleURL).toBe(acme)
  expect(runtimeConfig.resetDesktopRuntimeConfig("sign_out")).toBe(true)
  expect(runtimeConfig.resetDesktopRuntimeConfig("sign_out")).toBe(false)
  expect(start(settings).runtimeConfig.resolved.wendleURL).toBe(home)
  expect(moves).toEqual([acme, home])
  // Subscribers hear of both moves, but the handler only of the first: a reset passes no notice.
  expect(onMove.mock.calls).toEqual([[{ reloadPage: true }]])
})

it.each([
  "assist.acme.example",
  "http://acme.oska-cloud.localhost",
  "acme.oska-cloud.localhost:8443",
  "not-oska-cloud.localhost"
])("sends no account to %s, whoever names it", (domain) => {
  const { runtimeConfig, moves } = start()
  expect(runtimeConfig.moveToOrganizationDomain(domain, { reloadPage: true })).toBe(false)
  expect(runtimeConfig.applyResolvedRuntimeDomain(domain)).toBe(false)
  expect(moves).toEqual([])
})

it("is not led back by late answers of the server that it left", () => {
  const { runtimeConfig } = start()
  const homeDomain = new URL(home).hostname
  expect(runtimeConfig.applyResolvedRuntimeDomain(acmeDomain)).toBe(true)
  // Asking for the server in use is true at once, without a second move.
  expect(runtimeConfig.applyResolvedRuntimeDomain(acmeDomain)).toBe(true)
  // Home is the server left last, so it stays refused until settleRuntimeOrigin clears that mark.
  expect(runtimeConfig.applyResolvedRuntimeDomain(homeDomain)).toBe(false)
  runtimeConfig.settleRuntimeOrigin()
  expect(runtimeConfig.applyResolvedRuntimeDomain(homeDomain)).toBe(true)
  expect(runtimeConfig.resolved.wendleURL).toBe(home)
})

it("forgets the account before it belongs to another server", () => {
  const first = start()
  first.runtimeConfig.moveToOrganizationDomain(acmeDomain, { reloadPage: true })
  const company = { wendleURL: "https://chat.acme.com/", wendleWsURL: null }
  // The stored home origin is another one now, so the account is forgotten, and the organization's
  // domain, learned on the old home, is not taken up. The third start finds its own origin stored
  // and forgets nothing.
  const second = start(first.settings, company)
  expect(second.runtimeConfig.resolved).toEqual(company)
  const third = start(first.settings, company)
  expect(
    [first, second, third].map(({ forgetAccount }) => forgetAccount.mock.calls.length)
  ).toEqual([0, 1, 0])
})
