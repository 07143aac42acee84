/*
 * Mounts the screen on a fake runtime that records commands and serves one hand-driven snapshot
 * for every subscription. The test plays the service: it offers organizations, sees the click go
 * out as a command, then withdraws the offer, which is what the screen takes for a choice made.
 */
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import type { AuthSnapshot } from "#shared/desktop/account/index.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { RpcRuntimeProvider } from "../../../base/rpc/index.ts"
import { AccountUnavailable } from "./AccountUnavailable.tsx"

type Choice = AuthSnapshot["organizationChoice"]

it("leads to another organization, and tells once it is entered", async () => {
  const told: unknown[] = []
  const onChosen = vi.fn()
  let choice: Choice = { isSwitching: false, organizations: null }
  const listeners = new Set<() => void>()
  const change = (next: Choice): void => {
    choice = next
    // A new object each time, because React compares snapshots by identity and would not draw a
    // changed one again.
    snapshot = { status: "ready", value: { organizationChoice: choice }, stale: false }
    for (const listener of listeners) listener()
  }
  let snapshot: unknown = { status: "ready", value: { organizationChoice: choice }, stale: false }
  const store = {
    getSnapshot: () => snapshot,
    subscribe: (listener: () => void) => {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    ready: async () => {}
  }
  const runtime = {
    command: async (...command: unknown[]) => void told.push(command),
    subscription: () => store
  }
  await mount(
    <RpcRuntimeProvider runtime={runtime as never}>
      <AccountUnavailable onRetry={() => {}} onSignOut={() => {}} onOrganizationChosen={onChosen} />
    </RpcRuntimeProvider>
  )
  // The screen asks for the organizations as soon as it is mounted, before anybody clicks.
  expect(told).toEqual([["auth.chooseOrganization"]])

  const organizations = ["Tidewater", "Halden"].map((name) => ({
    id: name,
    name,
    customDomain: null
  }))
  change({ isSwitching: false, organizations })
  await page.getByRole("button", { name: "Halden" }).click()
  expect(told.at(-1)).toEqual(["auth.selectOrganization", { organizationId: "Halden" }])
  // The click alone tells nothing: the callback waits until the list, once seen, is null again.
  expect(onChosen).not.toHaveBeenCalled()
  change({ isSwitching: false, organizations: null })
  await vi.waitFor(() => expect(onChosen).toHaveBeenCalledOnce())
})
