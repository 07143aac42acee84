/*
 * Walks through archiving in a real browser: open the menu by keys, wait for the counts, fail
 * once, try again and succeed. The answers are held back or refused by hand, so each stage can be
 * seen before the next begins. It also checks that the bot's saved thread history is gone
 * afterwards.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aBotState, aThread } from "../../../bots/faces/examples/botState.ts"
import { aKivetList } from "../../../bots/faces/examples/exampleKivets.ts"
import { ExamplePerson } from "../../../bots/procedures/examples/ExamplePerson.tsx"
import { refusal } from "../../../bots/procedures/examples/refusal.ts"
import {
  readThreadHistory,
  saveThreadHistory,
  threadHistoryPlace
} from "../../../bots/procedures/index.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ChonkRowMenu } from "./ChonkRowMenu.tsx"
import { openFromKeyboard } from "./openFromKeyboard.ts"

const button = (name: string) => page.getByRole("button", { name, exact: true })

it("archives a bot by keys, once its user knows what that ends", async () => {
  // Stays unresolved until the test has seen the confirm button disabled. An immediate answer
  // could skip that stage.
  const state = Promise.withResolvers<unknown>()
  const asked: unknown[] = []
  const archived: string[] = []
  const answers = {
    "kivets.list": () => aKivetList(),
    "threads.state": () => state.promise,
    "kivets.archive"(input: unknown) {
      // Noted before the refusal is thrown, so the failed first attempt is in the list as well.
      asked.push(input)
      if (asked.length === 1) throw refusal({ code: "SERVICE_UNAVAILABLE" })
    }
  }
  // History under the same bot id as the row, so that archiving has something to remove.
  const place = threadHistoryPlace(aSession(), "posty", "letters")
  await saveThreadHistory(place, "What was said")
  await mount(
    <ExamplePerson answers={answers}>
      <ChonkRowMenu
        chonk={{ botId: "posty", name: "Posty" }}
        onOpenPage={() => {}}
        onArchive={() => archived.push("posty")}
      >
        <button type="button" onKeyDown={openFromKeyboard}>
          Posty
        </button>
      </ChonkRowMenu>
    </ExamplePerson>
  )
  // Moves focus to the row, since openFromKeyboard works from the element that has the focus.
  await userEvent.tab()
  await userEvent.keyboard("{Shift>}{F10}{/Shift}")
  await page.getByRole("menuitem", { name: "Archive…" }).click()
  await expect.element(button("Archive bot")).toBeDisabled()
  state.resolve({
    kind: "ready",
    state: aBotState({ threads: [aThread({ status: "working" })] })
  })
  await expect.element(page.getByText("1 task stops where it is")).toBeVisible()

  await button("Archive bot").click()
  await expect.element(page.getByText(/are being updated/)).toBeVisible()
  // The refused attempt must not tell the owner that the bot is archived.
  expect(archived).toEqual([])
  await button("Archive bot").click()
  await expect.poll(() => archived).toEqual(["posty"])
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument()
  expect(asked).toEqual([{ botId: "posty" }, { botId: "posty" }])
  // A page that still shows the thread saves it once more as it goes.
  await saveThreadHistory(place, "What was said")
  // Polled, because the removal may come some time after the save has resolved.
  await expect.poll(() => readThreadHistory(place)).toBeUndefined()
})
