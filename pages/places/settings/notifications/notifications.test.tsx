/*
 * Makes a choice in both notification selects, checks the commands that go out, then pushes new
 * settings and checks what is shown. The main process and the account service are both fakes.
 */
import { Suspense } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { RpcRuntimeProvider } from "../../../base/rpc/index.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { aMainProcess } from "../gallery/aMainProcess.ts"
import { NotificationsSection } from "./NotificationsSection.tsx"

/**
 * Finds the select by its accessible name and the option by its text, so it depends on the English
 * translations.
 */
async function choose(setting: string, choice: string): Promise<void> {
  await userEvent.click(page.getByRole("combobox", { name: setting }))
  await userEvent.click(page.getByRole("option", { name: choice }))
}

it("lets people hear only of what waits for them, and choose what the icon's number counts", async () => {
  const main = aMainProcess()
  // With the code tab on, the badge select offers all three of its modes.
  answerService({ "settings.get": () => ({ codeTabEnabled: { value: true } }) })
  await mount(
    <RpcRuntimeProvider runtime={main.runtime}>
      <ExampleAccount>
        <Suspense>
          <NotificationsSection hasBadge />
        </Suspense>
      </ExampleAccount>
    </RpcRuntimeProvider>
  )
  await choose("New answers", "Only what waits for you")
  await choose("Number on the app’s icon", "No number")
  // The whole list is compared, so an extra command or another order fails too.
  expect(main.asked).toEqual([
    ["notifications.setMode", { mode: "blocking" }],
    ["notifications.setDockBadgeMode", { mode: "none" }]
  ])
  // The select follows the main process and not the click, so the new settings must be told before
  // its text can be checked.
  main.tell("notifications.settings", { mode: "blocking", dockBadgeMode: "none" })
  await expect
    .element(page.getByRole("combobox", { name: "New answers" }))
    .toHaveTextContent("Only what waits for you")
})
