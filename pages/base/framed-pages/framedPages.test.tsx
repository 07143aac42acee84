/*
 * Checks in a real browser how `listenToFrame` guards the focus. The guest is a blob of the page's
 * own origin, so a test can reach into its document and focus its input as the guest itself would.
 * The tests send "guestpress" and "guestfocus" to the frame by hand.
 */
import { expect, it, onTestFinished, vi } from "vitest"
import { mount } from "../design-system/gallery/mount.tsx"
import { GuestFrame } from "./GuestFrame.tsx"
import { listenToFrame, type FrameListener } from "./listenToFrame.ts"

async function openGuest(listener: Partial<FrameListener> = {}) {
  await mount(
    <>
      <textarea />
      <GuestFrame title="A guest" />
    </>
  )
  const field = document.querySelector("textarea")!
  const frame = document.querySelector("iframe")!
  const url = URL.createObjectURL(new Blob(["<input>"], { type: "text/html" }))
  const loaded = new Promise((done) => frame.addEventListener("load", done, { once: true }))
  const { origin } = location
  onTestFinished(listenToFrame({ frame, origin, onMessage() {}, onFlood() {}, ...listener }))
  frame.src = url
  await loaded
  URL.revokeObjectURL(url)
  field.focus()
  return { field, frame, grab: () => frame.contentDocument!.querySelector("input")!.focus() }
}

it("gives back the focus that a page in a frame takes, until somebody presses there", async () => {
  const { field, frame, grab } = await openGuest()
  grab()
  // No "guestfocus" was sent, so the focus comes back only with the timer that the window's blur
  // starts.
  await expect.poll(() => document.activeElement).toBe(field)
  frame.dispatchEvent(new Event("guestpress"))
  grab()
  frame.dispatchEvent(new Event("guestfocus"))
  expect(document.activeElement).toBe(frame)
  // Focus back in the page ends the earlier choice of the frame, so the next grab is undone.
  field.focus()
  grab()
  frame.dispatchEvent(new Event("guestfocus"))
  expect(document.activeElement).toBe(field)
})

it("ends a page that fights for the focus", async () => {
  const onFlood = vi.fn<() => void>()
  const { frame, grab } = await openGuest({ onFlood })
  // Each round counts as one grab at once. The sixth within a second exceeds the limit of 5.
  for (let count = 0; count < 10; count += 1) {
    grab()
    frame.dispatchEvent(new Event("guestfocus"))
  }
  expect(onFlood).toHaveBeenCalled()
})
