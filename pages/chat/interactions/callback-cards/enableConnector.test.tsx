/*
 * Tests the card that asks the user to connect services while an answer waits. The fake service
 * keeps a set of connected ids: the connect calls add to it and the list call reads it, so a
 * connector turns ready only after a call that succeeded. openChat mounts the card and gives back
 * an array of the results it resumes with, which shows both what was sent and that nothing was
 * sent too early.
 */
import type { TaskCallbackAnswer } from "#shared/chat/index.ts"
import { CREDENTIALS_REJECTED } from "#shared/connectors/credentialFields.ts"
import { QueryClientProvider } from "@tanstack/react-query"
import { beforeEach, expect, it } from "vitest"
import { page } from "vitest/browser"
import { answerService } from "../../../account/examples/answerService.ts"
import { aConnector, ready } from "../../../connectors/examples/aConnector.ts"
import { mount } from "../../../design-system/gallery/mount.tsx"
import { queryClient } from "../../../query/index.ts"
import { EnableConnectorBlock } from "./EnableConnectorBlock.tsx"
import { WaitingAnswer } from "./examples/WaitingAnswer.tsx"

let connected: Set<string>
beforeEach(() => {
  // A new set for each test, so a connector that one test connects is not connected in the next.
  // Only "mail" is there from the start.
  connected = new Set(["mail"])
  // Reads the set at the time of the call, so a list fetched after a connect shows the new state.
  const stateOf = (id: string) => (connected.has(id) ? ready : {})
  answerService({
    "integrations.listForChat": () => ({
      items: [
        aConnector({ name: "mail" }, stateOf("mail")),
        aConnector(
          { name: "tides", supported_auth_methods: [{ method_type: "none" }] },
          stateOf("tides")
        ),
        aConnector({ name: "notes" }, stateOf("notes"))
      ]
    }),
    "integrations.connectWithoutAuth": ({ integrationId }: { integrationId: string }) => {
      connected.add(integrationId)
    },
    "integrations.createCredentials": ({
      integrationId,
      credentialFields: [field]
    }: {
      integrationId: string
      credentialFields: { value: string }[]
    }) => {
      // Any value but "pier-7" is rejected and leaves the set as it was, so one test can fail
      // first and then succeed.
      if (field?.value !== "pier-7") throw new Error(CREDENTIALS_REJECTED)
      connected.add(integrationId)
    }
  })
})

const button = (name: string) => page.getByRole("button", { name, exact: true })

/**
 * Gives each mounted card a callback id of its own: "connectors 0", then "connectors 1".
 */
let testNumber = 0
/**
 * The array comes back empty and fills as the card resumes, so the tests poll it rather than read
 * it once.
 */
async function openChat(input: object) {
  const sent: TaskCallbackAnswer["result"][] = []
  await mount(
    <QueryClientProvider client={queryClient}>
      <WaitingAnswer
        Card={EnableConnectorBlock}
        callbackName="ask_enable_connector"
        callbackId={`connectors ${testNumber++}`}
        input={{ ...input }}
        onResume={({ result }) => {
          sent.push(result)
          return true
        }}
      />
    </QueryClientProvider>
  )
  return sent
}

it("goes on once each connector is connected or skipped", async () => {
  // "mail" is connected already and "fax" is not in the service's list. Neither gets a click here,
  // and they end up as connected and denied.
  const sent = await openChat({ connectorIds: ["mail", "tides", "notes", "fax"] })
  await expect.element(page.getByRole("region", { name: "Connect 4 services?" })).toHaveFocus()
  await button("Connect Tides").click()
  await expect.element(button("Connect Tides")).not.toBeInTheDocument()
  // Notes is still undecided, so connecting Tides must not resume the answer yet.
  expect(sent).toEqual([])
  await button("Skip Notes").click()
  await expect
    .poll(() => sent)
    .toEqual([{ connectedConnectorIds: ["mail", "tides"], deniedConnectorIds: ["notes", "fax"] }])
  await expect.element(page.getByText("Mail and Tides")).toBeVisible()
})

it("keeps what was typed until the connector's server has taken it", async () => {
  const sent = await openChat({ connectorIds: ["notes"] })
  await expect.element(button("Connect Notes")).toBeVisible()
  await expect
    .poll(async () => {
      // The poll repeats the click until a dialog is there, and clicks no more once one is open.
      if (page.getByRole("dialog").elements().length === 0) await button("Connect Notes").click()
      return page.getByRole("dialog").elements().length
    })
    .toBe(1)
  const token = page.getByLabelText("Token", { exact: true })
  // The fake service rejects this value. The field must keep it, and nothing may be sent.
  await token.fill("quay-1")
  await button("Connect").click()
  await expect.element(button("Connect")).not.toHaveAttribute("aria-busy")
  await expect.element(token).toHaveValue("quay-1")
  expect(sent).toEqual([])
  await token.fill("pier-7")
  await button("Connect").click()
  await expect
    .poll(() => sent)
    .toEqual([{ connectedConnectorIds: ["notes"], deniedConnectorIds: [] }])
})
