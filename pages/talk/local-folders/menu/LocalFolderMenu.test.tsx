import { createPortal } from "react-dom"
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { FolderPick, ShownFolder } from "#shared/desktop/computer-access/folderAccess.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { answerForExamples } from "../../../service/account/examples/answerForExamples.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { ChatInput, ChatInputProvider } from "../../composer/index.ts"
import type { LocalFolderApi } from "../desktop/LocalFolderApi.ts"
import { useLocalFolderComposerItems } from "./useLocalFolderComposerItems.tsx"

beforeEach(() => void answerForExamples())

const doNothing = () => {}

/**
 * The path doubles as the id, so picking the same path twice means picking the same folder.
 */
const toFolder = (displayPath: string): ShownFolder => ({
  folderId: displayPath,
  displayPath,
  isAvailable: true
})

/** A chat whose folders the test keeps. A picked folder with a reason is refused for it. */
async function openMenu(...picks: readonly (string | Extract<FolderPick, { reason: unknown }>)[]) {
  // A fresh id for each test keeps the lists apart, as the query cache is keyed by the chat and
  // outlives a mount.
  const chat = { chatId: crypto.randomUUID() }
  const waiting = [...picks]
  let folders: readonly ShownFolder[] = []
  const api = {
    getLocalFolders: async () => folders,
    async pickLocalFolder() {
      // Each press takes one pick off the front, so a test must pass at least as many picks as it
      // makes presses.
      const pick = waiting.shift()!
      if (typeof pick !== "string") return pick
      // A folder that is picked again moves to the end and is not listed twice: Taxes after Taxes
      // still gives one row.
      folders = [...folders.filter(({ folderId }) => folderId !== pick), toFolder(pick)]
      return { status: "picked", chat, folders }
    },
    async removeLocalFolder(_: unknown, removed: string) {
      folders = folders.filter(({ folderId }) => folderId !== removed)
      return folders
    }
  } as unknown as LocalFolderApi

  function Chat() {
    const items = useLocalFolderComposerItems({
      api,
      chat,
      hasComputerCall: false,
      onViewed: doNothing,
      onPicked: doNothing
    })
    const menu = items?.renderSubMenu({
      close: doNothing,
      onDialogOpenChange: doNothing,
      afterClose: doNothing
    })
    // In the app it stands in a popover, too.
    const tools = createPortal(<div style={{ width: 288 }}>{menu}</div>, document.body)
    return <ChatInput onSubmit={() => true} tools={tools} />
  }
  await mount(
    <ExampleAccount>
      <SivoInternalToaster />
      <SivoKeybindingProvider>
        <ChatInputProvider>
          <Chat />
        </ChatInputProvider>
      </SivoKeybindingProvider>
    </ExampleAccount>
  )
  // Waiting for the button here lets the tests press it at once.
  await expect.element(button("Add a folder")).toBeVisible()
}

const button = (name: string) => page.getByRole("button", { name })

it("shares a folder, names it in the message, and takes it back", async () => {
  await openMenu("~/Taxes")
  await button("Add a folder").click()
  await button("Write about Taxes").click()
  const message = page.getByRole("textbox", { name: "Message" })
  await expect.poll(() => message.element().textContent).toContain("Taxes")
  // The pressed button vanishes with its row, so the focus has to land on a control that stays.
  await button("Take Taxes back").click()
  await expect.element(button("Write about Taxes")).not.toBeInTheDocument()
  await expect.element(button("Add a folder")).toHaveFocus()
})

it("says why a folder was not added", async () => {
  // The second pick repeats the first and brings the notice about a known folder. The third is
  // refused and brings the text for its reason.
  await openMenu("~/Taxes", "~/Taxes", { status: "refused", reason: "too_broad" })
  await button("Add a folder").click()
  await expect.element(button("Write about Taxes")).toBeVisible()
  await button("Add a folder").click()
  await expect.element(page.getByText("The assistant has this folder already")).toBeVisible()
  await button("Add a folder").click()
  const reason = page.getByText("This folder holds too much. Add one that lies in it.")
  await expect.element(reason).toBeVisible()
})

it("counts choices in a row as one stop of the arrow keys", async () => {
  await openMenu("~/Taxes")
  const add = button("Add a folder")
  await add.click()
  await expect.element(button("Write about Taxes")).toBeVisible()
  add.element().focus()
  await userEvent.keyboard("{ArrowDown}")
  // The arrow leaves the list of actions and enters the first row of chips at its first radio.
  await expect.element(page.getByRole("radio", { name: "Ask first" })).toHaveFocus()
  page.getByRole("radio", { name: "Do everything" }).element().focus()
  // From a later radio the arrow skips the others in its row, which share its parent, and goes
  // straight to the button above.
  await userEvent.keyboard("{ArrowUp}")
  await expect.element(add).toHaveFocus()
  await userEvent.keyboard("{ArrowUp}")
  await expect.element(button("Take Taxes back")).toHaveFocus()
})
