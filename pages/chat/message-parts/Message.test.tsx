/*
 * Tests the message view in a browser: what a growing answer adds to its log region, and how a
 * long run of tool calls folds into one summary. mountGrowingAnswer stands in for a stream by
 * handing out a function that replaces the text of the mounted answer.
 */
import { useState } from "react"
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../design-system/gallery/mount.tsx"
import { anAnswer, aText, aToolCall, MessageView } from "./examples/aMessageView.tsx"

/** A message that the test writes on. */
async function mountGrowingAnswer() {
  let write: (text: string, isDone?: boolean) => void = () => {}
  function Growing() {
    const [{ text, isDone }, setAnswer] = useState({ text: "", isDone: false })
    // Lets the test set the state from outside the component. The function returned below looks
    // write up at each call, so it does not keep the empty one from the start.
    write = (text, isDone = false) => setAnswer({ text, isDone })
    return (
      <MessageView isGenerating={!isDone} message={anAnswer([aText(text)], { id: "growing" })} />
    )
  }
  await mount(<Growing />)
  return (text: string, isDone?: boolean) => write(text, isDone)
}

it("reads each finished sentence of an answer out once", async () => {
  // Only these four functions are faked, so that the test decides when time passes between two
  // writes.
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval", "setTimeout", "clearTimeout"] })
  const heard: string[] = []
  const write = await mountGrowingAnswer()
  const region = page.getByRole("log").element()
  // Records each addition as it happens, since the region is empty again at the end and its last
  // text would prove nothing.
  const observer = new MutationObserver((changes) => {
    for (const { addedNodes } of changes) {
      heard.push(...Array.from(addedNodes, ({ textContent }) => textContent ?? ""))
    }
  })
  observer.observe(region, { childList: true, subtree: true })

  const answer = "# Cheese\n\nIt **keeps** for 3.5 days. After that it runs away.\n\n```\nrm -rf\n```\n\nEnd"
  // Each write is ten characters longer than the one before. The first, at 20, ends in "**keeps",
  // before the closing marks.
  for (let length = 20; length <= answer.length; length += 10) {
    write(answer.slice(0, length))
    await vi.advanceTimersByTimeAsync(1000)
  }
  write(answer, true)
  await vi.advanceTimersByTimeAsync(5000)
  vi.useRealTimers()
  // The point in "3.5" must not end a sentence, the code block is left out, and nothing comes
  // twice.
  expect(heard).toEqual(["Cheese", "It keeps for 3.5 days.", "After that it runs away.", "End"])
  expect(region.textContent).toBe("")
})

it("opens a long list of steps from the line that sums it up", async () => {
  const steps = Array.from({ length: 7 }, (_, index) => aToolCall({ id: String(index) }))
  await mount(<MessageView message={anAnswer(steps)} />)
  const summary = page.getByRole("button", { name: "Worked for 1s" })
  await expect.element(summary).toHaveTextContent(/Searched the web 7 times/)
  await summary.click()
  // nth counts from 0, so 6 is the last of the seven steps.
  await expect.element(page.getByRole("listitem").nth(6)).toHaveTextContent(/Searched the web/)
})
