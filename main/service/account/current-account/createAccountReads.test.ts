import { expect, it, vi } from "vitest"
import { createAccountReads, type ResolvedAccount } from "./createAccountReads.ts"

const ada: ResolvedAccount = {
  identity: { organizationId: "o", workspaceId: "w", userId: "ada" },
  featureFlags: {}
}
const bob: ResolvedAccount = { ...ada, identity: { ...ada.identity, userId: "bob" } }

/** The service answers when the test says so. */
function aService() {
  const signIn: { version: string | null } = { version: "1" }
  const asked: PromiseWithResolvers<ResolvedAccount>[] = []
  const accounts = createAccountReads({
    getVersion: () => signIn.version,
    askService() {
      const answer = Promise.withResolvers<ResolvedAccount>()
      asked.push(answer)
      return answer.promise
    }
  })
  return { signIn, asked, accounts }
}

it("believes the later question, whichever is answered first", async () => {
  const { asked, accounts } = aService()
  const reads = [accounts.readAccount(), accounts.readAccount()]
  const recent = accounts.readRecentAccount()
  asked[1]!.resolve(bob)
  expect(await recent).toEqual(bob)
  asked[0]!.resolve(ada)
  expect(await Promise.all(reads)).toEqual([ada, bob])
  expect(accounts.readLastNamedAccount()).toEqual(bob)
})

it("knows who is signed in while the service is away, and nobody of the account before", async () => {
  const { signIn, asked, accounts } = aService()
  const first = accounts.readAccount()
  asked[0]!.resolve(ada)
  expect(await first).toEqual(ada)
  const away = accounts.readAccount()
  asked[1]!.reject(new Error("offline"))
  expect(await away).toBeNull()
  expect(await accounts.readRecentAccount()).toEqual(ada)

  vi.useFakeTimers()
  const slow = accounts.readAccount()
  await vi.advanceTimersByTimeAsync(1000)
  expect(await slow).toBeNull()
  expect(await accounts.readRecentAccount()).toEqual(ada)
  vi.useRealTimers()

  const late = accounts.readAccount()
  signIn.version = "2"
  asked[3]!.resolve(ada)
  expect(await late).toBeNull()
  expect(await accounts.readRecentAccount()).toBeNull()
  signIn.version = null
  expect(await accounts.readAccount()).toBeNull()
  expect(asked).toHaveLength(4)
})
