/*
 * Drives the inbox of local asks in a real browser, mostly by keyboard, against an example service
 * that records answers. The tests follow the focus closely, since keys go to whatever holds it: a
 * row opens its card, and an answer moves on to the next row. Flipping isAway makes the service
 * unreachable, while isMute loses only its reply.
 */
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../service/account/examples/answerService.ts"
import { aSession } from "../../service/account/examples/aSession.ts"
import { aCommandAsk, aQuestionAsk, ExampleAsks, ExampleInbox } from "./examples/ExampleInbox.tsx"

beforeEach(async () => {
  answerService({ "user.session": () => aSession() })
  await page.viewport(1200, 800)
})

const row = (name: string) => page.getByRole("button", { name: new RegExp(`^${name}`) })
/**
 * Needs the focus on a row already. It waits until the card has the focus, because keys pressed
 * earlier would still go to the row.
 */
const openCard = async (name: string) => {
  await userEvent.keyboard("{Enter}")
  const card = page.getByRole("region", { name })
  await expect.element(card).toHaveFocus()
}
/** A press counts once the question has stood there for a moment. */
const pressUntil = (keys: string, isDone: () => boolean) =>
  expect
    .poll(async () => {
      if (!isDone()) await userEvent.keyboard(keys)
      return isDone()
    })
    .toBe(true)
const button = (name: RegExp) => page.getByRole("button", { name })
/**
 * The check before each click matters most for toggles, where a second click would undo the first.
 */
const clickUntil = (name: RegExp, isDone: () => boolean) =>
  expect
    .poll(async () => {
      if (!isDone()) await button(name).click()
      return isDone()
    })
    .toBe(true)
const isAsked = (name: string) => page.getByRole("region", { name }).query() !== null

it("is answered by keys alone: the next row has the focus each time", async () => {
  const asks = new ExampleAsks([
    aCommandAsk("one", "rm -r one", 1),
    aCommandAsk("two", "rm -r two", 2),
    aCommandAsk("three", "rm -r three", 3)
  ])
  await mount(<ExampleInbox service={asks.service} />)
  await expect.element(row("Run rm -r one")).toHaveFocus()
  await userEvent.keyboard("{ArrowDown}")
  await expect.element(row("Run rm -r two")).toHaveFocus()

  // The middle row is answered first, so the focus has a row on both sides to go to. It goes down
  // to three, and from there, with nothing below, back up to one.
  await openCard("Run this command?")
  await pressUntil("{Enter}", () => asks.answers.length === 1)
  await expect.element(row("Run rm -r three")).toHaveFocus()
  await openCard("Run this command?")
  await pressUntil("{Escape}", () => asks.answers.length === 2)
  await expect.element(row("Run rm -r one")).toHaveFocus()
  // In order of answering: Enter approved two, Escape denied three. Escape here is an answer, not
  // just a way out of the card.
  expect(asks.answers).toEqual([{ optionId: "approve" }, { optionId: "deny" }])

  await openCard("Run this command?")
  await pressUntil("{Enter}", () => asks.answers.length === 3)
  await expect.element(page.getByText("Nothing waits for you").last()).toBeVisible()
  const today = page.getByRole("region", { name: "Today" })
  // The denied command stays listed under Today with the answer it got.
  await expect.element(today.getByText(/· Deny$/)).toBeVisible()
})

