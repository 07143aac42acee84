/*
 * Drives a CodeHost through starts, account changes, failures and moves, with a fake backend in
 * place of the runtime. The fakes write down for whom a backend was started and closed, and the
 * tests compare those lists. Several tests hold a promise open to change the account, the rights
 * or the address in the middle of a start, so the order of their steps matters.
 */
import { expect, it, vi } from "vitest"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import { NotificationHub } from "../../agent-runtime/index.ts"
import type { RunningAppServerCodeBackend } from "../local/RunningAppServerCodeBackend.ts"
import { CodeHost, type CodeHostOptions } from "./CodeHost.ts"

const anAccount = (userId: string): AccountIdentity => ({
  userId,
  organizationId: "quorvel",
  workspaceId: "w"
})

/**
 * The host reads signedIn through functions, so a test can change the account after the host was
 * built. Options come last and replace the defaults.
 */
function aHost(options: Partial<CodeHostOptions> = {}) {
  const signedIn = { version: 1 as number | null, userId: "ada" }
  const started: string[] = []
  const closed: string[] = []
  const allowed: string[] = []
  const forgetPrevious = vi.fn()
  const host = new CodeHost({
    forgetPrevious,
    sessionVersion: () => signedIn.version,
    resolveAccount: async () => ({
      identity: anAccount(signedIn.userId),
      hasUnlimitedSessions: false
    }),
    isLocalCodeEnabled: async () => true,
    startBackend: async ({ userId }) => {
      started.push(userId)
      return {
        notifications: new NotificationHub(),
        hasActiveTurn: () => false,
        close: async () => void closed.push(userId),
        // Both ways of closing write to the same list, so the tests don't depend on which one the
        // host picks, and a backend closed twice would appear twice.
        closeSync: () => void closed.push(userId),
        catalogue: { storedSessions: async () => ({ items: [] }) },
        projects: { projectStamps: async () => null },
        settings: {
          onHostSettingsChanged: () => () => {},
          allowBrowserDomain: async (origin: string) => void allowed.push(origin)
        }
      } as unknown as RunningAppServerCodeBackend
    },
    ...options
  })
  return { host, signedIn, started, closed, allowed, forgetPrevious }
}

it("starts one backend for all who ask, and another one for another account", async () => {
  const { host, signedIn, started, closed } = aHost()
  const provider = host.localCodeProvider
  // Both ask before the first start is done and must share it. Reporting the same account
  // afterwards starts nothing either.
  const [one, other] = await Promise.all([provider.getOrStart(), provider.getOrStart()])
  expect(one).toBe(other)
  host.reportLocalCodeAccount(anAccount("ada"))
  expect(started).toEqual(["ada"])

  signedIn.version = 2
  signedIn.userId = "bo"
  host.reportLocalCodeAccount(anAccount("bo"))
  await vi.waitFor(() => expect(host.activeRunningBackend).not.toBeNull())
  expect([started, closed]).toEqual([["ada", "bo"], ["ada"]])
})

it("codes for whom the pages show, also while the service says another account or none", async () => {
  const { host, started, forgetPrevious } = aHost({
    // The service goes on saying "ada" here, so only the reported account can lead to a start for
    // "bo".
    resolveAccount: async () => ({ identity: anAccount("ada"), hasUnlimitedSessions: false })
  })
  await host.localCodeProvider.getOrStart()
  host.reportLocalCodeAccount(anAccount("ada"))
  expect(forgetPrevious).not.toHaveBeenCalled()
  host.reportLocalCodeAccount(anAccount("bo"))
  expect(forgetPrevious).toHaveBeenCalledOnce()
  // Checked with no await in between: the old account's backend must be out of reach as soon as
  // the other account is reported.
  expect(host.activeRunningBackend).toBeNull()
  await vi.waitFor(() => expect(host.activeRunningBackend).not.toBeNull())
  // It would begin anew for ever.
  await new Promise(setImmediate)
  expect(started).toEqual(["ada", "bo"])
  expect(host.activeRunningBackend).not.toBeNull()
})

