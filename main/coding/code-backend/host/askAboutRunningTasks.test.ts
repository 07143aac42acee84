/*
 * Opens the question on a fake desktop and checks the box recorded there, first for tasks with a
 * command, then for a program alone.
 */
import { expect, it } from "vitest"
import { fakeDesktop } from "../../../desktop/shell/fixtures/fakeDesktop.ts"
import { askAboutRunningTasks } from "./askAboutRunningTasks.ts"

it("names tasks in short, so that their answers stay on the screen", () => {
  const { app, questions } = fakeDesktop()
  const titles = ["Tidy up\nand test", "word ".repeat(900), "\n", null, "Fifth", "Sixth"]
  void askAboutRunningTasks(app)(
    titles.map((title, place) => ({ sessionId: String(place), title, state: "running" as const })),
    { leaving: "app", programs: [], commands: ["npm run pay"] }
  )
  // Sixteen times "word " is 80 characters, so the slice keeps 79 and the ellipsis makes 80. A
  // lone line break and null both get the untitled text, and the sixth title is dropped.
  expect(questions[0]!.box.detail!.split("\n")).toEqual([
    "• Tidy up and test",
    `• ${"word ".repeat(16).slice(0, 79)}…`,
    "• Coding session",
    "• Coding session",
    "• Fifth",
    "Tasks that you leave go on when Oska starts again.",
    "Commands that are cut off begin anew:",
    "• npm run pay"
  ])
})

it("asks about a server alone, which can't go on later", () => {
  const { app, questions } = fakeDesktop()
  void askAboutRunningTasks(app)([], {
    leaving: "account",
    programs: ["npm run dev"],
    commands: []
  })
  // Without tasks there is no "leave" button, so cancel moves from index 2 to 1.
  expect(questions[0]!.box).toMatchObject({
    message: "One program that an agent has started is still running on this computer.",
    detail: "These programs end:\n• npm run dev",
    buttons: ["Stop and sign out", "Cancel"],
    cancelButton: 1
  })
})
