import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { ExamplePerson } from "../../../bots/procedures/examples/ExamplePerson.tsx"
import { BotIdContext, DadiVudStateBoundary } from "../../../bots/procedures/index.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleNavigation } from "../../../service/navigation/examples/ExampleNavigation.tsx"
import { PlacePage } from "./ChiefPlace.tsx"

it("says that the chief has ended, and has it begin anew", async () => {
  const asked: object[] = []
  const answers = {
    "threads.start"(input: object) {
      asked.push(input)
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
  await expect.poll(() => asked.at(-1)).toMatchObject({ botId: OSKA_BOT_ID, again: true })
  await expect.element(startAgain).toHaveAttribute("aria-busy", "true")
})
