/*
 * Tests the pull request switches against a main process that the test plays. It tells the state
 * through a subscription and decides by isRefused whether a change is taken.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import type { PrAutomationsState } from "#shared/desktop/code-settings/rpc.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster, SivoSetting } from "../../../base/design-system/index.ts"
import { RpcRuntimeProvider } from "../../../base/rpc/index.ts"
import { aMainProcess } from "../gallery/aMainProcess.ts"
import { PullRequestDefaults } from "./PullRequestDefaults.tsx"

const off = { enabled: false, lock: null }
/**
 * One default is locked by the organization and the others are free, so a single state covers both
 * the disabled and the usable switch.
 */
const defaults: PrAutomationsState = {
  status: "known",
  available: true,
  autoFix: off,
  autoMerge: { enabled: true, lock: "organization" },
  archiveOnMerge: off
}

it("shows a choice at once, takes back what was refused, and follows the runtime", async () => {
  // Read when the command is answered, so changing it later turns the next answer into a success.
  let isRefused = true
  const main = aMainProcess({
    answers: {
      "codeLocalSettings.setPrAutomations": () =>
        isRefused ? { ok: false, error: "No" } : { ok: true, value: undefined }
    }
  })
  await mount(
    <RpcRuntimeProvider runtime={main.runtime}>
      <SivoSetting>
        <PullRequestDefaults />
      </SivoSetting>
      <SivoInternalToaster />
    </RpcRuntimeProvider>
  )
  // Nothing has been told yet, so no switch may be there.
  expect(page.getByRole("switch").elements()).toEqual([])
  main.tell("codeLocalSettings.prAutomations", defaults)
  await expect.element(page.getByRole("switch", { name: "Merge pull requests" })).toBeDisabled()

  const repair = page.getByRole("switch", { name: "Repair pull requests" })
  await repair.click()
  // The message shows that the refusal has arrived. After it the switch must be off again.
  await expect.element(page.getByText("This was not changed. Try it again.")).toBeVisible()
  await expect.element(repair).not.toBeChecked()
  isRefused = false
  await repair.click()
  await expect.element(repair).toBeChecked()
  // autoFix is still off in this state, although the user has just turned it on. What the main
  // process tells wins over the earlier choice.
  main.tell("codeLocalSettings.prAutomations", {
    ...defaults,
    archiveOnMerge: { ...off, enabled: true }
  })
  await expect.element(repair).not.toBeChecked()
  await expect
    .element(page.getByRole("switch", { name: "Archive sessions after the merge" }))
    .toBeChecked()
})
