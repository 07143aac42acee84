/*
 * Drives the documents view in a browser against a report held in memory. WrittenReport plays both
 * the service and the bot: its answers serve the view's requests, and write raises the version and
 * tells the listeners. Report passes that version to the view as change, which is how a test makes
 * new text arrive. The tests then wait for words on the page, since the new text comes in later
 * than the write.
 */
import { useState, useSyncExternalStore } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { queryClient } from "../../../service/query/index.ts"
import { aDocument, aListing, aReading } from "../examples/documents.ts"
import { exampleBotId, ExampleBotPage } from "../examples/ExampleBotPage.tsx"
import { BotDocumentsView } from "./BotDocumentsView.tsx"

/**
 * The longest that a wait for new text may take. A wait ends as soon as its expectation holds.
 */
const LONG = { timeout: 10_000 }

/** A report that its bot writes anew while somebody reads it. */
class WrittenReport {
  readonly changes = new Listeners()
  #text: string
  #version = 1

  constructor(text: string) {
    this.#text = text
  }

  /**
   * An arrow function, because Report passes it on unbound and it still has to reach the private
   * field.
   */
  readonly getVersion = (): number => this.#version

  /**
   * The functions run at each request, so they answer with the text and version of that moment.
   */
  readonly answers = {
    "documents.save": ({ text, base }: { text: string; base: string }) => {
      // The base is the version that the writer began from. With version 2 stored, a base of "2"
      // is saved as 3, while "1" is refused.
      if (base !== String(this.#version)) throw new Error("Somebody else has written it")
      this.write(text)
      return { kind: "saved", view: { version: String(this.#version), updatedAt: Date.now() } }
    },
    "kivets.list": () => ({ kivets: [] }),
    "documents.list": () => aListing([aDocument("report.md", { version: String(this.#version) })]),
    "documents.read": () =>
      aReading({ kind: "markdown", text: this.#text, version: "" }, String(this.#version))()
  }

  get text(): string {
    return this.#text
  }

  /**
   * The text and version change before the listeners hear of it, because they read the version
   * straight away.
   */
  write(text: string): void {
    this.#text = text
    this.#version++
    this.changes.tell()
  }
}

interface ReportProps {
  readonly report: WrittenReport
  readonly isVisible?: boolean
  /** Null for the list that it stands in. */
  readonly openPath?: string | null
}

/**
 * Subscribes to the report, so each write renders the view again with the new version.
 */
const Report = ({
  report,
  isVisible = true,
  openPath = `bots/${exampleBotId}/report.md`
}: ReportProps) => (
  <BotDocumentsView
    botId={exampleBotId}
    change={useSyncExternalStore(report.changes.subscribe, report.getVersion)}
    openPath={openPath}
    isVisible={isVisible}
    onBack={null}
    onOpenDocument={() => {}}
  />
)

async function openReport(text: string): Promise<WrittenReport> {
  // The cache is shared between the tests, and each report begins at version 1 again, so an
  // earlier answer could otherwise pass for this one.
  queryClient.clear()
  const report = new WrittenReport(text)
  // The height of 400 pixels makes the long reports scroll, which the tests about keeping a line
  // rely on.
  await mount(
    <ExampleBotPage answers={report.answers}>
      <div style={{ display: "flex", height: 400 }}>
        <Report report={report} />
      </div>
    </ExampleBotPage>
  )
  return report
}

/**
 * The end is left out: weeks(100, 200) runs from Week 100 to Week 199. Each entry ends in a line
 * break and is joined with another, so it becomes a paragraph of its own.
 */
const weeks = (from: number, to: number): string =>
  Array.from({ length: to - from }, (_, week) => `Week ${from + week}: cod was dear.\n`).join("\n")

it("leaves readers at their line when the bot writes before it", async () => {
  const report = await openReport(weeks(100, 200))
  const line = page.getByText(/Week 150:/)
  await expect.element(line).toBeInTheDocument()
  // Scrolls away from the beginning, since KeptLine keeps no line while scrollTop is 0.
  line.element().scrollIntoView({ block: "center" })
  const { top } = line.element().getBoundingClientRect()
  // Puts a heading and fifty more weeks before the line, which would push it down if the scroll
  // position stayed as it was.
  report.write(`# All weeks\n\n${weeks(50, 200)}`)
  // Week 99 is only in the new text, so seeing it shows that the new version has arrived.
  await expect.element(page.getByText(/Week 99:/), LONG).toBeInTheDocument()
  await expect
    .poll(() => Math.abs(line.element().getBoundingClientRect().top - top), LONG)
    .toBeLessThan(2)
})

it("lets people who have pressed Edit begin in what the bot has written since", async () => {
  const report = await openReport(weeks(100, 200))
  await page.getByRole("button", { name: "Edit" }).click()
  const line = page.getByText(/Week 150:/)
  // The click puts the cursor into the paragraph and End moves it behind the last word, where the
  // later typing belongs.
  await userEvent.click(line)
  await userEvent.keyboard("{End}")
  const { top } = line.element().getBoundingClientRect()
  report.write(`# All weeks\n\n${weeks(50, 200)}`)
  await expect.element(page.getByText(/Week 99:/), LONG).toBeInTheDocument()
  // Measured once and not polled: the line has to be in its place by the time the new text is
  // found.
  expect(Math.abs(line.element().getBoundingClientRect().top - top)).toBeLessThan(2)
  await userEvent.keyboard(" Herring, too.")
  // The report gets this text only through documents.save, so the typing has to be saved on top of
  // the version that the bot wrote.
  await expect.poll(() => report.text, LONG).toContain("Week 150: cod was dear. Herring, too.\n")
  // Shows that saving has kept the weeks of the bot and not put the older text back.
  expect(report.text).toContain("Week 99:")
})

it("shows that the bot is still writing", async () => {
  const report = await openReport("# Summer\n")
  await expect.element(page.getByText("Summer", { exact: true })).toBeInTheDocument()
  report.write("# Summer\n\nTwelve markets were held.\n")
  await expect.element(page.getByText(/Being written/), LONG).toBeInTheDocument()
  await expect.element(page.getByText("Twelve markets were held.")).toBeInTheDocument()
  // The caret has to be inside a paragraph, at the text that is growing, and not in a block of its
  // own.
  expect(document.querySelector("p .markdown-caret")).not.toBeNull()
  // Nothing more is written, so the label has to go by itself, and the text has to be there still
  // afterwards.
  await expect.element(page.getByText(/Being written/), LONG).not.toBeInTheDocument()
  await expect.element(page.getByText("Twelve markets were held.")).toBeInTheDocument()
})

it("lets whoever writes finish, also when the report may only be read later on", async () => {
  const report = await openReport("# Summer\n")
  await page.getByRole("button", { name: "Edit" }).click()
  // A picture makes the report one that can only be read. The button has to stay while its user is
  // editing, or they could not finish.
  report.write("# Summer\n\n![Quay](quay.png)\n")
  await expect.element(page.getByText("Quay"), LONG).toBeInTheDocument()
  await page.getByRole("button", { name: "Done" }).click()
  await expect.element(page.getByText(/with pictures can only be read/)).toBeInTheDocument()
})

it("counts a report as new until its tab is looked at", async () => {
  queryClient.clear()
  // Storage is emptied along with the cache, so that nothing left by an earlier test can count the
  // report as seen.
  localStorage.clear()
  const report = new WrittenReport("# Summer\n")
  // Two views share one report: the document in a tab that starts hidden, and the list, where the
  // path is null.
  const Tabs = () => {
    const [isVisible, setIsVisible] = useState(false)
    return (
      <>
        <button onClick={() => setIsVisible(true)}>Look at it</button>
        <Report report={report} isVisible={isVisible} />
        <Report report={report} openPath={null} />
      </>
    )
  }
  await mount(
    <ExampleBotPage answers={report.answers}>
      <Tabs />
    </ExampleBotPage>
  )
  // The text is drawn although the tab counts as hidden, so drawing it must not be enough to mark
  // it as seen.
  await expect.element(page.getByText("Summer", { exact: true })).toBeInTheDocument()
  const dot = page.getByRole("img", { name: "New" })
  // The dot has to be there first, or its absence after the click would prove nothing.
  await expect.element(dot).toBeInTheDocument()
  await page.getByRole("button", { name: "Look at it" }).click()
  await expect.element(dot).not.toBeInTheDocument()
})
