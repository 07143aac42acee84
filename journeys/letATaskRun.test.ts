/*
 * Connects a small server as a connector, plans a task that uses it, and lets the service run that
 * task while nobody asks for it. The server counts its calls, which shows that a run really
 * reached it. Halfway the app is ended and started again, so the unfinished task has to be found
 * as a draft. Later the server is stopped to make a run fail, and the task is deleted.
 */
import { expect } from "vitest"
import { startServer } from "../stand-ins/cloud/connectors/fixtures/startServer.ts"
import { journey } from "./driver/journey.ts"

journey("have a task run while nobody is there, and read what it has done", async ({ app }) => {
  const server = await startServer()
  await app.startSignedIn("--headless")
  const first = await app.window.page()
  await first.getByRole("button", { name: "Tools", exact: true }).click()
  await first.getByRole("button", { name: "Connectors" }).click()
  await first.getByRole("button", { name: "Add a connector" }).click()
  const connecting = first.getByRole("dialog")
  await connecting.getByLabel("Address").fill(server.url)
  await connecting.getByLabel("Name").fill("Tides")
  await connecting.getByRole("button", { name: "Add", exact: true }).click()
  await first.getByText("The connector is connected").waitFor()

  // A suggestion for that connector, and a few words of one's own. Then the app closes.
  await app.startAndEnd("--headless", "wendle://tasks")
  const page = await app.window.page()
  await page.getByRole("button", { name: /^Plan work outside/ }).click()
  const prompt = page.getByRole("textbox", { name: "What to do" })
  await prompt.getByText("Tides", { exact: true }).waitFor()
  // Moves the caret to the end, so that the words are added to the suggestion. Using fill would
  // replace it, together with the mention of the connector.
  await prompt.press("ControlOrMeta+End")
  await prompt.pressSequentially(" Name the harbour, too.")
  // What somebody did last may be lost with a process; what is older is not.
  await page.waitForTimeout(1000)
  await app.end()
  await app.startSignedIn("--headless")

  const later = await app.window.page()
  // Wide enough for the sidebar.
  await later.setViewportSize({ width: 1280, height: 860 })
  await later.getByRole("button", { name: "Nora Lindqvist" }).click()
  await later.getByRole("link", { name: "Tasks", exact: true }).click()
  await later.getByRole("button", { name: "Go on" }).click()
  await later.getByText(/Name the harbour, too\./).waitFor()
  // It may do nothing by itself until somebody says so.
  await later.getByText("The task would stop at Tides.").waitFor()
  await later.getByRole("button", { name: "Allow" }).click()
  await later.getByRole("button", { name: "Create task" }).click()
  const task = later.getByRole("link", { name: "Plan work outside by the weather" })
  await task.first().waitFor()

  const dayMs = 24 * 60 * 60 * 1000
  // Going back two days gives two runs, which matches the two “Done” and the two calls below.
  await (await app.cloud()).runTasksSince(new Date(Date.now() - 2 * dayMs))
  await task.first().click()
  const runs = later.getByRole("region", { name: "Runs" })
  await expect.poll(() => runs.getByText("Done", { exact: true }).count()).toBe(2)
  // Read once, without a poll, because a run is done after its call. Two calls for two runs also
  // mean that none was repeated.
  expect(server.calls()).toBe(2)

  // Stopped before the next run, so that this one cannot reach the connector and has to say so.
  await server[Symbol.asyncDispose]()
  await later.getByRole("button", { name: "Run now" }).click()
  await runs.getByText("Failed · Tides didn’t do what it was asked for.").waitFor()
  // The older results must stay readable although the server is gone.
  await runs.getByText("Done", { exact: true }).first().click()
  await later.getByText("High at noon").waitFor()

  // The service does it, and nobody hears of that.
  await (await app.cloud()).disturb({ path: "scheduledTask.delete", isLost: true })
  const tasks = later.getByRole("region", { name: "Tasks" })
  await tasks.getByRole("link", { name: "Plan work outside by the weather" }).click()
  await later.getByRole("button", { name: "More actions" }).click()
  await later.getByRole("menuitem", { name: "Delete" }).click()
  await later.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click()
  // The task must leave the list even though the answer to the deletion was lost.
  await later.getByText("Nothing is here").waitFor()
})
