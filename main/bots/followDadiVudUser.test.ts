import { expect, it, onTestFinished, vi } from "vitest"
import type { ResolvedAccount } from "../service/account/index.ts"
import { ada } from "./fixtures/aBotService.ts"
import { followDadiVudUser } from "./followDadiVudUser.ts"

it("keeps to whoever is there, and to organizations that have bots", async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  let account: ResolvedAccount | null = null
  const said: string[] = []
  const { check, leave } = followDadiVudUser(
    async () => account,
    ({ workspaceId }) => {
      said.push(`come ${workspaceId}`)
      return () => said.push(`go ${workspaceId}`)
    }
  )
  const move = async (workspaceId: string, hasBots = true) => {
    account = { identity: { ...ada, workspaceId }, featureFlags: { dadivud: hasBots } }
    check()
    await vi.advanceTimersByTimeAsync(0)
  }
  check()
  await vi.advanceTimersByTimeAsync(5000)
  expect(said).toEqual([])
  await move("home")
  await move("home")
  await move("shop")
  await move("bank", false)
  await move("home")
  leave()
  expect(said).toEqual(["come home", "go home", "come shop", "go shop", "come home", "go home"])
})
