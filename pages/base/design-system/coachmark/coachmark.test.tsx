/*
 * Checks when a coachmark shows: not while something holds it back, and not while its anchor has
 * no box. Mounting gives back a function that unmounts, which the tests use to end a pause.
 */
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { resetSivoCoachmarkHolds, useSivoPauseCoachmarks } from "./coachmarkHolds.ts"
import { SivoCoachmark } from "./SivoCoachmark.tsx"

/**
 * Draws nothing and pauses coachmarks for as long as it is mounted.
 */
function Tour() {
  useSivoPauseCoachmarks(true)
  return null
}

it("waits until nothing pauses it any more", async () => {
  await mount(
    <>
      <p className="record">Record</p>
      <SivoCoachmark anchorSelector=".record" title="Record a meeting" onDismiss={() => {}} />
    </>
  )
  const hint = page.getByRole("dialog", { name: "Record a meeting" })
  await expect.element(hint).toBeVisible()
  const [endFirst, endSecond] = [await mount(<Tour />), await mount(<Tour />)]
  // Two holds were taken and one is given back, so one remains and the hint must stay hidden.
  endFirst()
  await expect.element(hint).not.toBeInTheDocument()
  endSecond()
  await expect.element(hint).toBeVisible()

  const endThird = await mount(<Tour />)
  await expect.element(hint).not.toBeInTheDocument()
  resetSivoCoachmarkHolds()
  await expect.element(hint).toBeVisible()
  // The reset has removed this hold already, so unmounting finds nothing left to delete.
  endThird()
})

it("comes and goes with its anchor, and says so once each time", async () => {
  const calls = vi.fn()
  await mount(
    <>
      <p className="record" hidden>
        Record
      </p>
      <SivoCoachmark
        anchorSelector=".record"
        title="Record a meeting"
        shown={() => calls("shown")}
        unavailable={() => calls("unavailable")}
        onDismiss={() => {}}
      />
    </>
  )
  const anchor = document.querySelector<HTMLElement>(".record")!
  const hint = page.getByRole("dialog", { name: "Record a meeting" })
  await expect.element(hint).not.toBeInTheDocument()
  // Measures again while the anchor is still hidden. This must not report "unavailable" a second
  // time.
  window.dispatchEvent(new Event("resize"))
  anchor.hidden = false
  window.dispatchEvent(new Event("resize"))
  await expect.element(hint).toBeVisible()
  expect(calls.mock.calls.flat()).toEqual(["unavailable", "shown"])
})
