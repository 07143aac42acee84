/*
 * Fills one bot's pile of unsaved documents with samples of different kinds, among them Markdown,
 * SVG, CSV, HTML and PDF. Each sample is pushed onto `bot.saved` with a path in the bot's folder;
 * nothing is written to a drive here, since makeBotRouter later hands those entries to
 * `drive.write`. Text and tables are built by small helpers below, and the PDF is put together by
 * hand as a string.
 */
import { drawRipeningRoom } from "../../pictures/drawRipeningRoom.ts"
import type { BotWriter } from "../BotWriter.ts"
import { folderOfBot } from "./BotDrive.ts"

const dayMs = 24 * 60 * 60 * 1000

/** One of each kind, as they come together in two weeks. */
export function saveFirstDocuments(bot: BotWriter): void {
  const folder = folderOfBot(bot.bot.botId)
  // Ages count back from `bot.now`, the bot's own time, not from the current time. A null age
  // stays null, so a document without a known date can be shown, too.
  const save = (name: string, content: string | Uint8Array, daysAgo: number | null): void =>
    void bot.saved.push({
      path: `${folder}/${name}`,
      content,
      updatedAt: daysAgo === null ? null : bot.now - daysAgo * dayMs
    })
  // The report links to the picture, the table and last summer's text by relative, percent-encoded
  // paths. Renaming one of the next three breaks its link.
  save("reports/spring.md", spring(folder), 2)
  save("reports/stalls at the quay.svg", drawRipeningRoom("quay", 640, 320), 2)
  save("reports/prices.csv", priceTable(), 2)
  save("reports/last year/summer.md", "# Summer\n\nTwelve markets, and rain at two of them.\n", 300)
  save("page for customers.html", page, 5)
  save("permit.pdf", onePagePdf("Permit for the harbour market"), 9)
  save("notes.txt", "Ask Birgit about the tables.\nThe quay is closed on Thursdays.\n", 4)
  save("plan.stalls", new Uint8Array([1, 2, 3, 4]), 8)
  // At 8,100,000 zero bytes this passes the limit of 8,000,000 in toBody.ts, so its body comes
  // back as `too_large`.
  save("film of the market.mov", new Uint8Array(8_100_000), 12)
  save("before we met.md", "# Before we met\n\nNobody knows when this was written.\n", null)
}

/**
 * Fourteen sections, headed week 10 to week 23. At index 4, for example, the heading is week 14,
 * the weather is sunny as 4 % 3 is 1, cod costs 13.80 and herring 4.00.
 */
const spring = (folder: string): string =>
  [
    "# Spring at the harbour",
    "",
    "Cod is dearer than last year, herring costs the same. What follows is week by week.",
    "",
    "![Stalls at the quay](stalls%20at%20the%20quay.svg)",
    "",
    `All numbers stand in [the table](prices.csv); [last summer](last%20year/summer.md) was wetter.`,
    "",
    ...Array.from({ length: 14 }, (_, week) => [
      `## Week ${week + 10}`,
      "",
      `${week % 3 === 0 ? "Rain on Saturday, and few people." : "Sun, and people stayed until four."} Cod went for ${(13.2 + week * 0.15).toFixed(2)} euros, herring for ${(4 + (week % 4) * 0.1).toFixed(2)}.`,
      "",
      "- Three stalls had oysters.",
      "- The one at the church was free again.",
      ""
    ]).flat(),
    `Written in \`${folder}\`.`,
    ""
  ].join("\n")

const priceTable = (): string =>
  [
    "Week,Fish,Euros a kilo",
    ...Array.from({ length: 60 }, (_, row) => {
      // The quotes belong to the value: without them the comma in this name would split the cell
      // in two.
      const fish = ["Cod", "Herring", "Shrimps", '"Oysters, a dozen"'][row % 4]!
      // Four rows share a week, so sixty rows cover weeks 10 to 24. Row 5 gives week 11, Herring
      // and 4 + 4.5 + 0.25 = 8.75.
      return `${10 + Math.floor(row / 4)},${fish},${(4 + (row % 4) * 4.5 + row * 0.05).toFixed(2)}`
    }),
    ""
  ].join("\r\n")

const page = `<!doctype html>
<title>Tidewater at the harbour</title>
<style>body { font: 16px/1.5 system-ui; padding: 2rem } h1 { color: #25607a }</style>
<h1>See you on Saturday</h1>
<p>We are at the quay from eight to four.</p>
<script>document.body.append("Today is " + new Date().toLocaleDateString("en", { weekday: "long" }))</script>
`

/** The smallest file that every reader of PDFs opens. */
function onePagePdf(text: string): string {
  // The text lands in a PDF string between parentheses and isn't escaped, so it must hold no
  // backslash or unpaired parenthesis.
  const content = `BT /F1 24 Tf 72 720 Td (${text}) Tj ET`
  // The place in this list decides an object's number, counted from 1, and references such as `2 0
  // R` rely on it. Reordering means renumbering them.
  const objects = [
    "<< /Type /Catalog /Pages 2 0 R >>",
    "<< /Type /Pages /Kids [3 0 R] /Count 1 >>",
    "<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>",
    `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    "<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>"
  ]
  let pdf = "%PDF-1.4\n"
  const offsets = objects.map((object, index) => {
    // Taken before the object is appended, so it marks where the object starts; the first is at 9,
    // right after the header. Lengths count characters, which equal bytes only while everything is
    // ASCII.
    const offset = pdf.length
    pdf += `${index + 1} 0 obj\n${object}\nendobj\n`
    return offset
  })
  // Entries of this table must be exactly 20 bytes long, hence the padding to ten digits and the
  // space before the line break.
  const table = offsets.map((offset) => `${String(offset).padStart(10, "0")} 00000 n \n`).join("")
  // The count is one higher than the number of objects because entry 0 heads the list of free
  // ones. `pdf` still ends before the table here, so its length is the place of `xref`.
  return `${pdf}xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${table}trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${pdf.length}\n%%EOF\n`
}