it("closes a backend that starts when its account has gone, and starts none for nobody", async () => {
  const start = Promise.withResolvers<void>()
  const { host, signedIn, started } = aHost({
    resolveAccount: () => start.promise.then(() => null)
  })
  const asked = host.localCodeProvider.getOrStart()
  // A backend that is not null shows that the start is under way, held up by the unresolved
  // account.
  await vi.waitFor(() => expect(host.backend).not.toBeNull())
  host.forgetLocalCodeAccount()
  start.resolve()
  // Still in time: the callbacks of a resolved promise run only after this synchronous stretch.
  signedIn.version = null
  expect(await asked).toBeNull()
  expect(await host.localCodeProvider.getOrStart()).toBeNull()
  expect(started).toEqual([])
})

it("tells who waits for a backend that it did not start", async () => {
  const { host } = aHost({ startBackend: () => Promise.reject(new Error("No such program")) })
  const notifications = host.notifications.subscribe(new AbortController().signal)
  // Asks for the first notification before the start is tried, so the failure has somebody waiting
  // for it.
  const told = notifications[Symbol.asyncIterator]().next()
  expect(await host.localCodeProvider.getOrStart()).toBeNull()
  const data = { source: "local", isReachable: false }
  expect(await told).toMatchObject({ value: { type: "source_changed", data } })
})

// A start that gives null counts as failed. The second request comes too soon and leaves the count
// at 1; after hurry the third one tries again and makes it 2.
it("starts no backend again soon after it has failed to, unless somebody asks for it", async () => {
  let starts = 0
  const startBackend = async () => {
    starts++
    return null
  }
  const { host } = aHost({ startBackend })
  await host.localCodeProvider.getOrStart()
  await host.localCodeProvider.getOrStart()
  expect(starts).toBe(1)
  host.backend?.provider.hurry()
  await host.localCodeProvider.getOrStart()
  expect(starts).toBe(2)
})

// The right is withdrawn while the account is still being resolved. The start goes through all the
// same, so the host has to close the backend once it is there.
it("stops a backend that was forbidden while it started", async () => {
  const account = Promise.withResolvers<void>()
  const rights = { isEnabled: true }
  const { host, closed } = aHost({
    isLocalCodeEnabled: async () => rights.isEnabled,
    resolveAccount: async () => {
      await account.promise
      return { identity: anAccount("ada"), hasUnlimitedSessions: false }
    }
  })
  const asked = host.localCodeProvider.getOrStart()
  await vi.waitFor(() => expect(host.backend).not.toBeNull())
  rights.isEnabled = false
  await host.serverSettingsChanged()
  account.resolve()
  await asked
  await vi.waitFor(() => expect(closed).toEqual(["ada"]))
  expect(host.activeRunningBackend).toBeNull()
})

it("follows the service to another address, and the last move counts", async () => {
  const { host, started, closed } = aHost()
  await host.localCodeProvider.getOrStart()
  // The first move stays undecided until the second is done. Its late "true" must not start a
  // third backend, so "ada" appears only twice.
  const first = Promise.withResolvers<boolean>()
  const late = host.restartCodeBackendForOrigin(() => first.promise)
  // The old backend is closed at once, before it is known whether the move succeeds.
  expect(closed).toEqual(["ada"])
  await host.restartCodeBackendForOrigin(async () => true)
  first.resolve(true)
  await late
  expect(started).toEqual(["ada", "ada"])
})

it("keeps allowed websites for the next runtime", async () => {
  const { host, allowed } = aHost()
  // Sites 0 to 100 are 101, one more than is kept, so 0 drops out. Allowing 7 again neither pushes
  // out 1 nor moves 7 behind 100.
  for (let site = 0; site <= 100; site++) await host.allowBrowserDomain(`https://${site}.example`)
  await host.allowBrowserDomain("https://7.example")
  await host.localCodeProvider.getOrStart()
  await vi.waitFor(() => expect(allowed).toHaveLength(100))
  expect([allowed[0], allowed.at(-1)]).toEqual(["https://1.example", "https://100.example"])
})
