/*
 * Checks in a real browser how speakers are renamed by keyboard, and how a citation in the summary
 * leads to its passage in a very long transcript. The components are mounted with example data,
 * and a small stand-alone parent switches from summary to transcript as the page would.
 */
import { useState } from "react"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { aSummary, aTranscript, citations } from "./examples/aTranscript.ts"
import { ExampleMeetings } from "./examples/ExampleMeetings.tsx"
import { MeetingSummary } from "./summary/MeetingSummary.tsx"
import { TranscriptReader } from "./transcript/TranscriptReader.tsx"

it("names a speaker by keyboard, and leaves the name alone after Escape", async () => {
  const rename = vi.fn<(speakerId: string, name: string | null) => void>()
  await mount(
    <ExampleMeetings>
      <TranscriptReader
        meetingId="spring"
        transcript={aTranscript(4)}
        mode="audio-in-out"
        onRenameSpeaker={rename}
      />
    </ExampleMeetings>
  )
  // The transcript given never changes, so the button keeps this name after each rename and can be
  // found again.
  const name = page.getByRole("button", { name: "Speaker 1" })
  const type = async (keys: string) => {
    await name.click()
    await userEvent.keyboard(keys)
    // Focus has to come back to the button, or somebody at the keyboard would lose their place.
    await expect.element(name).toHaveFocus()
  }
  await type("Nora{Escape}")
  await type("{Enter}")
  // Three ways to change nothing: Escape, Enter without typing, and an emptied field for a speaker
  // who has no name yet.
  await type("{Backspace}{Enter}")
  expect(rename).not.toHaveBeenCalled()
  // Blanks around a name are cut off. Leaving the field by Tab saves as Enter does, and an emptied
  // field reports null for a speaker who had a name.
  await type(" Nora {Enter}")
  await page.getByRole("button", { name: "Amina" }).click()
  await userEvent.keyboard("{Backspace}{Tab}")
  expect(rename.mock.calls).toEqual([
    ["speaker_0", "Nora"],
    ["speaker_1", null]
  ])
})

it("leads from the summary to a passage hours later, and draws only what is in sight", async () => {
  await mount(
    <ExampleMeetings>
      <Notes />
    </ExampleMeetings>
  )
  await expect.element(page.getByText("This one names no passage of the talk.")).toBeVisible()
  await page.getByRole("button", { name: "Said at 02:30:00" }).click()
  await expect.element(page.getByText("02:30:00")).toBeInViewport()
  // Of thousands of entries, fewer than 60 may be in the document.
  expect(page.getByRole("listitem").elements().length).toBeLessThan(60)
})

const hours = aTranscript(8000)

function Notes() {
  const [passageTime, setPassageTime] = useState<number>()
  // Compared with undefined, because a passage at second 0 is one as well.
  if (passageTime === undefined) {
    return (
      <MeetingSummary
        summary={aSummary}
        citations={citations}
        hasHours
        onOpenCitation={({ startTime }) => setPassageTime(startTime)}
      />
    )
  }
  return (
    <div style={{ height: 500, overflow: "auto" }}>
      <TranscriptReader
        meetingId="spring"
        transcript={hours}
        mode="audio-in-out"
        passageTime={passageTime}
        onRenameSpeaker={() => {}}
      />
    </div>
  )
}
