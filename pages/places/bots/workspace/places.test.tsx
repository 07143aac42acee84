/*
 * Mounts two pieces of a bot's workspace in the browser, with canned answers keyed by procedure
 * name in place of the service. The first test follows a chief that has ended up to the request
 * for a new one. The second turns a limit off and on again and looks for the list that was there
 * before. Both go by roles and visible texts, so a changed text breaks them.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { ExamplePerson } from "../../../bots/procedures/examples/ExamplePerson.tsx"
import { BotIdContext, DadiVudStateBoundary } from "../../../bots/procedures/index.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleNavigation } from "../../../service/navigation/examples/ExampleNavigation.tsx"
import { queryClient } from "../../../service/query/index.ts"
import { ExampleBotPage } from "../examples/ExampleBotPage.tsx"
import { PlacePage } from "./ChiefPlace.tsx"
import { NetworkSection } from "./NetworkSection.tsx"

it("says that the chief has ended, and has it begin anew", async () => {
  const asked: object[] = []
  const answers = {
    "threads.start"(input: object) {
      // Noted before the answer is chosen, so the request that never gets one is on record too.
      asked.push(input)
      // The promise for a new start never settles, which keeps the button busy for the last
      // expectation.
      return "again" in input ? new Promise(() => {}) : { kind: "ended", name: "Oska" }
    }
  }
  await mount(
    <ExamplePerson answers={answers}>
      <BotIdContext value={OSKA_BOT_ID}>
        <DadiVudStateBoundary account={aSession()}>
          <ExampleNavigation>
            <PlacePage place="routines">Routines</PlacePage>
          </ExampleNavigation>
        </DadiVudStateBoundary>
      </BotIdContext>
    </ExamplePerson>
  )
  await expect.element(page.getByText("Oska has ended.")).toBeVisible()
  // There is nowhere to write.
  await expect.element(page.getByText("Ask below")).not.toBeInTheDocument()
  const startAgain = page.getByRole("button", { name: "Start again" })
  await startAgain.click()
  // Polled, because the request need not have gone out by the time the click returns.
  await expect.poll(() => asked.at(-1)).toMatchObject({ botId: OSKA_BOT_ID, again: true })
  await expect.element(startAgain).toHaveAttribute("aria-busy", "true")
})

it("keeps the list of websites for whoever lifts the limit for a while", async () => {
  // The client is shared by the whole module, and an answer cached earlier could stand in for the
  // one below.
  queryClient.clear()
  const answers = {
    "computer.network": () => ({ domains: ["brygga.example"] }),
    "computer.setNetwork": (network: object) => network
  }
  await mount(
    <ExampleBotPage answers={answers}>
      <NetworkSection />
    </ExampleBotPage>
  )
  const limit = page.getByRole("switch", { name: "Only certain websites" })
  const list = page.getByRole("textbox", { name: "One website in each line" })
  // The first click lifts the limit and the second sets it again. Nothing is typed in between, so
  // the website in the list can't come from the test's own input.
  await limit.click()
  await expect.element(page.getByText("Your bots may open every website.")).toBeInTheDocument()
  await limit.click()
  await expect.element(list).toHaveValue("brygga.example")
})
