/*
 * Runs the composer and its connector menu against an answered service, and follows a choice of
 * connectors to the places where it ends up. Those are the list in the composer, the default kept
 * for new chats, and the chat in the query cache. Each test calls open first, which mounts
 * everything and hands back the recorded calls and the updates that still wait for an answer. The
 * tests then press rows by name and settle those updates by hand.
 */
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { aConnector, ready } from "../../../parts/connectors/examples/aConnector.ts"
import {
  persistSelectedIntegrations,
  readDefaultIntegrations
} from "../../../parts/connectors/index.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import {
  ChatInput,
  ChatInputProvider,
  useChatInput,
  ChatInputSettingsMenu
} from "../../../talk/composer/index.ts"
import { ChatProvider, useChat, type ChatContextValue } from "../../../talk/conversation/index.ts"
import { useSaveIntegrations } from "../composer/useSaveIntegrations.ts"
import { GoOnWithConnectors } from "./GoOnWithConnectors.tsx"

function Composer({ isTemporary }: { readonly isTemporary: boolean }) {
  // The editor and the hook that saves get the same handle, so saving works on the input that is
  // on the screen.
  const input = useChatInput()
  const { chatId } = useChat()
  return (
    <ChatInput
      ref={input}
      hasAutoFocus
      onSubmit={() => true}
      saveIntegrations={useSaveIntegrations({ chatId, isTemporary, input })}
      tools={<ChatInputSettingsMenu productType="chat" chatVisibility="private" />}
    >
      <GoOnWithConnectors />
    </ChatInput>
  )
}

/**
 * Neither group stands in alphabetical order here, so the menu test can tell sorting from keeping
 * the order.
 */
const connectors = [
  aConnector({ name: "Tides" }, ready),
  aConnector({ name: "Ferries" }, ready),
  aConnector({ name: "Berths" }),
  aConnector({ name: "Anchors" })
]
const byId = procedureUtils.chat.byId.queryKey({ id: "7" })

/** Opens a new chat, or the one with these connectors. */
async function open(integrations?: readonly string[], { isTemporary = false } = {}) {
  // Every update stays open until a test resolves or rejects it by its index, which makes the
  // order of answers certain.
  const answers: PromiseWithResolvers<void>[] = []
  const asked = answerService({
    "user.session": () => aSession(),
    "integrations.listForChat": () => ({ items: connectors }),
    "integrations.connectorIntegrations": () =>
      connectors
        .filter(({ computedInfo }) => computedInfo.canCallConnector)
        .map(({ id, name }) => ({ id, dbName: name, displayName: name, iconUrl: null })),
    "chat.updateIntegrations": () => {
      const answer = Promise.withResolvers<void>()
      answers.push(answer)
      return answer.promise
    }
  })
  // Without a list there is no chat and the id is null, which makes it a new chat. An empty list
  // would still open chat 7, as an empty array is truthy.
  const chat = integrations && { id: "7", integrations }
  // The context keeps this first object for good, while changes go to the cache. That is why
  // inChat reads the cache.
  if (chat) queryClient.setQueryData(byId, chat as never)
  const leave = await mount(
    <ExampleAccount>
      <ChatProvider value={{ chat, chatId: chat?.id ?? null } as unknown as ChatContextValue}>
        <ChatInputProvider>
          <Composer isTemporary={isTemporary} />
        </ChatInputProvider>
      </ChatProvider>
      <SivoInternalToaster />
    </ExampleAccount>
  )
  return { answers, asked, leave }
}

const chosen = page.getByRole("list", { name: "Connectors" })
const inChat = () => queryClient.getQueryData(byId)?.integrations

async function openMenu() {
  await page.getByRole("button", { name: "Tools", exact: true }).click()
  await page.getByRole("button", { name: "Connectors" }).click()
}

async function press(name: string) {
  const row = page.getByRole("button", { name, exact: true })
  // elements() looks once and doesn't wait. The menu is opened only if the row is missing, so
  // several presses in a row can use the same open menu.
  if (row.elements().length === 0) await openMenu()
  await userEvent.click(row)
}

// The default choice outlives a mount in local storage, and would leak into the next test.
beforeEach(() => localStorage.clear())

it("offers first what can be used, each by name", async () => {
  await open()
  await openMenu()
  const rows = page.getByRole("button", { name: /^(?:Tides|Ferries|Berths|Anchors)/ })
  // Usable connectors come first, then those that still offer "Connect", and each group is sorted
  // by name. The text of a row includes its button label, hence "AnchorsConnect".
  await expect
    .poll(() => rows.elements().map(({ textContent }) => textContent))
    .toEqual(["Ferries", "Tides", "AnchorsConnect", "BerthsConnect"])
})

it("begins new chats with the connectors that were chosen last", async () => {
  const first = await open()
  // Stored after the first composer has mounted. Berths can't be called, so it never shows in the
  // list, but later choices must not drop it from the default.
  persistSelectedIntegrations(["Berths"])
  await press("Tides")
  await press("Ferries")
  // Tides goes on, Ferries goes on, Tides goes off again: Ferries is left.
  await press("Tides")
  await expect.element(chosen.getByTitle("Ferries")).toBeVisible()
  first.leave()

  const temporary = await open(undefined, { isTemporary: true })
  // The temporary chat begins with Ferries too, and this press takes it out. The default must not
  // follow, which the second new chat proves.
  await press("Ferries")
  await expect.element(chosen).not.toBeInTheDocument()
  temporary.leave()

  const second = await open()
  await expect.element(chosen.getByTitle("Ferries")).toBeVisible()
  expect(chosen.getByRole("listitem").elements()).toHaveLength(1)
  // A chat that doesn't exist yet has nothing to update, so the choice is kept without any call to
  // the chat procedures.
  expect(second.asked.filter((call) => call.startsWith("chat."))).toEqual([])
  // One that can't be called just now comes back with its connection.
  expect(readDefaultIntegrations()).toEqual(["Berths", "Ferries"])
})

it("changes a chat's connectors at once, and back when the service refuses", async () => {
  const { answers } = await open(["Tides"])
  await expect.element(chosen.getByTitle("Tides")).toBeVisible()
  await press("Ferries")
  // No update has been answered yet: the cache changes ahead of the service.
  await expect.poll(inChat).toEqual(["Tides", "Ferries"])
  await press("Tides")
  await expect.poll(inChat).toEqual(["Ferries"])
  // The second brings the whole choice, whatever becomes of the first.
  await expect.poll(() => answers.length).toBe(1)
  // Two presses have led to one call so far. The second call goes out only once the first is
  // settled, even by a refusal.
  answers[0]!.reject(new Error("Refused"))
  await expect.poll(() => answers.length).toBe(2)
  // The refusal of the first update must not bring back ["Tides"], because a newer choice is
  // already on its way.
  expect(inChat()).toEqual(["Ferries"])
  answers[1]!.resolve()
  await press("Ferries")
  await expect.poll(() => answers.length).toBe(3)
  await expect.element(chosen).not.toBeInTheDocument()
  // The choice was empty by now. This refusal leads back to ["Ferries"], the last list that the
  // service accepted, and nothing newer is waiting, so the user is told.
  answers[2]!.reject(new Error("Refused"))
  await expect.element(chosen.getByTitle("Ferries")).toBeVisible()
  await expect.element(page.getByText(/could not be changed/)).toBeVisible()
  // The default for new chats goes back together with the chat.
  expect([inChat(), readDefaultIntegrations()]).toEqual([["Ferries"], ["Ferries"]])
})
