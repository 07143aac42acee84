import { beforeEach, expect, it } from "vitest"
import { page } from "vitest/browser"
import type { TaskCallbackAnswer } from "#shared/records/chat/index.ts"
import { CREDENTIALS_REJECTED } from "#shared/records/connectors/credentialFields.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aConnector, ready } from "../../../parts/connectors/examples/aConnector.ts"
import { comeBackFromSignIn } from "../../../parts/connectors/examples/comeBackFromSignIn.ts"
import { aClientEnv } from "../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { EnableConnectorBlock } from "./EnableConnectorBlock.tsx"
import { WaitingAnswer, type WaitingAnswerProps } from "./examples/WaitingAnswer.tsx"

let connected: Set<string>
let asked: readonly string[]
beforeEach(() => {
  connected = new Set(["mail"])
  const stateOf = (id: string) => (connected.has(id) ? ready : {})
  // A function and not a fixed array, so that a connector added to `connected` later is listed as
  // ready the next time the card asks.
  const list = () => [
    aConnector({ name: "mail" }, stateOf("mail")),
    aConnector(
      { name: "tides", supported_auth_methods: [{ method_type: "none" }] },
      stateOf("tides")
    ),
    aConnector({ name: "notes" }, stateOf("notes")),
    aConnector(
      { name: "drive", supported_auth_methods: [{ method_type: "oauth2" }] },
      stateOf("drive")
    )
  ]
  // Both listing paths answer from the same `list`, one wrapped in `items` and one bare, so they
  // cannot disagree about what is connected. The sign-in address differs from the page's own just
  // in its hash, and going there does not load the page anew, which would end the test.
  asked = answerService({
    "client.env": () => aClientEnv(),
    "integrations.listForChat": () => ({ items: list() }),
    "integrations.connectorIntegrationsWithCredentialStatus": list,
    // In a browser the page itself goes there. This one stays.
    "integrations.startOAuth": () => ({ authUrl: new URL("#sign-in", location.href).href }),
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
      // One value is accepted. Any other throws before the connector is added, so it stays
      // unconnected.
      if (field?.value !== "pier-7") throw new Error(CREDENTIALS_REJECTED)
      connected.add(integrationId)
    }
  })
})

/**
 * The match is exact because "Connect" would otherwise also find "Connect Notes".
 */
const button = (name: string) => page.getByRole("button", { name, exact: true })

let testNumber = 0
async function openChat(input: WaitingAnswerProps["input"]) {
  // The same array is returned to the test and filled as results arrive, so it is polled where the
  // sending may still be under way.
  const sent: TaskCallbackAnswer["result"][] = []
  await mount(
    <ExampleAccount>
      <WaitingAnswer
        Card={EnableConnectorBlock}
        callbackName="ask_enable_connector"
        callbackId={`connectors ${testNumber++}`}
        input={input}
        onResume={({ result }) => {
          sent.push(result)
          return true
        }}
      />
    </ExampleAccount>
  )
  return sent
}

it("goes on once each connector is connected or skipped", async () => {
  // The four take different paths: "mail" is connected already, "tides" connects at a press,
  // "notes" is skipped, and "fax" is not listed by the service, so it ends up denied without a
  // press.
  const sent = await openChat({ connectorIds: ["mail", "tides", "notes", "fax"] })
  await expect.element(page.getByRole("region", { name: "Connect 4 services?" })).toHaveFocus()
  await button("Connect Tides").click()
  await expect.element(button("Connect Tides")).not.toBeInTheDocument()
  // "notes" is still undecided here, so connecting "tides" must not send anything.
  expect(sent).toEqual([])
  await button("Skip Notes").click()
  await expect
    .poll(() => sent)
    .toEqual([{ connectedConnectorIds: ["mail", "tides"], deniedConnectorIds: ["notes", "fax"] }])
  await expect.element(page.getByText("Mail and Tides")).toBeVisible()
})

it("keeps what was typed until the connector's server has taken it", async () => {
  const sent = await openChat({ connectorIds: ["notes"] })
  await expect.element(page.getByRole("region", { name: "Connect Notes?" })).toHaveFocus()
  await button("Connect Notes").click()
  const token = page.getByLabelText("Token", { exact: true })
  await token.fill("quay-1")
  await button("Connect").click()
  // Waits until the attempt is over. Read earlier, the field would still hold its text whether or
  // not a refusal clears it.
  await expect.element(button("Connect")).not.toHaveAttribute("aria-busy")
  await expect.element(token).toHaveValue("quay-1")
  expect(sent).toEqual([])
  await token.fill("pier-7")
  await button("Connect").click()
  await expect
    .poll(() => sent)
    .toEqual([{ connectedConnectorIds: ["notes"], deniedConnectorIds: [] }])
})

/**
 * `count` is the total of sign-ins started since the test began, not those of this call. The
 * button is found by its label, which stays "Connect Drive" while the text on it changes.
 */
const signInToDrive = async (count: number) => {
  await button("Connect Drive").click()
  await expect
    .poll(() => asked.filter((call) => call.startsWith("integrations.startOAuth")).length)
    .toBe(count)
  await expect.element(button("Connect Drive")).toHaveTextContent("Open the browser again")
}

it("lets the user go to the browser again, whether they have left it there or were refused", async () => {
  const sent = await openChat({ connectorIds: ["drive"] })
  await expect.element(page.getByRole("region", { name: "Connect Drive?" })).toHaveFocus()
  await signInToDrive(1)
  // No return was played in between, so this is the user who left the browser and goes there
  // again.
  await signInToDrive(2)
  // A refused sign-in shows an alert and leaves the connector open, so a third start must work and
  // nothing may have been sent.
  await comeBackFromSignIn({ outcome: "error", connectorId: "drive" })
  await expect.element(page.getByRole("alert")).toBeVisible()
  await signInToDrive(3)
  expect(sent).toEqual([])
  // Must come before the return: the service has to list "drive" as ready by the time the card
  // looks again.
  connected.add("drive")
  await comeBackFromSignIn({ outcome: "success", connectorId: "drive" })
  await expect
    .poll(() => sent)
    .toEqual([{ connectedConnectorIds: ["drive"], deniedConnectorIds: [] }])
})