it("keeps an answer that did not get through, and takes it again", async () => {
  const asks = new ExampleAsks([aQuestionAsk("shop")])
  await mount(<ExampleInbox service={asks.service} />)
  // One click on a choice leads straight to the next question here. The second question only marks
  // its choice and needs Next.
  await clickUntil(/^SQLite.*Recommended/, () => isAsked("What will be stored?"))
  await clickUntil(/Documents/, () => button(/Documents/).query()?.ariaPressed === "true")
  await clickUntil(/^Next$/, () => isAsked("What must never happen to it?"))
  // Typed without clicking anywhere, so the text field of the last question must have taken the
  // focus by itself.
  await userEvent.keyboard("Lose it")
  // From here on only the sending can fail; the questions were loaded and answered before.
  asks.isAway = true
  await clickUntil(
    /^Send answers/,
    () => page.getByText(/did not get through/).elements().length > 0
  )
  await expect.element(page.getByRole("region", { name: "Waiting for you" })).toBeVisible()
  await expect.element(page.getByRole("textbox", { name: "Message" })).toHaveTextContent("Lose it")

  asks.isAway = false
  // Nothing is filled in again between the two attempts, so the list below shows that all three
  // answers were kept. The typed one has no selected entry.
  await clickUntil(/^Send answers/, () => asks.answers.length === 1)
  await expect
    .poll(() => asks.answers)
    .toEqual([
      {
        canceled: false,
        answers: [
          { question: "Which one do you lean towards?", answer: "SQLite", selected: ["SQLite"] },
          { question: "What will be stored?", answer: "Documents", selected: ["Documents"] },
          { question: "What must never happen to it?", answer: "Lose it" }
        ]
      }
    ])
})

it("asks no second time when only the word of the answer was lost", async () => {
  const asks = new ExampleAsks([aCommandAsk("one", "rm -r one")])
  // The answer is recorded although its reply never comes, so the page has to settle the ask
  // without sending it again.
  asks.isMute = true
  await mount(<ExampleInbox service={asks.service} />)
  await expect.element(row("Run rm -r one")).toHaveFocus()
  await openCard("Run this command?")
  await pressUntil("{Enter}", () => asks.answers.length === 1)
  const today = page.getByRole("region", { name: "Today" })
  await expect.element(today.getByText(/· Allow once$/)).toBeVisible()
  expect(page.getByText(/did not get through/).elements()).toEqual([])
})

it("says that it could not be read, not that nothing waits, and reads again", async () => {
  const asks = new ExampleAsks([aCommandAsk("one", "rm -r one")])
  // Set before mounting, so the first read fails and there is no older list to fall back on.
  asks.isAway = true
  await mount(<ExampleInbox service={asks.service} />)
  const retry = page.getByRole("button", { name: "Try again" })
  await expect.element(retry).toBeVisible()
  // Looked for only once the retry button is visible, when the failed read has reached the page.
  expect(page.getByText("Nothing waits for you").elements()).toEqual([])
  asks.isAway = false
  await retry.click()
  await expect.element(row("Run rm -r one")).toBeVisible()
})

it("has one column in a narrow window: the card takes the place of the list", async () => {
  // Replaces the wide window of beforeEach, in which list and card stand side by side.
  await page.viewport(600, 600)
  const asks = new ExampleAsks([aCommandAsk("one", "rm -r one")])
  await mount(<ExampleInbox service={asks.service} />)
  // Only describes where to look; the card is searched for when it is expected, after the click.
  const card = page.getByRole("region", { name: "Run this command?" })
  await expect.element(row("Run rm -r one")).toBeVisible()
  await row("Run rm -r one").click()
  await expect.element(card).toHaveFocus()
  await page.getByRole("button", { name: "Back to the inbox" }).click()
  // Going back must return the focus to the row that was left, or keyboard users would lose their
  // place.
  await expect.element(row("Run rm -r one")).toHaveFocus()
})

it("keeps a card within its column, whatever its session is called", async () => {
  // Nine times 26 characters make a name of 234, far too long for one line of the column.
  const asks = new ExampleAsks([aCommandAsk("the berths of the harbour ".repeat(9), "rm -r one")])
  await mount(<ExampleInbox service={asks.service} />)
  const card = page.getByRole("region", { name: "Run this command?" })
  await expect.element(card).toBeVisible()
  const { right } = card.element().getBoundingClientRect()
  // The card's right edge may touch the edge of the window, here 1200 pixels wide, but not pass
  // it.
  expect(right).toBeLessThanOrEqual(innerWidth)
})
