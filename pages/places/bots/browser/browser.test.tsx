import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import type { BrowserDriver } from "#shared/records/bots/botWorkspace.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { refusal } from "../../../bots/procedures/examples/refusal.ts"
import { exampleBotId, ExampleBotPage } from "../examples/ExampleBotPage.tsx"
import { BotScreens } from "./BotScreens.tsx"
import { useTakeOver } from "./useTakeOver.ts"

beforeEach(() => void vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] }))
afterEach(() => void vi.useRealTimers())

const nobody: BrowserDriver = { kind: "nobody" }

/** Nothing has been heard from the service since its user asked to drive. */
function Window() {
  const { driver, problem, takeOver, giveBack } = useTakeOver(exampleBotId, nobody)
  return (
    <>
      <button type="button" onClick={() => void takeOver()}>
        {driver.kind}
      </button>
      <button type="button" onClick={() => void giveBack()}>
        Give back
      </button>
      <p>{problem}</p>
    </>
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

it("holds a browser no longer than its user is there", async () => {
  let asked = 0
  const answers = { "computer.takeOver": () => ({ until: 60_000 * ++asked, now: 0 }) }
  await mount(
    <ExampleBotPage answers={answers}>
      <Window />
    </ExampleBotPage>
  )
  await page.getByText("nobody").click()
  await expect.element(page.getByText("you")).toBeInTheDocument()
  const activation = vi.spyOn(navigator.userActivation, "isActive", "get").mockReturnValue(false)
  let now = Date.now()
  const clock = vi.spyOn(Date, "now").mockImplementation(() => now)
  for (let times = 0; times < 30; times++) {
    now += 20_000
    vi.advanceTimersByTime(20_000)
  }
  clock.mockRestore()
  activation.mockRestore()
  await expect.poll(() => asked).toBeGreaterThan(1)
  expect(asked).toBeLessThan(12)
})

it("gives a browser back as soon as a service takes it that was asked too often", async () => {
  let asked = 0
  const answers = {
    "computer.takeOver": () => ({ until: 60_000, now: 0 }),
    "computer.giveBack"() {
      if (++asked === 1) throw refusal({ httpStatus: 429 })
    }
  }
  await mount(
    <ExampleBotPage answers={answers}>
      <Window />
    </ExampleBotPage>
  )
  await page.getByText("nobody").click()
  await page.getByText("Give back").click()
  await expect.element(page.getByText("give_back_failed")).toBeInTheDocument()
  await expect
    .element(page.getByText("give_back_failed"), { timeout: 5000 })
    .not.toBeInTheDocument()
  expect(asked).toBe(2)
})

it("says on the page of the computer why there is no browser", async () => {
  const answers = {
    "computer.watch"() {
      throw refusal({ computerCode: "unavailable" })
    }
  }
  await mount(
    <ExampleBotPage answers={answers} state={{ browser: { state: "unavailable", driver: nobody } }}>
      <BotScreens isVisible isOwnPage />
    </ExampleBotPage>
  )
  const reason = page.getByText("The browser isn’t available at the moment.")
  await expect.element(reason).toBeInTheDocument()
})
