/*
 * Checks the answer list inside a real composer in the browser, with keys and clicks, and then the
 * pure functions that keep the progress through several questions. The mounted tests share one
 * question with three choices, whose mock records the label of what was taken.
 */
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { ChatInput } from "../form/ChatInput.tsx"
import { emptyProgress, recordAnswer, toggleSelection } from "./answerProgress.ts"

const option = (name: string) => page.getByRole("button", { name })

/**
 * Each choice passes on only its label and leaves out the draft, so calls compare as plain lists
 * such as `[["Ripening"]]`.
 */
async function mountQuestion(canSelect = true) {
  const onSelect = vi.fn()
  const choice = (label: string) => ({ id: label, label, onSelect: () => onSelect(label) })
  await mount(
    <ChatInput
      hasAutoFocus
      onSubmit={() => true}
      suggestions={{
        label: "Which room?",
        choices: ["Cold", "Ripening", "Hall"].map(choice),
        canSelect,
        armingKey: "room"
      }}
    />
  )
  return onSelect
}

it("is walked with the arrows, from the field and back", async () => {
  await mountQuestion()
  const field = page.getByRole("textbox")
  await userEvent.keyboard("{ArrowUp}")
  await expect.element(option("Hall")).toHaveFocus()
  // Hall has index 2; no button stands at index 3, so the focus goes back to the field.
  await userEvent.keyboard("{ArrowDown}")
  await expect.element(field).toHaveFocus()
  await userEvent.keyboard("{ArrowDown}")
  await expect.element(option("Cold")).toHaveFocus()
  // The first ArrowUp leaves Cold for the field. With text in it, the field keeps the focus at the
  // second.
  await userEvent.keyboard("{ArrowUp}text{ArrowUp}")
  await expect.element(field).toHaveFocus()
})

it("takes an option by its number; the one after the last leads back", async () => {
  const onSelect = await mountQuestion()
  // With three choices, 5 is past the end and 0 counts as 10, so both do nothing; 2 takes
  // Ripening.
  await userEvent.keyboard("{ArrowUp}5{0}2")
  expect(onSelect.mock.calls).toEqual([["Ripening"]])
  await userEvent.keyboard("4")
  await expect.element(page.getByRole("textbox")).toHaveFocus()
  // The list cancels the key's default action; otherwise the 4 could be typed into the field that
  // has just got the focus.
  await expect.element(page.getByRole("textbox")).toHaveTextContent("")
})

it("takes nothing before it may", async () => {
  const onSelect = await mountQuestion(false)
  // The arrow still moves the focus to Hall, but 1, Enter and space are swallowed while
  // `canSelect` is false.
  await userEvent.keyboard("{ArrowUp}1{Enter} ")
  await option("Cold").click()
  expect(onSelect).not.toHaveBeenCalled()
})

it("moves to the next open question and keeps an answer up to date with what is picked", () => {
  const first = recordAnswer(emptyProgress(3), 1, "Cold", ["Cold"])
  expect(first).toMatchObject({ currentIndex: 2, answers: [null, "Cold", null] })
  // Question 1 has an answer, so it is joined anew from both picks; question 0 has none, so only
  // its selection changes.
  const picked = toggleSelection(toggleSelection(first, 1, "Hall"), 0, "Two")
  expect(picked).toMatchObject({
    currentIndex: 2,
    answers: [null, "Cold, Hall", null],
    selections: [["Two"], ["Cold", "Hall"], []]
  })
  // No open question comes after 2, so the search starts over and finds 0.
  expect(recordAnswer(picked, 2, "Yes").currentIndex).toBe(0)
})
