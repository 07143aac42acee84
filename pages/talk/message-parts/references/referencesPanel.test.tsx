/*
 * Runs the sources panel in a real browser against canned service answers. The first test walks
 * through the list in one sequence: an article opens in a dialog, Escape closes first that and
 * then the panel, and the clicks on other sources are tracked. The second swaps the answer under a
 * mounted panel and checks that the list starts at its top again. Each test sets its service
 * answers before mounting.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { installTelemetrySink } from "../../../base/telemetry/index.ts"
import { aClientEnv } from "../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { aCitingAnswer } from "./examples/aCitingAnswer.ts"
import { ReferencesPanelContent } from "./ReferencesPanelContent.tsx"

it("lists each source once, opens articles here, and tells of the others without secrets", async () => {
  const events: unknown[] = []
  // Keeps just the two fields under test, so the comparison at the end does not depend on the
  // event name or on other properties.
  installTelemetrySink({
    report: () => {},
    track: (_name, { reference_source, reference_url }) =>
      void events.push({ reference_source, reference_url })
  })
  answerService({
    "user.session": () => aSession(),
    "client.env": () => aClientEnv(),
    "settings.get": () => ({}),
    "knowledgeBase.getReaderPresentation": () => ({ breadcrumbs: [], title: "Who decides" }),
    "news.article": () => ({ paragraphs: ["Dairies pay 46.6 cents."] })
  })
  let isClosed = false
  await mount(
    <ExampleAccount>
      <div style={{ display: "flex", width: 900, height: 500 }}>
        <ReferencesPanelContent
          message={aCitingAnswer}
          onClose={() => {
            isClosed = true
          }}
        />
      </div>
    </ExampleAccount>
  )
  const sources = page.getByRole("list", { name: "Sources" }).getByRole("listitem")
  // The list may fill after mounting, so the count is polled before the last entry is read, which
  // happens only once.
  await expect.poll(() => sources.elements().length).toBe(3)
  expect(sources.last().element().textContent).toMatch(/^34/)

  await page.getByRole("button", { name: "Milk price falls" }).click()
  await expect.element(page.getByText("Dairies pay 46.6 cents.")).toBeVisible()
  await userEvent.keyboard("{Escape}")
  await expect.poll(() => page.getByRole("dialog").query()).toBeNull()
  // The first Escape belonged to the dialog; the panel beneath it must not have taken it as well.
  expect(isClosed).toBe(false)

  await page.getByText("Who decides what").click()
  const link = page.getByRole("link", { name: "Dairy futures, week 18" }).element()
  // Keeps the browser on the test page while the click handlers of the link still run.
  link.addEventListener("click", (event) => event.preventDefault())
  await userEvent.click(link)
  // Two events for three opened sources: the article shown in the dialog is not tracked. The
  // knowledge source reports no address, and the web source reports its host and address.
  expect(events).toEqual([
    { reference_source: "knowledge", reference_url: undefined },
    {
      reference_source: "dairyexchange.example",
      reference_url: "https://dairyexchange.example/futures?page=2"
    }
  ])
  // With no dialog open any more, the same key now reaches the panel and calls onClose.
  await userEvent.keyboard("{Escape}")
  expect(isClosed).toBe(true)
})

/**
 * Both answers have the same sources and differ in their id alone, so only the id can tell the
 * panel that the answer changed. The height of 120 is too small for the list, which makes it
 * scroll.
 */
function TwoAnswers() {
  const [id, setId] = useState("first")
  return (
    <div style={{ display: "flex", width: 900, height: 120 }}>
      <button onClick={() => setId("second")}>Other answer</button>
      <ReferencesPanelContent message={{ ...aCitingAnswer, id }} onClose={() => {}} />
    </div>
  )
}

it("shows the first source of each answer, however far those of another were read", async () => {
  answerService({
    "user.session": () => aSession(),
    "client.env": () => aClientEnv(),
    "settings.get": () => ({}),
    "knowledgeBase.getReaderPresentation": () => ({ breadcrumbs: [], title: "Who decides" })
  })
  await mount(
    <ExampleAccount>
      <TwoAnswers />
    </ExampleAccount>
  )
  const sources = page.getByRole("list", { name: "Sources" }).getByRole("listitem")
  await expect.element(sources.first()).toBeInViewport()
  sources.last().element().scrollIntoView()
  // Proves that the list really scrolled; otherwise the last check would pass without the panel
  // doing anything.
  await expect.element(sources.first()).not.toBeInViewport()
  await page.getByRole("button", { name: "Other answer" }).click()
  await expect.element(sources.first()).toBeInViewport()
})
