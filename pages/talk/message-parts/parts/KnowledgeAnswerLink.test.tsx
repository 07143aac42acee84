/*
 * Mounts a whole message with a knowledge link, once with access to knowledge and once without,
 * and checks what a click opens and whether a link is there at all.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { KnowledgeBaseLinkAccessProvider } from "../../../parts/markdown/index.ts"
import { ExampleNavigation } from "../../../service/navigation/examples/ExampleNavigation.tsx"
import {
  ReferencesPanelProvider,
  useReferencesPanel
} from "../citations/ReferencesPanelContext.tsx"
import { anAnswer, aText, MessageView } from "../examples/aMessageView.tsx"

/**
 * Makes the panel's state visible: the heading holds the name of the file that the link has
 * opened.
 */
const OpenFile = () => <h2>{useReferencesPanel()?.message?.file?.name}</h2>

const text = "See [the costs](knowledge://cold-room/KNOWLEDGE.md#power)."
const message = anAnswer([aText(text)])

const show = (canOpen: boolean) =>
  mount(
    <ExampleNavigation>
      <ReferencesPanelProvider isEnabled chatId={message.chatId}>
        <OpenFile />
        <KnowledgeBaseLinkAccessProvider canOpen={canOpen}>
          <MessageView message={message} />
        </KnowledgeBaseLinkAccessProvider>
      </ReferencesPanelProvider>
    </ExampleNavigation>
  )

it("opens a document under the name of its topic, and nothing where knowledge is closed", async () => {
  const unmount = await show(true)
  await page.getByRole("link", { name: "the costs" }).click()
  // "Cold room" comes from the folder "cold-room", not from the file name KNOWLEDGE.md.
  await expect.element(page.getByRole("heading", { name: "Cold room" })).toBeVisible()
  unmount()
  await show(false)
  await expect.element(page.getByText("the costs")).toBeVisible()
  // The words stay readable, but no element has the role of a link.
  expect(page.getByRole("link").elements()).toHaveLength(0)
})
