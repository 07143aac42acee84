/*
 * Checks that requests stop at a workspace switch and resume only once the account is read again
 * and still matches. The switch is fired by hand and the transport is a fake that notes what it
 * sent.
 */
import { expect, it } from "vitest"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { fetchForUser } from "./fetchForUser.ts"

const ada = { organizationId: "studio", workspaceId: "main", userId: "ada" }

it("sends nothing for one workspace to the next, and goes on when the user stays after all", async () => {
  let workspaceId = ada.workspaceId
  const switches = new Listeners()
  const sent: string[] = []
  const fetch = fetchForUser({
    user: ada,
    signal: new AbortController().signal,
    readAccount: async () => ({ identity: { ...ada, workspaceId }, featureFlags: {} }),
    followSwitches: switches.subscribe,
    async fetch(url, { signal } = {}) {
      // As the transport does, while somebody is being moved.
      await Promise.resolve()
      signal?.throwIfAborted()
      sent.push(url)
      return new Response()
    }
  })
  await fetch("first")
  // The user is already confirmed, so this waits inside the transport when the switch aborts it,
  // before its URL is noted.
  const late = fetch("late")
  switches.tell()
  await expect(late).rejects.toThrow()
  await fetch("stayed")
  workspaceId = "shop"
  switches.tell()
  await expect(fetch("moved")).rejects.toThrow("elsewhere")
  expect(sent).toEqual(["first", "stayed"])
})
