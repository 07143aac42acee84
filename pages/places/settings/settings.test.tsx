import type { ReactNode } from "react"
import { expect, it, onTestFinished } from "vitest"
import { page, userEvent } from "vitest/browser"
import {
  appCommands,
  globalCommands,
  type SivoKeyCombo
} from "#shared/desktop/keybindings/index.ts"
import { fontSizeStore } from "#shared/desktop/shell/fontSize.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { SivoDialog, SivoDialogContent } from "../../base/design-system/index.ts"
import { getLocalSyncedStore } from "../../base/desktop-api/index.ts"
import { SivoKeybindingProvider } from "../../base/keybindings/index.ts"
import { RpcRuntimeProvider } from "../../base/rpc/index.ts"
import { answerForExamples } from "../../service/account/examples/answerForExamples.ts"
import { ExampleAccount } from "../../service/account/examples/ExampleAccount.tsx"
import { closeSettings, openSettings } from "./dialog/settingsPlace.ts"
import { WendleProfileDialog } from "./dialog/WendleProfileDialog.tsx"
import { aMainProcess } from "./gallery/aMainProcess.ts"
import { ProfileSidebarMenu } from "./SettingsSection.ts"
import { ShortcutRows } from "./shortcuts/ShortcutRows.tsx"

function show(children: ReactNode, main = aMainProcess()) {
  // Registered before anything is mounted, so the settings are closed again even when a test fails
  // halfway. They are opened by a call from outside the component, and so could stay open for the
  // next test.
  onTestFinished(closeSettings)
  answerForExamples()
  return mount(
    <RpcRuntimeProvider runtime={main.runtime}>
      <ExampleAccount>
        <SivoKeybindingProvider>{children}</SivoKeybindingProvider>
      </ExampleAccount>
    </RpcRuntimeProvider>
  )
}

/**
 * A locator looks for its element when it is used, so it can be made before anything is mounted.
 */
const search = page.getByRole("combobox", { name: "Search settings" })

it("leads from a misspelt word to the setting, wherever it is", async () => {
  await show(<WendleProfileDialog />)
  openSettings()
  // The keys below go to whatever has the focus, so the test waits until the field has it.
  await expect.element(search).toHaveFocus()
  // One swap away from "slack", so it is found as a typing error.
  await userEvent.keyboard("slakc")
  await expect.element(page.getByRole("option", { name: /Links to Slack/ })).toBeVisible()
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByRole("heading", { name: "Links" })).toBeVisible()
  // The focus comes from the end of the reveal, after the section was opened and the row was found
  // in it.
  await expect.element(page.getByRole("combobox", { name: "Links to Slack" })).toHaveFocus()
  expect(page.getByRole("listbox").query()).toBeNull()
})

it("moves among what was found, and gives Escape to the search before the dialog", async () => {
  await show(<WendleProfileDialog />)
  openSettings()
  await expect.element(search).toHaveFocus()
  const found = page.getByRole("option")
  await search.fill("appearance")
  // Arrow keys do nothing while there are no results, so all three have to be there first.
  await expect.poll(() => found.elements().length).toBe(3)
  // The first result is highlighted at the start; going up from it wraps to the last, and down
  // wraps back.
  await userEvent.keyboard("{ArrowUp}")
  await expect.element(found.last()).toHaveAttribute("aria-selected", "true")
  await userEvent.keyboard("{ArrowDown}")
  await expect.element(found.first()).toHaveAttribute("aria-selected", "true")
  await userEvent.keyboard("{Escape}")
  await expect.element(search).toHaveValue("")
  // The field is empty now, so the search lets this Escape through to the dialog.
  await userEvent.keyboard("{Escape}")
  await expect.poll(() => page.getByRole("dialog").query()).toBeNull()
})

// The columns are the typed text, the text shown afterwards and the stored number. 17.4 becomes
// 17, and 99 is held at 20. Text without a number leads to 13 when no size was stored before.
it.each([
  ["17.4", "17", 17],
  ["99", "20", 20],
  ["big", "13", 13],
  ["", "13", 13]
])("takes “%s” for the text size as %s", async (typed, shown, stored) => {
  const fontSize = getLocalSyncedStore(fontSizeStore)
  // The store outlives a single case, so each one starts without the size that the case before it
  // left.
  fontSize.removeItem()
  await show(<WendleProfileDialog />)
  openSettings({ menu: ProfileSidebarMenu.Application, section: "appearance" })
  const field = page.getByRole("textbox", { name: "Text size" })
  await field.fill(typed)
  // The typed text is taken over on Enter.
  await userEvent.keyboard("{Enter}")
  await expect.element(field).toHaveValue(shown)
  expect(fontSize.getItem()).toBe(stored)
})

const ctrl = (key: string): SivoKeyCombo => ({ type: "chord", key, modifiers: ["ctrl"] })

