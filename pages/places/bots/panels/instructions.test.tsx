/*
 * Runs the instructions tab in a browser against an in-memory service and checks two saves that
 * don't go smoothly. Each test makes its own Instructions, which both the tab's calls and the test
 * itself can write to. That way a test can change the text behind the tab's back, or lose an
 * answer, and then compare what is stored in the end.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { queryClient } from "../../../service/query/index.ts"
import { ExampleBotPage } from "../examples/ExampleBotPage.tsx"
import { BotInstructionsTab } from "./BotInstructionsTab.tsx"

/** What the bot goes by. */
class Instructions {
  text = "Watch the cod"
  version = 1
  isAnswerLost = false

  readonly answers = {
    "instructions.read": () => this.#view(),
    "instructions.save": ({ text, base }: { text: string; base: string }) => {
      // A save names the version that it started from. Read at 1 and written by somebody else
      // meanwhile, it brings "1" where "2" is expected, and nothing is stored.
      if (base !== String(this.version)) return { kind: "conflict", current: this.#view() }
      this.write(text)
      // Thrown after the write: the text is stored, though the caller hears only of a failure.
      if (this.isAnswerLost) throw new Error("Nobody hears of it")
      return { kind: "saved", view: this.#view() }
    }
  }

  write(text: string): void {
    this.text = text
    this.version++
  }

  #view() {
    return { text: this.text, version: String(this.version), updatedAt: Date.now() + this.version }
  }
}

const button = (name: string) => page.getByRole("button", { name, exact: true })

async function change(instructions: Instructions): Promise<void> {
  // The client outlives a single test, and what it still holds may come from an earlier instance.
  queryClient.clear()
  await mount(
    <ExampleBotPage answers={instructions.answers}>
      <div style={{ height: 400 }}>
        <BotInstructionsTab />
      </div>
    </ExampleBotPage>
  )
  await button("Edit").click()
  await userEvent.click(page.getByText("Watch the cod"))
  await userEvent.keyboard("{End} and the herring")
}

it("shows what somebody else has written, before one of both texts goes", async () => {
  const instructions = new Instructions()
  await change(instructions)
  instructions.write("Watch the cod and the shrimps")
  await button("Save").click()
  await expect.element(page.getByText(/shrimps/)).toBeVisible()
  await expect.element(page.getByText(/herring/)).toBeVisible()
  await button("Keep mine").click()
  // Goes through only with "2" as its base, the version after the other write; "1" would be a
  // conflict again.
  await button("Save").click()
  await expect.element(button("Edit")).toBeVisible()
  expect(instructions.text).toBe("Watch the cod and the herring")
})

it("takes back what has arrived unheard when its user discards it", async () => {
  const instructions = new Instructions()
  instructions.isAnswerLost = true
  await change(instructions)
  await button("Save").click()
  await expect.element(button("Try again")).toBeVisible()
  instructions.isAnswerLost = false
  // The lost save has already stored the herring, so the old text comes back only by another
  // write.
  await button("Discard").click()
  await expect.element(button("Edit")).toBeVisible()
  expect(instructions.text).toBe("Watch the cod")
})
