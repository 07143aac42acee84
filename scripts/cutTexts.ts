import { chromium, type Page } from "playwright"
import { findBrowser } from "../desktop-shell/browser/findBrowser.ts"
import { serveGallery } from "./serveGallery.ts"

/** As the gallery's page tells it. */
interface CutText {
  readonly place: string
  readonly text: string
  readonly fault: string
}

// Names the texts of the gallery that are cut or lie over others in a language, and not in English:
//   node scripts/cutTexts.ts LOCALE [SECTION ...]
// "invented" is a language with long texts, which shows it before anything is translated.
const [locale, ...sections] = process.argv.slice(2)
if (!locale) {
  console.error("Which language?")
  process.exit(1)
}
const widths = [700, 1280]
const gallery = await serveGallery()
const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
let found = 0
for (const width of widths) {
  const page = await browser.newPage({
    viewport: { width, height: 900 },
    reducedMotion: "reduce"
  })
  const names = sections.length > 0 ? sections : await listSections(page)
  for (const name of names) {
    const english = await readSection(page, name, "en")
    const other = await readSection(page, name, locale)
    for (const [place, { text, fault }] of other) {
      if (english.get(place)?.fault === fault) continue
      found++
      console.log(`${name}, ${width} wide: “${text}” ${fault}`)
    }
  }
  await page.close()
}
console.log(found === 0 ? "No text is cut" : `${found} texts`)
await browser.close()
await gallery.close()
process.exitCode = found === 0 ? 0 : 1

async function open(page: Page, query: string): Promise<void> {
  await page.goto(`${gallery.address}?theme=light&${query}`, { waitUntil: "networkidle" })
  await page.evaluate("document.fonts.ready")
  await page.locator("[data-section]").first().waitFor()
}

async function listSections(page: Page): Promise<readonly string[]> {
  await open(page, "")
  const sections = await page.locator("[data-section]").all()
  const names = await Promise.all(sections.map((section) => section.getAttribute("data-section")))
  return names.filter((name) => name !== null)
}

/** By their places, which are the same in all languages. */
async function readSection(
  page: Page,
  name: string,
  language: string
): Promise<ReadonlyMap<string, CutText>> {
  await open(page, `section=${encodeURIComponent(name)}&locale=${language}`)
  const frames = await page.locator("[data-section] iframe").all()
  for (const frame of frames) await frame.contentFrame().locator("main").first().waitFor()
  const find = `import("/base/design-system/gallery/findCutTexts.ts").then((it) => it.findCutTexts())`
  const all = await Promise.all(
    page.frames().map((frame): Promise<readonly CutText[]> => frame.evaluate(find))
  )
  return new Map(
    all.flatMap((texts, frame) => texts.map((text) => [`${frame} ${text.place}`, text] as const))
  )
}
