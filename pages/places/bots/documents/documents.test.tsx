import { useSyncExternalStore } from "react"
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { queryClient } from "../../../service/query/index.ts"
import { aDocument, aListing, aReading } from "../examples/documents.ts"
import { exampleBotId, ExampleBotPage } from "../examples/ExampleBotPage.tsx"
import { BotDocumentsView } from "./BotDocumentsView.tsx"

const LONG = { timeout: 10_000 }

/** Somebody reads a report. Gives what lets the bot write another version of it. */
async function openReport(first: string): Promise<(text: string) => void> {
  queryClient.clear()
  const stored = { text: first, version: 1 }
  const changes = new Listeners()
  const answers = {
    "kivets.list": () => ({ kivets: [] }),
    "documents.list": () => aListing([aDocument("report.md", { version: String(stored.version) })]),
    "documents.read": () =>
      aReading({ kind: "markdown", text: stored.text, version: "" }, String(stored.version))()
  }
  const Report = () => (
    <BotDocumentsView
      botId={exampleBotId}
      change={useSyncExternalStore(changes.subscribe, () => stored.version)}
      openPath={`bots/${exampleBotId}/report.md`}
      onBack={null}
      onOpenDocument={() => {}}
    />
  )
  await mount(
    <ExampleBotPage answers={answers}>
      <div style={{ display: "flex", height: 400 }}>
        <Report />
      </div>
    </ExampleBotPage>
  )
  return (next) => {
    stored.text = next
    stored.version++
    changes.tell()
  }
}

const weeks = (from: number, to: number): string =>
  Array.from({ length: to - from }, (_, week) => `Week ${from + week}: cod was dear.\n`).join("\n")

it("leaves readers at their line when the bot writes before it", async () => {
  const write = await openReport(weeks(100, 200))
  const line = page.getByText("Week 150:")
  await expect.element(line).toBeInTheDocument()
  line.element().scrollIntoView({ block: "center" })
  const { top } = line.element().getBoundingClientRect()
  write(`# All weeks\n\n${weeks(50, 200)}`)
  await expect.element(page.getByText("Week 99:"), LONG).toBeInTheDocument()
  await expect
    .poll(() => Math.abs(line.element().getBoundingClientRect().top - top), LONG)
    .toBeLessThan(2)
})

it("shows that the bot is still writing", async () => {
  const write = await openReport("# Summer\n")
  await expect.element(page.getByText("Summer", { exact: true })).toBeInTheDocument()
  write("# Summer\n\nTwelve markets were held.\n")
  await expect.element(page.getByText("Being written"), LONG).toBeInTheDocument()
  await expect.element(page.getByText("Twelve markets were held.")).toBeInTheDocument()
  expect(document.querySelector("p .markdown-caret")).not.toBeNull()
  await expect.element(page.getByText("Being written"), LONG).not.toBeInTheDocument()
  await expect.element(page.getByText("Twelve markets were held.")).toBeInTheDocument()
})
