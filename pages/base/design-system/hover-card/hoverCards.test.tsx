/*
 * Checks in a real browser that a card opens only once the pointer moves over a trigger, not when
 * a trigger appears below it.
 */
import { useState } from "react"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoHoverCardGroup, SivoHoverCardTrigger } from "./SivoHoverCardGroup.tsx"

/** Whoever presses a day sees the next one in its place. */
function Day() {
  const [day, setDay] = useState("Monday")
  // The key changes with the day, so a press mounts a new trigger under a pointer that has not
  // moved.
  return (
    <SivoHoverCardGroup>
      <div key={day}>
        <SivoHoverCardTrigger card={`More about ${day}`}>
          <button type="button" onClick={() => setDay("Tuesday")}>
            {day}
          </button>
        </SivoHoverCardTrigger>
      </div>
    </SivoHoverCardGroup>
  )
}

it("shows a card for what is pointed at, and none for what comes below a resting pointer", async () => {
  await mount(<Day />)
  const tuesday = page.getByRole("button", { name: "Tuesday" })
  const card = page.getByText("More about Tuesday")
  // Only these two are faked, so `requestAnimationFrame` below still runs.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] })
  try {
    await userEvent.click(page.getByRole("button", { name: "Monday" }))
    await expect.poll(() => tuesday.element().matches(":hover")).toBe(true)
    vi.advanceTimersByTime(2000)
    await new Promise(requestAnimationFrame)
    await expect.element(card).not.toBeInTheDocument()
    // Near the corner, away from the middle where the click landed, so that the pointer really
    // moves.
    await userEvent.hover(tuesday, { position: { x: 2, y: 2 } })
    vi.advanceTimersByTime(2000)
    await expect.element(card).toBeVisible()
  } finally {
    vi.useRealTimers()
  }
})
