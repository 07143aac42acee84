/*
 * Runs the overlay in a real browser to check a tooltip that has to appear although the pointer
 * does not move. A small host switches the pill between opening and recording, and the test rests
 * the pointer where a button will come back.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { DictationSnapshot } from "#shared/desktop/dictation/index.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { DictationOverlay } from "./DictationOverlay.tsx"

/**
 * Null as the start means that the microphone is still being opened; a time means that it records.
 */
const recording = (startedAtMs: number | null): DictationSnapshot => ({
  surface: { _tag: "Recording", sessionId: "one", startedAtMs },
  isVisible: true,
  pressedSessionId: null,
  alwaysShowButton: false,
  shortcut: "",
  microphoneId: null,
  audioInputs: [],
  isSettingsPickerShown: false,
  canUseBuiltInMicrophone: true,
  recent: []
})

function Overlay() {
  // Read once and kept, so that going back to recording shows the same start.
  const [startedAtMs] = useState(Date.now)
  const [isOpen, setOpen] = useState(true)
  return (
    <>
      <button type="button" onClick={() => setOpen(!isOpen)}>
        Change
      </button>
      <DictationOverlay
        snapshot={recording(isOpen ? startedAtMs : null)}
        stream={null}
        send={() => {}}
      />
    </>
  )
}

it("says what a press would do when a button comes to lie below a pointer that rests", async () => {
  await mount(<Overlay />)
  const pill = page.getByRole("group", { name: "Dictation" })
  // Measured while the button is there, since the next change removes it.
  const { x, y, width, height } = page
    .getByRole("button", { name: "Discard" })
    .element()
    .getBoundingClientRect()
  change()
  await expect.element(pill).toHaveTextContent("Opening the microphone")
  // The pill is measured again, as its other content may give it another width. Hover counts from
  // its corner: a button at 500 and 20 wide, in a pill at 420, gives 90.
  const { left, top } = pill.element().getBoundingClientRect()
  await userEvent.hover(pill, { position: { x: x + width / 2 - left, y: y + height / 2 - top } })
  // Brings the button back below the resting pointer.
  change()
  await expect.element(page.getByRole("tooltip")).toHaveTextContent("Discard")
})

/** Without a pointer that moves. */
function change(): void {
  // The element's own click leaves the pointer where it is, which a simulated mouse click would
  // not.
  const button = page.getByRole("button", { name: "Change" }).element()
  if (button instanceof HTMLElement) button.click()
}
