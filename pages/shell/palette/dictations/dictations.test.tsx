import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoKeybindingProvider, useSivoRunKeybinding } from "../../../base/keybindings/index.ts"
import { RpcRuntimeProvider } from "../../../base/rpc/index.ts"
import { aMainProcess } from "../../../places/settings/gallery/aMainProcess.ts"
import { DictationHistoryCommands } from "./DictationHistoryCommands.tsx"

/** As the palette runs them. */
function Commands() {
  // Each button is named by its command's id, which is how runCommand finds it.
  const run = useSivoRunKeybinding()
  return [appCommands.copyLastDictation, appCommands.copyDictationFromHistory].map(({ id }) => (
    <button key={id} type="button" onClick={() => run(id)}>
      {id}
    </button>
  ))
}
const runCommand = (name: string) => userEvent.click(page.getByRole("button", { name }))

it("copies the latest dictation, or the one that is chosen", async () => {
  const main = aMainProcess()
  main.tell("dictation.transcripts", [])
  await mount(
    <RpcRuntimeProvider runtime={main.runtime}>
      <SivoKeybindingProvider>
        <Commands />
        <DictationHistoryCommands />
      </SivoKeybindingProvider>
    </RpcRuntimeProvider>
  )
  await runCommand("copyLastDictation")
  // The history is known but empty, so the command is disabled and nothing may be asked.
  expect(main.asked).toEqual([])
  main.tell("dictation.transcripts", [
    { id: "b-latest", text: "Dear Ada" },
    { id: "a-oldest", text: "Buy cheese" }
  ])
  await runCommand("copyLastDictation")
  await runCommand("copyDictationFromHistory")
  // Letters typed before the input has focus would be lost.
  await expect.element(page.getByRole("combobox")).toHaveFocus()
  await userEvent.keyboard("chee")
  // Enter must wait for the filter: with both rows still there it could choose the latest one.
  await expect.poll(() => page.getByRole("option").elements()).toHaveLength(1)
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument()
  expect(main.asked).toEqual([
    ["dictation.copy", { id: "b-latest" }],
    ["dictation.copy", { id: "a-oldest" }]
  ])
})
