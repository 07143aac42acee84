/*
 * Mounts a button whose click raises the number from 0 to 1000 and records the texts that it shows
 * on the way, so that a fraction or a lost prefix in between fails the test.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { AnimatedNumber } from "./AnimatedNumber.tsx"

function Counter() {
  const [value, setValue] = useState(0)
  return (
    <button onClick={() => setValue(1000)}>
      <AnimatedNumber value={value} prefix="+" />
    </button>
  )
}

it("runs to a new value in whole numbers", async () => {
  await mount(<Counter />)
  const counter = page.getByRole("button")
  const shown: string[] = []
  const watcher = new MutationObserver(() => shown.push(counter.element().textContent))
  // characterData reports edits made to a text node in place, and subtree reaches the one inside
  // the span.
  watcher.observe(counter.element(), { subtree: true, characterData: true })
  await counter.click()
  await expect.element(counter).toHaveTextContent("+1000")
  watcher.disconnect()
  expect(shown.filter((text) => !/^\+\d+$/.test(text))).toEqual([])
})
