/*
 * Mounts the dictation page against an imitated main process and an imitated service, and checks
 * what it shows and what it asks. `show` sets up both and gives back the main process, whose
 * `asked` list holds the commands in their order. The first test reads from it which fields are
 * sent; the second shows that the vocabulary needs no dictation settings.
 */
import { Suspense } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { DictationSettings } from "#shared/desktop/dictation/rpc.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { RpcRuntimeProvider } from "../../../base/rpc/index.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { answerSettings } from "../examples/answerSettings.ts"
import { aMainProcess } from "../gallery/aMainProcess.ts"
import { DictationSection } from "./DictationSection.tsx"

async function show(settings: DictationSettings | null) {
  answerSettings()
  const main = aMainProcess()
  // Without a value the subscription would stay loading and the section would wait in `Suspense`
  // for good. Null counts as a value, too: it is an answer, and the rows then show nothing.
  main.tell("dictationSettings.current", settings)
  await mount(
    <RpcRuntimeProvider runtime={main.runtime}>
      <ExampleAccount>
        <SivoKeybindingProvider>
          <Suspense>
            <DictationSection />
          </Suspense>
        </SivoKeybindingProvider>
      </ExampleAccount>
    </RpcRuntimeProvider>
  )
  return main
}

it("changes how people dictate, and is no news any more", async () => {
  // The chosen microphone is not in the list, which is the case that has to read "Not connected".
  const main = await show({
    isOn: true,
    alwaysShowButton: false,
    microphoneId: "gone",
    microphones: [{ deviceId: "desk", label: "Desk microphone" }]
  })
  await userEvent.click(page.getByRole("switch", { name: "Always show the button" }))
  const microphone = page.getByRole("combobox", { name: "Microphone" })
  await expect.element(microphone).toHaveTextContent("Not connected")
  await userEvent.click(microphone)
  await userEvent.click(page.getByRole("option", { name: "Desk microphone" }))
  // This is the complete list. The mark comes first, from the effect at the mount, and each change
  // carries only its own field.
  expect(main.asked).toEqual([
    ["dictationSettings.markSeen", undefined],
    ["dictationSettings.change", { alwaysShowButton: true }],
    ["dictationSettings.change", { microphoneId: "desk" }]
  ])
})

it("keeps people's own words also where nobody can dictate now", async () => {
  await show(null)
  await expect.element(page.getByRole("button", { name: "Add a word" })).toBeVisible()
  expect(page.getByRole("switch").elements()).toEqual([])
})
