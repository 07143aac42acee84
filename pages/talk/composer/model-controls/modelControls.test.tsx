/*
 * Drives the composer's model controls in a browser, by keyboard and by click, and checks both the
 * values the composer hands out and the telemetry it sends. The events of both tests land in one
 * shared array that is emptied before each test, so an expectation sees only its own test's
 * events.
 */
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { installTelemetrySink } from "../../../base/telemetry/index.ts"
import { ChatInput } from "../form/ChatInput.tsx"
import type { ChatInputHandle } from "../form/ChatInputHandle.ts"
import { CHAT_INPUT_SETTINGS } from "../settings/ChatInputSettings.ts"
import { ChatInputModeDropdown } from "./ChatInputModeDropdown.tsx"
import { WorkModelControl } from "./WorkModelControl.tsx"

const told: unknown[] = []
// Each event is kept as the array of its arguments, so name and fields are compared as a pair.
installTelemetrySink({ report: () => {}, track: (...event) => told.push(event) })

beforeEach(() => {
  told.length = 0
})

it("changes the answer mode by keyboard, and the next key writes", async () => {
  const handle: { current: ChatInputHandle | null } = { current: null }
  // Research is only readable here, so that the menu holds an entry that is seen but can't be
  // chosen.
  const settings = {
    ...CHAT_INPUT_SETTINGS,
    mode: { ...CHAT_INPUT_SETTINGS.mode, research: { access: "read" as const } }
  }
  await mount(
    <ChatInput
      ref={handle}
      hasAutoFocus
      settings={settings}
      onSubmit={() => true}
      controls={<ChatInputModeDropdown />}
    />
  )
  const first = page.getByRole("menuitemradio", { name: /^Quick/ })
  await userEvent.keyboard("{Tab}{Enter}")
  await expect.element(first).toHaveFocus()
  await expect
    .element(page.getByRole("menuitemradio", { name: /^Research/ }))
    .toHaveAttribute("data-disabled")
  await userEvent.keyboard("{ArrowDown}")
  await expect.element(first).not.toHaveFocus()
  await userEvent.keyboard("{Enter}")
  // Focus has to be back in the text field before the next keys, or "text" would be typed
  // elsewhere.
  await expect.element(page.getByRole("textbox")).toHaveFocus()
  await userEvent.keyboard("text")
  expect(handle.current?.getValues()).toMatchObject({
    mode: "think",
    message: [{ type: "text", content: "text" }]
  })
  // The menu opens on its first entry again, although Think is chosen by now, so Enter alone goes
  // back to Quick.
  await userEvent.keyboard("{Tab}{Enter}")
  await expect.element(first).toHaveFocus()
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByRole("button", { name: "Answer mode: Quick" })).toBeVisible()
  // Going back to Quick is told as deselecting "think", not as selecting "fast".
  expect(told).toEqual([
    ["message_input.feature.selected", { feature: "think" }],
    ["message_input.feature.deselected", { feature: "think" }]
  ])
})

/**
 * The two configs of the test share alias and name, so only the effort tells them apart.
 */
const aConfig = (reasoning_effort: string) => ({
  model_alias: "oska-large",
  model_display_name: "Oska Large",
  reasoning_effort
})

it("chooses a work model, and tells what it replaced", async () => {
  const handle: { current: ChatInputHandle | null } = { current: null }
  await mount(
    <ChatInput
      ref={handle}
      onSubmit={() => true}
      controls={<WorkModelControl configs={[aConfig("medium"), aConfig("high")]} />}
    />
  )
  await page.getByRole("button", { name: "Model: Oska Large Balanced" }).click()
  await page.getByRole("menuitemradio", { name: /^Thorough/ }).click()
  expect(handle.current?.getValues().modelConfig).toEqual({
    model_alias: "oska-large",
    reasoning_effort: "high"
  })
  // Nothing was chosen before, yet the previous effort is "medium": the first config counts as the
  // choice until another is made.
  expect(told).toMatchObject([
    ["oska_work.model_selection.opened", { is_default_option: true, options_count: 2 }],
    [
      "oska_work.model_selection.selected",
      { reasoning_effort: "high", previous_reasoning_effort: "medium" }
    ]
  ])
})
