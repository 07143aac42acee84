import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import type { BrowserDriver } from "#shared/records/bots/botWorkspace.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { refusal } from "../../../bots/procedures/examples/refusal.ts"
import { exampleBotId, ExampleBotPage } from "../examples/ExampleBotPage.tsx"
import { useTakeOver } from "./useTakeOver.ts"

beforeEach(() => void vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] }))
afterEach(() => void vi.useRealTimers())

const nobody: BrowserDriver = { kind: "nobody" }

/** Nothing has been heard from the service since its user asked to drive. */
function Window() {
  const { driver, takeOver } = useTakeOver(exampleBotId, nobody)
  return (
    <button type="button" onClick={() => void takeOver()}>
      {driver.kind}
    </button>
  )
}

it("doesn't take a browser again that was given back in another window", async () => {
  const asked: object[] = []
  const answers = {
    "computer.takeOver"(input: { readonly isHeld?: boolean }) {
      asked.push(input)
      if (input.isHeld) throw refusal({ computerCode: "not_allowed" })
      return { until: 60_000, now: 0 }
    }
  }
  await mount(
    <ExampleBotPage answers={answers}>
      <Window />
    </ExampleBotPage>
  )
  await page.getByText("nobody").click()
  await expect.element(page.getByText("you")).toBeInTheDocument()
  vi.advanceTimersByTime(20_000)
  await expect.element(page.getByText("nobody")).toBeInTheDocument()
  expect(asked).toEqual([{ botId: exampleBotId }, { botId: exampleBotId, isHeld: true }])
})
