/*
 * Checks in a browser that a changed text is written on from the part it shares with the old one,
 * without cutting an emoji.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoTypewriterText } from "./SivoTypewriterText.tsx"

/**
 * Both emojis begin with the same UTF-16 unit, so six units agree, yet only the five of "Milk "
 * are whole characters.
 */
function Thought() {
  const [text, setText] = useState("Milk 🧀")
  return (
    <button onClick={() => setText("Milk 🧂 and more")}>
      <SivoTypewriterText text={text} data-testid="thought" />
    </button>
  )
}

it("writes on from what a new text has in common with the old one", async () => {
  await mount(<Thought />)
  const thought = page.getByTestId("thought")
  // The rest stands in an element of its own.
  const readWritten = () => {
    const { firstChild } = thought.element()
    return firstChild instanceof Text ? firstChild.data : ""
  }
  // The old text must be complete first, since no more is kept than was already written.
  await expect.poll(readWritten).toBe("Milk 🧀")
  const written: string[] = []
  // Watches from before the click, so that the first entry is the very start of the new writing.
  const watcher = new MutationObserver(() => written.push(readWritten()))
  watcher.observe(thought.element(), { subtree: true, childList: true, characterData: true })
  await page.getByRole("button").click()
  // What is still to come is there for whoever does not look.
  await expect.element(thought).toHaveTextContent("Milk 🧂 and more")
  await expect.poll(readWritten).toBe("Milk 🧂 and more")
  watcher.disconnect()
  expect(written[0]).toBe("Milk ")
})
