import { expect, it } from "vitest"
import { fakeDesktop } from "../../../desktop/shell/fixtures/fakeDesktop.ts"
import { askAboutRunningTasks } from "./askAboutRunningTasks.ts"

it("names tasks in short, so that their answers stay on the screen", () => {
  const { app, questions } = fakeDesktop()
  const titles = ["Tidy up\nand test", "word ".repeat(900), "\n", null, "Fifth", "Sixth"]
  void askAboutRunningTasks(app)(
    titles.map((title, place) => ({ sessionId: String(place), title, state: "running" as const })),
    "app"
  )
  expect(questions[0]!.box.detail!.split("\n")).toEqual([
    "• Tidy up and test",
    `• ${"word ".repeat(16).slice(0, 79)}…`,
    "• Coding session",
    "• Coding session",
    "• Fifth",
    "Tasks that you leave go on when Oska starts again."
  ])
})
