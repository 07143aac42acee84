/*
 * Drives inbox cards in a browser, largely by keyboard, and checks what they hand to their
 * callbacks. Each test mounts its card through `open`, which collects answers, dismissals, snoozes
 * and plugin decisions in one list, in the order they come. Keys that settle a card are repeated
 * by `pressUntilDone` until that list, or another one it is given, has an entry. Where the outcome
 * matters the whole list is compared, so a second callback fails a test as much as a wrong one.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import type { BotAnswers } from "../../procedures/examples/ExampleBots.tsx"
import { ExampleCard, ExamplePage } from "../examples/ExampleCards.tsx"
import {
  aHire,
  aLocalSession,
  aMail,
  aNotice,
  aPlugin,
  aProject,
  aQuestion,
  threeQuestions
} from "../examples/items.ts"
import type { AskAnswer } from "./AskCardProps.ts"

/** An inbox with one card. What was done on it stands in `done`. */
async function open(item: InboxItem, isTaken = true, bots: BotAnswers = {}) {
  const done: (AskAnswer | string)[] = []
  // Holds the state setter of the mounted `Inbox`, which fills it in while rendering. Before that
  // a call does nothing.
  const change: { to: (item: InboxItem | null) => void } = { to: () => {} }
  function Inbox() {
    const [shown, setShown] = useState<InboxItem | null>(item)
    change.to = setShown
    return (
      shown && (
        <ExampleCard
          item={shown}
          onAnswer={async (answer) => {
            done.push(answer)
            return isTaken
          }}
          onDismiss={() => done.push("dismiss")}
          onSnooze={() => done.push("snooze")}
          onDecidePlugin={(decision) => done.push(decision)}
        />
      )
    )
  }
  await mount(
    <ExamplePage bots={bots}>
      <Inbox />
    </ExamplePage>
  )
  // The card needs the focus before a test types, or its keys would go to the page instead.
  // Waiting until it is visible makes sure that there is an element to focus.
  const card = page.getByRole("region").first()
  await expect.element(card).toBeVisible()
  ;(card.element() as HTMLElement).focus()
  // `show` looks up `change.to` at each call, so it reaches the setter that was put there after
  // this object's functions were written. Null empties the inbox.
  return { done, show: (next: InboxItem | null) => change.to(next) }
}

/** A press that comes too soon after the card is lost on purpose. */
async function pressUntilDone(keys: string, done: readonly unknown[]): Promise<void> {
  await expect
    .poll(
      async () => {
        // Looks before it presses, so an answer that came in between two polls isn't followed by
        // another press. Two entries would never satisfy the check for 1.
        if (done.length === 0) await userEvent.keyboard(keys)
        return done.length
      },
      { interval: 200 }
    )
    .toBe(1)
}

it("takes three answers by keys alone, and keeps what is half answered", async () => {
  const item = threeQuestions()
  const { done, show } = await open(item)
  // The number takes an answer and leads on to the next question.
  await userEvent.keyboard("{ArrowDown}2")
  // Option 2 of the first question is Saturday. The keys below then go to the second question
  // without any click, which shows that the number led on.
  await expect.element(page.getByRole("radio", { name: "Saturday" })).toBeChecked()
  await userEvent.keyboard("{ArrowDown}{Enter}Bring ice")
  show(null)
  show(item)
  await expect.element(page.getByRole("radio", { name: "20" })).toBeChecked()
  const words = page.getByRole("textbox", { name: "What else should they know?" })
  await expect.element(words).toHaveValue("Bring ice")
  ;(words.element() as HTMLElement).focus()
  // Enter in the last text field only moves the focus to the send button. It takes a further Enter
  // there to send.
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByRole("button", { name: "Send answers" })).toHaveFocus()
  await pressUntilDone("{Enter}", done)
  // One answer for all three questions, in their order. A picked option fills `choice` and typed
  // words fill `text`, and the other one stays null. The outer pair is null because no single
  // choice was made.
  expect(done).toEqual([
    {
      choice: null,
      text: null,
      answers: [
        { choice: "Saturday", text: null },
        { choice: "20", text: null },
        { choice: null, text: "Bring ice" }
      ]
    }
  ])
})

it("leads back to the answer that was chosen", async () => {
  await open(threeQuestions())
  await userEvent.keyboard("{ArrowDown}2")
  const saturday = page.getByRole("radio", { name: "Saturday" })
  await expect.element(saturday).toBeChecked()
  // The focus has moved on after the choice, so the check at the end can't pass merely because it
  // never left.
  await expect.element(saturday).not.toHaveFocus()
  ;(page.getByRole("region").first().element() as HTMLElement).focus()
  await userEvent.keyboard("{ArrowDown}")
  // Arrow down from the card goes to the option already chosen, here the second one, and not to
  // the first.
  await expect.element(saturday).toHaveFocus()
})

