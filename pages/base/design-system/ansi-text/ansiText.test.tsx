/*
 * Checks in a real browser that styled runs get their classes, that pages far from sight stay
 * plain until they are scrolled to, and that growing text leaves drawn elements in place.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoAnsiText } from "./SivoAnsiText.tsx"

it("draws runs with their classes, and what is drawn stays while the text grows", async () => {
  // 9,000 lines of 5 characters fill nine pages and begin a tenth, far beyond the two that are
  // coloured at once.
  const start = `plain \u001B[31mred\u001B[0m\n${"line\n".repeat(9000)}`
  function Output() {
    const [text, setText] = useState(start)
    return (
      <button onClick={() => setText(`${text}\u001B[1mend\u001B[0m`)}>
        <SivoAnsiText text={text} className="own" />
      </button>
    )
  }
  await mount(<Output />)
  const block = document.querySelector(".quorvel-command-execution-ansi.own")!
  const red = block.querySelector(".ansi-red-fg")!
  expect(red.textContent).toBe("red")
  // A run without style gets no element of its own.
  expect(red.previousSibling).toBeInstanceOf(Text)
  ;(page.getByRole("button").element() as HTMLElement).click()
  // The end is far away: it gets its colours when somebody comes near.
  await expect.poll(() => block.textContent.endsWith("end")).toBe(true)
  expect(block.querySelector(".ansi-bold")).toBeNull()
  block.scrollIntoView({ block: "end" })
  await expect.poll(() => block.querySelector(".ansi-bold")?.textContent).toBe("end")
  // The same element as before: the first page was not drawn anew.
  expect(block.querySelector(".ansi-red-fg")).toBe(red)
  expect(block.textContent).toBe(`plain red\n${"line\n".repeat(9000)}end`)
})
