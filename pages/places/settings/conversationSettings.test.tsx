/*
 * Tests the settings dialog and the dictation vocabulary in a real browser, through what a user
 * sees and presses. answerSettings plays the service and returns the list of calls it receives, as
 * text with their input. Most tests call it first, open the dialog at one menu with show, act, and
 * then compare what was saved. Opening and closing go through plain functions outside React, as
 * the app can do from anywhere.
 */
import { beforeEach, expect, it, onTestFinished } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../base/keybindings/index.ts"
import { RpcRuntimeProvider } from "../../base/rpc/index.ts"
import { reportNewChatStarted } from "../../parts/chat-lists/index.ts"
import { ExampleAccount } from "../../service/account/examples/ExampleAccount.tsx"
import { ExampleNavigation } from "../../service/navigation/examples/ExampleNavigation.tsx"
import { closeSettings, openSettings } from "./dialog/settingsPlace.ts"
import { WendleProfileDialog } from "./dialog/WendleProfileDialog.tsx"
import { DictationVocabularyEditor } from "./dictation/DictationVocabularyEditor.tsx"
import { answerSettings } from "./examples/answerSettings.ts"
import { aMainProcess } from "./gallery/aMainProcess.ts"
import { ProfileSidebarMenu } from "./SettingsSection.ts"
// What comes late in the app is here at once, or the first test would wait for its scripts.
import "./dialog/Settings.tsx"
import "./personalization/PersonalizationSection.tsx"

// Whether the dialog is open is set from outside the mounted tree, so a test that leaves it open
// could hand it on to the next one.
beforeEach(() => onTestFinished(closeSettings))

/**
 * Mounts the dialog inside the providers it needs, with the toaster beside it so that messages
 * about failed saves can be seen. The dialog is asked to open only once the mount is done.
 */
async function show(menu: ProfileSidebarMenu, pathname = "/work"): Promise<() => void> {
  const unmount = await mount(
    <RpcRuntimeProvider runtime={aMainProcess().runtime}>
      <ExampleAccount>
        <SivoKeybindingProvider>
          <ExampleNavigation pathname={pathname}>
            <WendleProfileDialog />
          </ExampleNavigation>
          <SivoInternalToaster />
        </SivoKeybindingProvider>
      </ExampleAccount>
    </RpcRuntimeProvider>
  )
  openSettings({ menu })
  return unmount
}

/**
 * Keeps the calls that write. The capital after "set" and "change" matters:
 * "personalization.changeChatSetting" stays, while a read such as "personalization.chatSettings"
 * drops out.
 */
const saves = (calls: readonly string[]) =>
  calls.filter((call) => /save|set[A-Z]|change[A-Z]/.test(call))

it("shows a style at once in the preview, and saves what is typed when the dialog closes", async () => {
  const calls = answerSettings()
  await show(ProfileSidebarMenu.Preferences)
  await userEvent.click(page.getByRole("combobox", { name: "Style of the answers" }))
  await userEvent.click(page.getByRole("option", { name: "Concise" }))
  await expect.element(page.getByText("A week, at 4 °C.")).toBeVisible()
  // The focus stays in the field, so it is the closing of the dialog that has to bring this text
  // to the service.
  await userEvent.fill(page.getByRole("textbox", { name: "Your own instructions" }), "Be kind.")
  closeSettings()
  // Saving goes on after the dialog has closed, hence the polling. Only the last call counts, so
  // an earlier save of the style alone does no harm.
  await expect
    .poll(() => saves(calls).at(-1))
    .toBe(
      'personalization.saveInstructions {"type":"global","preset":"concise","custom":"Be kind."}'
    )
  openSettings({ menu: ProfileSidebarMenu.Preferences })
  await expect.element(page.getByRole("textbox")).toHaveValue("Be kind.")
})