it("records new keys, and takes them from another command when asked to", async () => {
  // What the main process answers to the first attempt: Ctrl R belongs to another command, but may
  // be taken from it.
  const refusal = { _tag: "Taken", commandId: "reload", binding: ctrl("r"), reassignable: true }
  const main = aMainProcess({
    answers: { "shortcuts.setBindings": () => ({ ok: false, error: { reason: refusal } }) }
  })
  await show(<ShortcutRows />, main)
  await userEvent.click(page.getByRole("button", { name: "Change the keys for: New chat" }))
  const recorder = page.getByRole("button", { name: "Press the new keys for: New chat" })
  await expect.element(recorder).toHaveFocus()
  // Holds Ctrl down while R is pressed, then lets it go, so that one chord is recorded.
  await userEvent.keyboard("{Control>}r{/Control}")
  await expect.element(page.getByRole("alert")).toHaveTextContent("Ctrl R belongs to “Reload”.")
  await userEvent.click(page.getByRole("button", { name: "Use them here instead" }))
  await expect.element(page.getByRole("alert")).not.toBeInTheDocument()
  const commandId = appCommands.newChat.id
  // The whole exchange in order: the plain request that is refused, then the one made after the
  // click. The second carries the refusal as `from`, which names the command that loses the keys.
  expect(main.asked).toEqual([
    ["shortcuts.setBindings", { commandId, bindings: [ctrl("r")] }],
    [
      "shortcuts.reassign",
      { commandId, bindings: [ctrl("r")], from: { ...refusal, binding: ctrl("r") } }
    ]
  ])
})

it("offers the keys for coding sessions only to those who have any", async () => {
  await show(<ShortcutRows />)
  // Waits for a row that is there for everyone. Without it, the check below would also pass while
  // the list is still empty.
  await expect.element(page.getByText("Close window")).toBeVisible()
  expect(page.getByText("Archive this session").query()).toBeNull()
})

it("hears from the main process what only it can hear", async () => {
  const main = aMainProcess()
  // Puts a property on the object itself, in front of the browser's own one on the prototype. It
  // must be configurable, or the line below could not delete it to bring the real value back.
  Object.defineProperty(navigator, "platform", { value: "MacIntel", configurable: true })
  onTestFinished(() => void Reflect.deleteProperty(navigator, "platform"))
  await show(<ShortcutRows />, main)
  const change = page.getByRole("button", { name: "Change the keys for: Bring the app forward" })
  await userEvent.click(change)
  // Keys of this kind are not pressed in the page: the main process reports them, or why it
  // cannot.
  main.tell("shortcuts.recordedKeys", { _tag: "Unavailable", reason: "listenerNotRunning" })
  await expect
    .element(page.getByRole("alert"))
    .toHaveTextContent("Oska cannot hear these keys at the moment. Restart it and try again.")
  main.tell("shortcuts.recordedKeys", null)
  await userEvent.click(change)
  const binding = { type: "modifier", key: "rightMeta" }
  main.tell("shortcuts.recordedKeys", { _tag: "Binding", binding })
  // Exactly one request is expected, so the message about the listener must not have led to one.
  await expect
    .poll(() => main.asked)
    .toEqual([["shortcuts.setBindings", { commandId: "showApp", bindings: [binding] }]])
})

it("says when the keys that work everywhere do not reach the app", async () => {
  const main = aMainProcess()
  await show(<ShortcutRows />, main)
  const refused = page.getByText(/^Oska did not get these keys/)
  // Ids of commands whose keys did not arrive. One id gives one notice, and an empty list takes it
  // away.
  const unbound = [globalCommands.showApp.id]
  main.tell("shortcuts.globalStatus", { _tag: "Listening", unbound, holdsChords: true })
  await expect.poll(() => refused.elements().length).toBe(1)
  main.tell("shortcuts.globalStatus", { _tag: "Listening", unbound: [], holdsChords: true })
  await expect.poll(() => refused.elements().length).toBe(0)
  main.tell("shortcuts.globalStatus", { _tag: "Unsupported" })
  await expect.element(page.getByText(/cannot hear these keys in other/).first()).toBeVisible()
})

it("keeps the dialog open when Escape ends a recording or empties the search", async () => {
  const main = aMainProcess()
  await show(
    <SivoDialog defaultOpen>
      <SivoDialogContent>
        <ShortcutRows />
      </SivoDialogContent>
    </SivoDialog>,
    main
  )
  // Names match by part unless `exact` is set, so other commands that begin with "Reload" could
  // match too.
  await userEvent.click(
    page.getByRole("button", { name: "Change the keys for: Reload", exact: true })
  )
  // Ends the recording. The focus must return to the button, which also shows that the dialog
  // around it is still there.
  await userEvent.keyboard("{Escape}")
  await expect
    .element(page.getByRole("button", { name: "Change the keys for: Reload", exact: true }))
    .toHaveFocus()
  const filter = page.getByRole("textbox", { name: "Search shortcuts" })
  await filter.fill("sidebar")
  await expect.poll(() => page.getByText("New chat").query()).toBeNull()
  await userEvent.keyboard("{Escape}")
  // The row is back, which takes both an emptied filter and a dialog that is still open.
  await expect.element(page.getByText("New chat")).toBeVisible()
  // A recording that was broken off must not have saved anything.
  expect(main.asked).toEqual([])
})
