/*
 * Uploads a Markdown report and the files it points to into a bot's folder, opens it beside the
 * bot, and follows its links one by one. The report's tab is brought to the front before each
 * link, because the document opened last has a tab of its own. The panels are then told apart by
 * file name.
 */
import { expect } from "vitest"
import { botClient } from "./driver/botClient.ts"
import { journey } from "./driver/journey.ts"
import { openBesideBot, openBot } from "./driver/openBot.ts"

const folder = "bots/market-watcher/reports"
const chart = `<svg xmlns="http://www.w3.org/2000/svg" width="300" height="40"/>`
/**
 * The first chart's address is percent-encoded: `%20%231` stands for ` #1`, since a bare `#` would
 * begin a fragment. In the second, `% o` is no valid escape, so the percent sign has to be taken
 * as it is.
 */
const report = `# The third quarter

![Quay](charts/Q3%20%231.svg)

![Discount](<charts/50% off "today".svg>)

The [table](<charts/Q3 #1.csv>), the [notes](/notes.txt), the [permit](../permit.pdf), and a [letter](letter.md).
What came before lies in [its own folder](<last year/>).
`

journey("read a report with its charts, and follow it to other documents", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  const { documents } = botClient(page)
  for (const [name, text] of [
    ["charts/Q3 #1.svg", chart],
    [`charts/50% off "today".svg`, chart],
    ["charts/Q3 #1.csv", "Fish,Euros\nCod,14.50\n"],
    ["quarter.md", report]
  ] as const) {
    const contentBase64 = Buffer.from(text).toString("base64")
    await documents.upload.mutate({ path: `${folder}/${name}`, contentBase64, markForYou: false })
  }
  await openBot(page)
  const tab = (name: string) => page.getByRole("tab", { name, exact: true })
  const shown = (name: string) => page.getByRole("tabpanel", { name, exact: true })
  const widthOf = async (name: string) => (await shown(name).boundingBox())?.width
  const firstWidth = await widthOf("Market watcher")
  await openBesideBot(page, "quarter")
  // A panel that nobody has resized takes the width for reading.
  await expect.poll(() => widthOf("quarter.md")).toBeGreaterThan(firstWidth!)
  for (const name of ["Quay", "Discount"]) {
    const picture = shown("quarter.md").getByRole("img", { name })
    await picture.waitFor()
    // 300 is the width that the SVG itself states.
    expect((await picture.boundingBox())?.width).toBe(300)
  }
  // `letter.md` is not among the uploads, so its panel has to say that it is gone.
  for (const [link, name, words] of [
    ["table", "Q3 #1.csv", "14.50"],
    ["notes", "notes.txt", "Ask Birgit"],
    ["letter", "letter.md", "isn’t there any more"]
  ] as const) {
    await tab("quarter.md").click()
    await shown("quarter.md").getByText(link, { exact: true }).click()
    await shown(name).getByText(words).waitFor()
  }
  await tab("quarter.md").click()
  await shown("quarter.md").getByText("permit", { exact: true }).click()
  await tab("permit.pdf").waitFor()
  await tab("quarter.md").click()
  await shown("quarter.md").getByText("its own folder").click()
  await shown("Documents").getByRole("button", { name: "summer" }).waitFor()
})
