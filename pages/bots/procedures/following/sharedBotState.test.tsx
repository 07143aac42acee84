/*
 * Plays the service by hand against two components that share one bot's state. The fake client
 * answers the start call, while its stream is a mock that tells nothing by itself, so the test
 * takes the listeners out of the mock's last call and sends data, an error and a late event
 * through them. Names differ in case to show which source a text came from.
 */
import { useState } from "react"
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import type { BotStanding } from "#shared/records/bots/BotState.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { createDadiVudProcedures } from "../createDadiVudProcedures.ts"
import type { DadiVudClient } from "../createDadiVudTRPCClient.ts"
import { DadiVudContext } from "../useDadiVudTRPC.ts"
import { BotIdContext, DadiVudStateBoundary, useSharedBotState } from "./SharedBotState.tsx"

interface Listeners {
  readonly onData: (event: object) => void
  readonly onError: (error: unknown) => void
}

/**
 * Unsubscribing does nothing here, so the listeners of a bot that has been left can still be
 * called, as with an event that comes too late.
 */
const stream = vi.fn((_input: { readonly botId: string }, _listeners: Listeners) => ({
  unsubscribe: () => {}
}))

const aStanding = (botName: string) =>
  ({ kind: "ready", state: { botName, inbox: [{ kind: "damaged" }] } }) as unknown as BotStanding

/**
 * Starting answers with the id as the name: "oska" on the page comes from here, "Oska" from the
 * stream.
 */
const client = {
  threads: { start: { mutate: async ({ botId }: { botId: string }) => aStanding(botId) } },
  stream: { state: { subscribe: stream } }
} as unknown as DadiVudClient
const bots = { client, procedures: createDadiVudProcedures(client) }

const account = aSession()

function Name({ start }: { readonly start: boolean }) {
  const view = useSharedBotState({ start })
  return (
    <p>{view.kind === "ready" ? `${view.state.botName} ${view.connection.kind}` : view.kind}</p>
  )
}

function Page() {
  const [botId, setBotId] = useState("oska")
  return (
    <DadiVudContext value={bots}>
      <BotIdContext value={botId}>
        <DadiVudStateBoundary account={account}>
          <Name start={false} />
          <Name start />
          <button onClick={() => setBotId("ledger")}>Next</button>
        </DadiVudStateBoundary>
      </BotIdContext>
    </DadiVudContext>
  )
}

it("follows a bot once for all who show it, and nothing of it in the place of the next", async () => {
  await mount(<Page />)
  await expect.poll(() => page.getByText("oska live").elements().length).toBe(2)
  // Taken before the bot changes, so these stay the first bot's listeners to the end of the test.
  const [, { onData, onError }] = stream.mock.lastCall!
  onData({ id: "1", data: { view: aStanding("Oska") } })
  await expect.poll(() => page.getByText("Oska live").elements().length).toBe(2)

  onError(new Error("cut"))
  // The text changes only once trouble has lasted `STREAM_RECONNECTING_AFTER_MS`, so the poll has
  // to outlast those three seconds.
  await expect.poll(() => page.getByText("Oska reconnecting").elements().length).toBe(2)
  await page.getByRole("button", { name: "Next" }).click()
  await expect.poll(() => page.getByText("ledger live").elements().length).toBe(2)
  // Sent through the first bot's listeners while "ledger" is shown: its capital name must not turn
  // up.
  onData({ id: "2", data: { view: aStanding("Oska") } })
  await expect.element(page.getByText(/Oska/)).not.toBeInTheDocument()
})
