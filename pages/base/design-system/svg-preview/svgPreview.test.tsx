/*
 * Tests the preview and `useZoom` together in a browser, by the wheel, the buttons around it and
 * hand-made pointer events. What counts is the measured place and width of the drawn picture. Most
 * checks poll, since a new transform shows only after React has drawn again.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoZoomableSvgPreview } from "./SivoZoomableSvgPreview.tsx"

/**
 * Square, so that width and height shrink alike and one measured width tells the scale.
 */
const drawing = (size: number) => `<svg viewBox="0 0 ${size} ${size}"><circle r="9"/></svg>`

function Preview() {
  const [{ width, scope, size }, set] = useState({ width: 400, scope: "a", size: 800 })
  // Merges into the last state, so each button changes one thing and leaves the others.
  const change = (next: object) => () => set((last) => ({ ...last, ...next }))
  return (
    <>
      <div style={{ width, height: 320 }}>
        <SivoZoomableSvgPreview
          svg={drawing(size)}
          label="Plan"
          transformScope={scope}
          zoomHintLabel="Hold Ctrl to zoom"
        />
      </div>
      <button onClick={change({ width: 200 })}>Narrow</button>
      <button onClick={change({ scope: "b" })}>Other view</button>
      <button onClick={change({ scope: "a" })}>First view</button>
      <button onClick={change({ size: 600 })}>Other size</button>
    </>
  )
}

/**
 * A locator searches only when it is used, so it can be made before anything is mounted.
 */
const plan = page.getByRole("img", { name: "Plan" })
const press = (name: string) => userEvent.click(page.getByRole("button", { name }))
/**
 * The first child of the box is the element that carries the transform.
 */
const readWidth = () => Math.round(plan.element().firstElementChild!.getBoundingClientRect().width)

/**
 * Returns what `dispatchEvent` does: false if a listener prevented the default, true if the page
 * may scroll.
 */
function turnWheel(options: WheelEventInit): boolean {
  const { left, top } = plan.element().getBoundingClientRect()
  const event = new WheelEvent("wheel", {
    bubbles: true,
    cancelable: true,
    clientX: left + 50,
    clientY: top + 60,
    ...options
  })
  return plan.element().dispatchEvent(event)
}

it("fits a drawing until somebody moves it, and finds each view as it was left", async () => {
  await mount(<Preview />)
  // The box is 400 by 320 and keeps 24 free on each side. The height leaves less room, 272, so the
  // square becomes 272 wide.
  await expect.poll(readWidth).toBe(320 - 48)
  await press("Narrow")
  // Now the width is the narrower side: 200 less 48 is 152. Nobody has moved the picture, so the
  // resize fits it again.
  await expect.poll(readWidth).toBe(200 - 48)

  expect(turnWheel({ deltaY: 100 })).toBe(true)
  await expect.element(page.getByText("Hold Ctrl to zoom")).toBeVisible()
  expect(readWidth()).toBe(152)
  // With Ctrl the hook takes the event for itself. The scale grows by exp(0.3), about 1.35.
  expect(turnWheel({ deltaY: -100, ctrlKey: true })).toBe(false)
  await expect.poll(readWidth).toBeGreaterThan(152)
  const zoomed = readWidth()

  await press("Other view")
  await expect.poll(readWidth).toBe(152)
  await press("First view")
  await expect.poll(readWidth).toBe(zoomed)
  // A new size of the drawing forgets the remembered views, so even the zoomed one is fitted
  // again.
  await press("Other size")
  await expect.poll(readWidth).toBe(152)
})

it("follows one pointer, zooms between two, and goes on with the one that stays", async () => {
  await mount(<Preview />)
  await expect.poll(readWidth).toBe(320 - 48)
  const target = plan.element()
  // The browser knows no active pointer for hand-made events, and the real method would throw.
  target.setPointerCapture = () => {}
  const readLeft = () => Math.round(target.firstElementChild!.getBoundingClientRect().left)
  const send = (type: string, pointerId: number, clientX: number) =>
    target.dispatchEvent(
      new PointerEvent(type, { pointerId, clientX, clientY: 100, bubbles: true })
    )
  const left = readLeft()
  send("pointerdown", 1, 100)
  send("pointermove", 1, 130)
  await expect.poll(readLeft).toBe(left + 30)
  // The first pointer is at 130, so the two start 100 apart.
  send("pointerdown", 2, 230)
  // Now they are 200 apart, which doubles the width of 272.
  send("pointermove", 2, 330)
  await expect.poll(readWidth).toBe(2 * 272)
  // The hook ends a press on this event, not on `pointerup`.
  send("lostpointercapture", 1, 130)
  const before = readLeft()
  // The remaining pointer goes from 330 to 340: the picture moves by 10, without a jump and
  // without a change of scale.
  send("pointermove", 2, 340)
  await expect.poll(readLeft).toBe(before + 10)
  expect(readWidth()).toBe(2 * 272)
})
