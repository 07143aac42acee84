/*
 * Runs the hooks and screens of a bot's browser and terminal in a real page, against answers given
 * by procedure name. Window shows the driver as the text of its own button, so a test clicks
 * "nobody" to take over and waits for "you". Holds are repeated by intervals, which the tests
 * advance by hand, while timeouts run in real time.
 */
import { useState } from "react"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import type { BrowserDriver } from "#shared/records/bots/botWorkspace.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { refusal } from "../../../bots/procedures/examples/refusal.ts"
import { exampleBotId, ExampleBotPage } from "../examples/ExampleBotPage.tsx"
import { BotScreens } from "./BotScreens.tsx"
import { useLiveView } from "./useLiveView.ts"
import { useTakeOver } from "./useTakeOver.ts"

// Timeouts stay real: the wait before a browser is given back again and the delay in the last test
// depend on them.
beforeEach(() => void vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] }))
afterEach(() => void vi.useRealTimers())

const nobody: BrowserDriver = { kind: "nobody" }

/** Nothing has been heard from the service since its user asked to drive. */
function Window() {
  // The service's word stays at nobody here, so "you" can come only from the hook's own
  // unconfirmed step.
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
      // Only a repeated hold carries isHeld. Its refusal is final, so the step falls back to idle
      // and the driver to the service's word, nobody.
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
  // Just the interval after which a hold is asked for again, so one repeat is sent.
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
  // Otherwise the clicks above could count as work and prolong the hold.
  const activation = vi.spyOn(navigator.userActivation, "isActive", "get").mockReturnValue(false)
  let now = Date.now()
  // The faked timers leave Date alone, so the clock has to be moved along with the intervals.
  const clock = vi.spyOn(Date, "now").mockImplementation(() => now)
  // Ten minutes pass in steps of 20 seconds. Holds are repeated at 20 to 160 seconds, which makes
  // eight, and stop at 180. With the first request that is nine, well below the limit of 12;
  // without the stop there would be 31.
  for (let times = 0; times < 30; times++) {
    now += 20_000
    vi.advanceTimersByTime(20_000)
  }
  clock.mockRestore()
  activation.mockRestore()
  await expect.poll(() => asked).toBeGreaterThan(1)
  expect(asked).toBeLessThan(12)
})

it("gives a browser back as soon as the service takes it, wherever its user looks meanwhile", async () => {
  let asked = 0
  const answers = {
    "computer.takeOver": () => ({ until: 60_000, now: 0 }),
    "computer.giveBack"() {
      // A 429 is not a final refusal, so giveBrowserBack notes "failed" and tries again after a
      // delay.
      if (++asked === 1) throw refusal({ httpStatus: 429 })
    }
  }
  const open = () =>
    mount(
      <ExampleBotPage answers={answers}>
        <Window />
      </ExampleBotPage>
    )
  const leave = await open()
  await page.getByText("nobody").click()
  await page.getByText("Give back").click()
  await expect.element(page.getByText("give_back_failed")).toBeInTheDocument()
  // The retry loop and its notes live outside the component. They outlast it, and the next one
  // mounted still reads "failed".
  leave()
  await open()
  await expect.element(page.getByText("give_back_failed")).toBeInTheDocument()
  // The note stays at "failed" until the second try succeeds. The backoff starts from a base of
  // 2000 ms in real time, hence the longer timeout.
  await expect
    .element(page.getByText("give_back_failed"), { timeout: 5000 })
    .not.toBeInTheDocument()
  expect(asked).toBe(2)
})

it("says on the page of the computer why there is no browser", async () => {
  const answers = {
    "computer.watch"() {
      // useLiveView keeps this code as the failure; a code it doesn't know would become "failed".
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

it("says at once that a terminal has failed, and opens it again", async () => {
  // Handed out in this order by shift: the first opening fails, the second loads.
  const pages = ["failed", "loaded"].map((type) => {
    const script = `<script>parent.postMessage({ type: "${type}" }, "*")</script>`
    // The origin of a blob URL is that of the page that made it, so LiveFrame accepts the
    // messages.
    return URL.createObjectURL(new Blob([script], { type: "text/html" }))
  })
  const answers = {
    "computer.terminal": () => ({ state: "ready", url: pages.shift(), expiresAt: 60_000, now: 0 })
  }
  await mount(
    <ExampleBotPage answers={answers} state={{ browser: { state: "running", driver: nobody } }}>
      <BotScreens isVisible={false} />
    </ExampleBotPage>
  )
  await page.getByRole("button", { name: "Terminal" }).click()
  await page.getByRole("button", { name: "Open the terminal" }).click()
  const failure = page.getByText("The terminal couldn’t be opened.")
  await expect.element(failure).toBeVisible()
  await page.getByRole("button", { name: "Try again" }).click()
  await expect.element(page.getByTitle("Terminal")).toBeVisible()
  await expect.element(failure).not.toBeInTheDocument()
})

it("shows the browser that was asked for last, however late the first answer comes", async () => {
  const first = Promise.withResolvers<never>()
  const seen = new Set<unknown>()
  let asked = 0
  const answers = {
    async "computer.watch"() {
      // Stays open until the second request rejects it, so the older answer arrives while the
      // newer one is still on its way.
      if (++asked === 1) return first.promise
      first.reject(refusal({ computerCode: "unavailable" }))
      // Leaves time for the first failure to be rendered, if it were not ignored.
      await new Promise((resolve) => setTimeout(resolve, 50))
      return { url: "https://live.example/", expiresAt: 60_000, now: 0 }
    }
  }
  function Viewer() {
    const [isWanted, setIsWanted] = useState(true)
    const { live } = useLiveView(exampleBotId, isWanted)
    // Gathered at each render, so that even a failure shown for a moment is caught.
    seen.add(live.failure)
    return (
      <button type="button" onClick={() => setIsWanted(!isWanted)}>
        {live.url ?? "Nothing"}
      </button>
    )
  }
  await mount(
    <ExampleBotPage answers={answers}>
      <Viewer />
    </ExampleBotPage>
  )
  await expect.poll(() => asked).toBe(1)
  // The first click ends the wish and with it the first attempt, the second click starts another.
  await page.getByText("Nothing").click()
  await page.getByText("Nothing").click()
  await expect.element(page.getByText("https://live.example/")).toBeVisible()
  expect([...seen]).toEqual([null])
})
