/*
 * Checks in a real browser when a work conversation gets a dock, and how it shares its room with
 * the side content. The dock cases use a single invented panel, while the layout cases pass no
 * contributions, so that only the side stands next to the conversation. Widths are measured from
 * the drawn elements, because they depend on the viewport.
 */
import { expect, it, onTestFinished } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import type { PanelContribution } from "../../../panels/dock/index.ts"
import { ChatSidePanel } from "../../../parts/side-panel/index.ts"
import { answerForExamples } from "../../../service/account/examples/answerForExamples.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { WorkPanelDock } from "./WorkPanelDock.tsx"
import { WorkPanels } from "./WorkPanels.tsx"

const notes: PanelContribution = {
  kind: "notes",
  label: "Notes",
  icon: null,
  preferredEdge: "right",
  restoreOn: "never",
  createTab: () => ({ instanceId: "1", title: "Notes" }),
  render: () => <textarea aria-label="Note" />
}

// The last case has a panel and still gets no dock: both conditions must hold.
it.each([
  { when: "for a chat with panels", enabled: true, contributions: [notes], hasDock: true },
  { when: "without panels", enabled: true, contributions: [], hasDock: false },
  { when: "for other chats", enabled: false, contributions: [notes], hasDock: false }
])("has a dock $when: $hasDock", async ({ enabled, contributions, hasDock }) => {
  answerForExamples()
  await mount(
    <ExampleAccount>
      <SivoKeybindingProvider>
        <div className="h-screen">
          <WorkPanels
            enabled={enabled}
            chatId={null}
            conversationId="new"
            contributions={contributions}
          >
            <header className="flex">
              <WorkPanelDock />
            </header>
            <input aria-label="Message" />
          </WorkPanels>
        </div>
      </SivoKeybindingProvider>
    </ExampleAccount>
  )
  // The dock is loaded late, and the conversation is drawn with it. Waiting for the message field
  // first keeps the check for a missing button from passing on an empty page.
  await expect.element(page.getByRole("textbox", { name: "Message" })).toBeVisible()
  const open = page.getByRole("button", { name: "Notes" })
  if (hasDock) {
    await open.click()
    await expect.element(page.getByRole("textbox", { name: "Note" })).toBeVisible()
  } else await expect.element(open).not.toBeInTheDocument()
})

const side = page.getByRole("complementary")
/**
 * Measured anew at each call, so that polling follows the layout while it settles.
 */
const width = () => side.element().getBoundingClientRect().width

function ChatWithSources() {
  return (
    <WorkPanels
      enabled
      chatId="chat"
      conversationId="a"
      contributions={[]}
      side={<ChatSidePanel label="Sources">One</ChatSidePanel>}
    >
      <p>Text</p>
    </WorkPanels>
  )
}

it("shares the room with what stands beside the conversation, and remembers how", async () => {
  // The chosen width is kept in local storage and would change where other tests begin.
  onTestFinished(() => localStorage.clear())
  await page.viewport(1000, 600)
  const close = await mount(<ChatWithSources />)
  const room = side.element().parentElement!.clientWidth
  // The side begins with 46 percent of the room, so 460 pixels if the room has 1000. The precision
  // of 0 digits allows a difference of less than half a pixel.
  await expect.poll(width).toBeCloseTo(0.46 * room, 0)
  page.getByRole("separator").element().focus()
  await userEvent.keyboard("{ArrowLeft}")
  // One press to the left moves the separator away from the side, which grows from 46 to 50
  // percent.
  await expect.poll(width).toBeCloseTo(0.5 * room, 0)
  await userEvent.keyboard("{ArrowRight>20/}")
  // Twenty presses to the right would make it far narrower, but it stops at 280 pixels.
  await expect.poll(width).toBeCloseTo(280, 0)
  close()
  // Mounted anew with the same chat, it takes the remembered width and not the 46 percent.
  await mount(<ChatWithSources />)
  await expect.poll(width).toBeCloseTo(280, 0)
  // There is no room for both.
  await page.viewport(500, 600)
  // In a narrow window the side takes the whole room, whatever width was remembered.
  await expect.poll(width).toBe(side.element().parentElement!.clientWidth)
})

// As narrow as the window above in which a side panel takes all the width. One that is meant for
// use while writing must leave the message field within reach.
it("never covers the conversation with what people use while they write", async () => {
  await page.viewport(500, 400)
  await mount(
    <div className="flex h-screen">
      <WorkPanels
        enabled
        chatId="chat"
        conversationId="a"
        contributions={[]}
        side={
          <ChatSidePanel label="App" isForWriting>
            <button type="button">Tides</button>
          </ChatSidePanel>
        }
      >
        <input aria-label="Message" />
      </WorkPanels>
    </div>
  )
  // A field that is covered takes no click.
  await page.getByRole("textbox", { name: "Message" }).click({ timeout: 5000 })
  // The panel has to take a click as well, so neither of the two may lie over the other.
  await page.getByRole("button", { name: "Tides" }).click({ timeout: 5000 })
})
