import { globSync } from "node:fs"
import { basename } from "node:path"
import { fileURLToPath } from "node:url"
import { chromium, type Page } from "playwright"
import { LOCALES } from "#shared/i18n/locales.ts"
import { findBrowser } from "../desktop-shell/browser/findBrowser.ts"
import { bundleScript } from "./scriptText.ts"
import { serveBuiltGallery } from "./serveGallery.ts"

const finder = "pages/base/design-system/gallery/findCutTexts.ts"

/** As the gallery's page tells it. */
interface CutText {
  readonly place: string
  readonly text: string
  readonly fault: string
  readonly isShortened?: boolean
}

interface SectionTexts {
  /** By width, place and fault; places are the same in all languages. */
  readonly faults: ReadonlyMap<string, CutText>
  readonly all: string
}

// Names the texts of the gallery that are cut or lie over others in a language, and not in English:
//   node scripts/cutTexts.ts LOCALE ... [SECTION ...]
// "invented" is a language with long texts, which shows it before anything is translated.
const words = process.argv.slice(2)
const known: ReadonlySet<string> = new Set([...LOCALES, "invented"])
const locales = words.filter((word) => known.has(word))
if (locales.length === 0) {
  console.error("Which language?")
  process.exit(1)
}
const widths = [700, 1280]
/** Examples that load the page once more. */
const framed = "iframe[src*='example=']"
const asked = words.filter((word) => !known.has(word))
const gallery = await serveBuiltGallery()
const find = `${(await bundleScript(finder)).code}; script.findCutTexts()`
const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
const sections = asked.length > 0 ? asked : listSections()
const waiting = [...sections]
let found = 0
await Promise.all(Array.from({ length: 4 }, lookAtSections))
console.log(found === 0 ? "No text is cut" : `${found} texts`)
await browser.close()
await gallery.close()
process.exitCode = found === 0 ? 0 : 1

async function lookAtSections(): Promise<void> {
  const page = await openPage()
  for (let name = waiting.shift(); name !== undefined; name = waiting.shift()) {
    try {
      await lookAt(page, name)
    } catch (error) {
      found++
      console.log(`${name} can't be read: ${String(error)}`)
    }
  }
  await page.close()
}

async function lookAt(page: Page, name: string): Promise<void> {
  let english: SectionTexts | undefined
  for (const locale of locales) {
    const { faults } = await readSection(page, name, locale)
    for (const [place, { text, fault, isShortened }] of faults) {
      // Most sections have no fault, and needn't be compared.
      english ??= await readSection(page, name, "en")
      if (english.faults.has(place)) continue
      // Names of files and people, which no language changes, give way to longer words.
      if (isShortened && english.all.includes(text)) continue
      found++
      console.log(`${name}, ${locale}, ${place.split(" ")[0]} wide: “${text}” ${fault}`)
    }
  }
}

function openPage(): Promise<Page> {
  return browser.newPage({ viewport: { width: 1280, height: 900 }, reducedMotion: "reduce" })
}

async function open(page: Page, query: string): Promise<void> {
  // A section with many frames loads the app as often.
  page.setDefaultTimeout(120_000)
  await page.goto(`${gallery.address}?theme=light&${query}`)
  await page.locator("[data-section]").first().waitFor()
  for (const example of await page.locator(framed).all()) {
    await example.scrollIntoViewIfNeeded()
    await example.contentFrame().locator("main").first().waitFor()
  }
  await page.evaluate("document.fonts.ready")
  let before = ""
  let calm = 0
  for (let tries = 0; tries < 40; tries++) {
    const texts = await Promise.all(
      page.frames().map((frame) => frame.evaluate<string>("document.body?.innerText ?? ''"))
    )
    const now = texts.join("\n")
    calm = now === before ? calm + 1 : 0
    // Some examples say nothing, and some count seconds.
    if (calm > 1 && (tries > 8 || !texts.includes(""))) return
    before = now
    await page.waitForTimeout(400)
  }
}

/** By the names of their files, as the gallery does. */
function listSections(): readonly string[] {
  const pages = fileURLToPath(new URL("../pages", import.meta.url))
  return globSync("**/*.gallery.tsx", { cwd: pages }).map((path) => basename(path, ".gallery.tsx"))
}

async function readSection(page: Page, name: string, language: string): Promise<SectionTexts> {
  await open(page, `section=${encodeURIComponent(name)}&locale=${language}`)
  const faults = new Map<string, CutText>()
  let all = ""
  for (const width of widths) {
    await page.setViewportSize({ width, height: 900 })
    // What measures itself draws once more.
    await page.waitForTimeout(300)
    for (const [index, frame] of page.frames().entries()) {
      const texts: readonly CutText[] = await frame.evaluate(find)
      for (const text of texts) faults.set(`${width} ${index} ${text.place} ${text.fault}`, text)
      all += await frame.evaluate<string>("document.body?.textContent ?? ''")
    }
  }
  return { faults, all }
}