it("keeps instructions that could not be saved, and saves them when they are seen again", async () => {
  answerSettings({ refuses: true })
  await show(ProfileSidebarMenu.Preferences)
  const field = page.getByRole("textbox", { name: "Your own instructions" })
  await userEvent.fill(field, "Be brief.")
  // Leaving the field sets off the save, which is refused here.
  await userEvent.tab()
  await expect.element(page.getByText("The service does not have this yet.")).toBeVisible()
  closeSettings()
  // Waits until the field is gone, so that the next sight of it is a new one.
  await expect.element(field).not.toBeInTheDocument()
  // From here on the service accepts. The new list starts empty and holds only what is sent after
  // the failure.
  const calls = answerSettings()
  openSettings({ menu: ProfileSidebarMenu.Preferences })
  await expect.element(field).toHaveValue("Be brief.")
  // Nobody has typed again: opening the dialog is enough to send the kept text, and it is sent
  // once.
  await expect.poll(() => saves(calls)).toHaveLength(1)
  await expect
    .element(page.getByText("The service does not have this yet."))
    .not.toBeInTheDocument()
})

it("gives way to a new chat", async () => {
  answerSettings()
  await show(ProfileSidebarMenu.Preferences)
  // Without this the last line could pass for a dialog that had never opened.
  await expect.element(page.getByRole("dialog")).toBeVisible()
  reportNewChatStarted()
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument()
})

it("leads to the memories of a product that the person has, from every page", async () => {
  answerSettings()
  // The path names no "work", so the product in the link has to come from elsewhere than the page.
  await show(ProfileSidebarMenu.Chat, "/libraries")
  await expect
    .element(page.getByRole("link", { name: "Show memories" }))
    .toHaveAttribute("href", "/work/memories")
})

it("offers only the chat settings that there are, and takes back what is refused", async () => {
  const calls = answerSettings({ refuses: true })
  await show(ProfileSidebarMenu.Chat)
  const memories = page.getByRole("switch", { name: "Memories" })
  await expect.element(memories).toBeChecked()
  // Four settings exist, but the example account has only two of them. The count needs no waiting,
  // as the switch for memories is already there.
  expect(page.getByRole("switch").elements()).toHaveLength(2)
  await userEvent.click(memories)
  // The message marks the moment when the refusal has arrived; only then does the check below tell
  // that the switch went back.
  await expect.element(page.getByText("That could not be saved. Try again.")).toBeVisible()
  await expect.element(memories).toBeChecked()
  // One call in all: a refused change is not sent again by itself.
  expect(saves(calls)).toEqual([
    'personalization.changeChatSetting {"setting":"memories","isOn":false}'
  ])
})

it("keeps the words for dictation, each once", async () => {
  const calls = answerSettings()
  // The editor stands alone here, without the dialog around it.
  await mount(
    <ExampleAccount>
      <DictationVocabularyEditor />
    </ExampleAccount>
  )
  await userEvent.click(page.getByRole("button", { name: "Add a word" }))
  await userEvent.fill(page.getByRole("textbox"), "Fjellost")
  // The two presses finish the first word and bring up a field for the next.
  await userEvent.keyboard("{Enter}{Enter}")
  // Differs from the first word only in its capital, and still counts as the same one.
  await userEvent.fill(page.getByRole("textbox"), "fjellost")
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByRole("textbox")).toHaveAttribute("aria-invalid", "true")
  await expect.element(page.getByRole("button", { name: "Edit “Fjellost”" })).toBeVisible()
  // The whole list is compared, so it also shows that the second spelling was never sent.
  expect(saves(calls)).toEqual(['user.setDictationVocabulary ["Fjellost"]'])
})

it("asks before it tells a workspace's conversations to anybody", async () => {
  const calls = answerSettings()
  await show(ProfileSidebarMenu.Privacy)
  const telemetry = page.getByRole("switch", { name: "Conversation telemetry" })
  await userEvent.click(telemetry)
  await userEvent.click(page.getByRole("button", { name: "Cancel" }))
  // The first click has only raised the question; cancelling leaves the switch off and sends
  // nothing.
  await expect.element(telemetry).not.toBeChecked()
  expect(saves(calls)).toEqual([])
  await userEvent.click(telemetry)
  await userEvent.click(page.getByRole("button", { name: "Turn on" }))
  await expect.element(telemetry).toBeChecked()
  // A single call, made after the confirmation.
  expect(saves(calls)).toEqual([
    'workspace.changeSettings {"workspaceId":"studio","settings":{"otel_instrumentation_enabled":true}}'
  ])
})