it("shows what was typed once somebody else has answered", async () => {
  const item = aQuestion()
  const { show } = await open(item)
  await page.getByTestId("oska-inbox-write-answer").click()
  await userEvent.keyboard("Only on Mondays")
  // Same item, now closed: the card has to keep the typed words on show though they were never
  // sent.
  show({ ...item, status: "closed", closedReason: "Idris has answered it." })
  await expect.element(page.getByText("No longer needed: Idris has answered it")).toBeVisible()
  await expect.element(page.getByText("Only on Mondays")).toBeVisible()
})

it.each([
  {
    what: "allows once, whatever is suggested",
    keys: "{Enter}",
    answer: { choice: "allow", text: null }
  },
  { what: "denies", keys: "{Escape}", answer: { choice: "deny", text: null } }
])("$what by a key", async ({ keys, answer }) => {
  const { done } = await open(aMail())
  await pressUntilDone(keys, done)
  expect(done).toEqual([answer])
})

it("denies with a reason", async () => {
  const { done } = await open(aMail())
  await page.getByRole("textbox", { name: "Why not?" }).fill("Not before May")
  await pressUntilDone("{Enter}", done)
  expect(done).toEqual([{ choice: "deny", text: "Not before May" }])
})

it("begins no session on a computer without saying where, and never always", async () => {
  await open(aLocalSession())
  await expect.element(page.getByText("/home/nora/creamery-shop", { exact: true })).toBeVisible()
  // The text ends in U+202E, which reverses the direction of what follows and can't be seen
  // itself. The card has to spell it out as a code.
  await expect.element(page.getByText(/what is there\.‹U\+202E›$/)).toBeVisible()
  expect(page.getByRole("button", { name: /Always/ }).elements()).toEqual([])
  const { done } = await open(aLocalSession({ folder: null }))
  expect(page.getByRole("button", { name: /Allow/ }).elements()).toHaveLength(1)
  await userEvent.keyboard("{Enter}")
  expect(done).toEqual([])
})

it.each([
  { item: aPlugin(), keys: "{Enter}", what: "save" },
  { item: aPlugin(), keys: "{Escape}", what: "discard" },
  { item: aNotice(), keys: "{Enter}", what: "dismiss" }
])("has keys for $item.kind: $what", async ({ item, keys, what }) => {
  const { done } = await open(item)
  await pressUntilDone(keys, done)
  expect(done).toEqual([what])
})

it("sends the rights of a new bot only where they were changed", async () => {
  await page.viewport(900, 900)
  // The first card is approved untouched, so its answer has no `access` key at all, not even an
  // empty one.
  const first = await open(aHire())
  await pressUntilDone("{Enter}", first.done)
  expect(first.done).toEqual([{ choice: "approve", text: null }])
  first.show(null)
  const { done } = await open(aHire())
  // The level is chosen by a radio, which `LevelControl` shows only where the card is at least 480
  // pixels wide. That is why the viewport was widened above.
  await page.getByRole("radio", { name: "Works by itself" }).first().click()
  await expect
    .poll(async () => {
      if (done.length === 0) await page.getByRole("button", { name: /^Take on/ }).click()
      return done
    })
    .toEqual([{ choice: "approve", text: null, access: { gmail: { level: "own", allowed: [] } } }])
})

it("makes the project that a bot proposes, and answers with it", async () => {
  // Collects every attempt to make the project, the failed one included.
  const made: unknown[] = []
  const item = aProject()
  const { done } = await open(item, true, {
    "projects.create": (project: unknown) => {
      made.push(project)
      // The first answer gets lost.
      if (made.length === 1) throw new Error("Cut")
      return { projectId: "market", notAdded: [] }
    }
  })
  // Waits on `made` and not on `done`, as the first attempt fails and must not lead to an answer.
  await pressUntilDone("{Enter}", made)
  await expect.element(page.getByText(/could not be made/)).toBeVisible()
  expect(done).toEqual([])
  await pressUntilDone("{Enter}", done)
  expect(done).toEqual([{ choice: "made", text: null }])
  const { projectId, name, goal, memberIds } = item.project
  // Both attempts collapse into one string only if they sent the same values, `projectId`
  // included. A retry with a fresh id would leave two strings in the set.
  expect(new Set(made.map((one) => JSON.stringify(one)))).toEqual(
    new Set([JSON.stringify({ projectId, name, goal, memberIds })])
  )
})

it("takes letters as an answer in one's own words", async () => {
  const { done } = await open(aQuestion())
  await userEvent.keyboard("Mondays only")
  // The whole text has to arrive, its first letter too, though the card and not the text field had
  // the focus when typing began.
  await expect
    .element(page.getByRole("textbox", { name: "In your own words" }))
    .toHaveValue("Mondays only")
  await pressUntilDone("{Enter}", done)
  expect(done).toEqual([{ choice: null, text: "Mondays only" }])
})
