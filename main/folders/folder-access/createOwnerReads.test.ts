/*
 * Tests how the reads of the signed-in owner behave when answers come out of order, fail, take too
 * long or belong to an earlier sign-in. `aService` leaves each question open until the test
 * settles it, so the order of answers is the test's to choose.
 */
import { expect, it, vi } from "vitest"
import type { FolderAccessOwner } from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import { createOwnerReads } from "./createOwnerReads.ts"
import { ada, bob } from "./fixtures/aHome.ts"

/** The service answers when the test says so. */
function aService() {
  const signIn: { version: string | null } = { version: "1" }
  // In the order of the questions: `asked[1]` answers the second one, and the length tells how
  // often the service was asked.
  const asked: PromiseWithResolvers<FolderAccessOwner>[] = []
  const owners = createOwnerReads({
    getAuthSessionVersion: () => signIn.version,
    refreshUserSession() {
      const answer = Promise.withResolvers<FolderAccessOwner>()
      asked.push(answer)
      return answer.promise
    }
  })
  return { signIn, asked, owners }
}

it("believes the later question, whichever is answered first", async () => {
  const { asked, owners } = aService()
  const reads = [owners.readDesktopFolderAccessOwner(), owners.readDesktopFolderAccessOwner()]
  const recent = owners.readRecentDesktopFolderAccessOwner()
  asked[1]!.resolve(bob)
  expect(await recent).toEqual(bob)
  // The late answer still reaches the one who asked for it, but doesn't replace bob as the last
  // one named.
  asked[0]!.resolve(ada)
  expect(await Promise.all(reads)).toEqual([ada, bob])
  expect(owners.readLastNamedDesktopFolderAccessOwner()).toEqual(bob)
})

it("knows who is signed in while the service is away, and nobody of the account before", async () => {
  const { signIn, asked, owners } = aService()
  const first = owners.readDesktopFolderAccessOwner()
  asked[0]!.resolve(ada)
  expect(await first).toEqual(ada)
  const away = owners.readDesktopFolderAccessOwner()
  asked[1]!.reject(new Error("offline"))
  expect(await away).toBeNull()
  expect(await owners.readRecentDesktopFolderAccessOwner()).toEqual(ada)

  vi.useFakeTimers()
  // This question is never answered. After 1000 ms it gives null, and ada is still remembered.
  const slow = owners.readDesktopFolderAccessOwner()
  await vi.advanceTimersByTimeAsync(1000)
  expect(await slow).toBeNull()
  expect(await owners.readRecentDesktopFolderAccessOwner()).toEqual(ada)
  vi.useRealTimers()

  const late = owners.readDesktopFolderAccessOwner()
  // The sign-in changes while the question is open, so its answer belongs to the account before
  // and counts for nobody.
  signIn.version = "2"
  asked[3]!.resolve(ada)
  expect(await late).toBeNull()
  expect(await owners.readRecentDesktopFolderAccessOwner()).toBeNull()
  // Without a version nobody is signed in and the service isn't asked, so the count stays at four.
  signIn.version = null
  expect(await owners.readDesktopFolderAccessOwner()).toBeNull()
  expect(asked).toHaveLength(4)
})
