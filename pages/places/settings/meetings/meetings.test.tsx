/*
 * Drives the meetings section in a browser against a fake main process. main.tell pushes values to
 * the subscriptions, and main.asked is checked for the commands that the section sent. After a
 * command the tests push the new list themselves, which is what makes the rows change.
 */
import { Suspense } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { RpcRuntimeProvider } from "../../../base/rpc/index.ts"
import { aMainProcess } from "../gallery/aMainProcess.ts"
import { MeetingsSection } from "./MeetingsSection.tsx"

/**
 * Tells a value for every subscription of the section before it mounts. Headset is the only
 * microphone present, so any other name passed as chosen stands for one that is away.
 */
async function showMeetings(chosen: string | null = null) {
  const main = aMainProcess()
  main.tell("meetingPrompts.autoDetect", true)
  main.tell("meetingPrompts.preMeetingPrompt", true)
  main.tell("recording.isNub", false)
  main.tell("recording.microphone", { names: ["Headset"], chosen, active: null })
  main.tell("meetingPrompts.mutedApps", [
    { key: "zoom", name: "Zoom" },
    { key: "teams", name: "Teams" }
  ])
  await mount(
    <RpcRuntimeProvider runtime={main.runtime}>
      <Suspense>
        <MeetingsSection />
      </Suspense>
    </RpcRuntimeProvider>
  )
  return main
}

const askAgain = (name: string) => page.getByRole("button", { name: `Ask again for ${name}` })

it("takes the silence of apps back by the keyboard, one after the other", async () => {
  const main = await showMeetings()
  await expect.element(askAgain("Zoom")).toBeVisible()
  // From the microphone, the control above.
  page.getByRole("combobox", { name: "Microphone" }).element().focus()
  // Tab leads from the microphone to the button of Zoom, the first row, and Enter presses it.
  await userEvent.keyboard("{Tab}{Enter}")
  main.tell("meetingPrompts.mutedApps", [{ key: "teams", name: "Teams" }])
  // Waits for the row to go before looking at the focus, so that the check also proves the focus
  // outlived the removal.
  await expect.element(askAgain("Zoom")).not.toBeInTheDocument()
  await expect.element(askAgain("Teams")).toHaveFocus()
  // No Tab is needed, because the focus already rests on the button of Teams.
  await userEvent.keyboard("{Enter}")
  main.tell("meetingPrompts.mutedApps", [])
  await expect.element(page.getByText(/^There are none/)).toBeVisible()
  // No row was left to go to, so the heading has the focus.
  await expect.element(page.getByRole("heading")).toHaveFocus()
  expect(main.asked).toEqual([
    ["meetingPrompts.unmuteApp", { key: "zoom" }],
    ["meetingPrompts.unmuteApp", { key: "teams" }]
  ])
})

it("names the chosen microphone while it is away, and gives the choice back to the call", async () => {
  const main = await showMeetings("Webcam")
  const microphone = page.getByRole("combobox", { name: "Microphone" })
  await expect.element(microphone).toHaveTextContent("Webcam (not connected)")
  await userEvent.click(microphone)
  await userEvent.click(page.getByRole("option", { name: "As in your call" }))
  // The automatic option goes out as null and not as a name.
  expect(main.asked).toEqual([["recording.chooseMicrophone", { name: null }]])
})
