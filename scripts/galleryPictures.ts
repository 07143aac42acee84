import { mkdirSync } from "node:fs"
import { join } from "node:path"
import { chromium, type Browser } from "playwright"
import { getDirection, LOCALES } from "#shared/i18n/locales.ts"
import { findBrowser } from "../desktop-shell/browser/findBrowser.ts"
import { serveGallery } from "./serveGallery.ts"

// Takes pictures of the gallery's sections, such as FOLDER/buttons-dark-rtl-200.png:
//   node scripts/galleryPictures.ts FOLDER [SECTION ...] [light|dark] [ltr|rtl] [100|200] [LOCALE ...]
// Whatever is left out is taken in every way, but for the language: that is English. A gallery that runs already makes it quick.
const choices = {
  theme: ["light", "dark"],
  dir: ["ltr", "rtl"],
  percent: ["100", "200"],
  locale: [...LOCALES, "invented"]
}

const [folder, ...words] = process.argv.slice(2)
if (!folder) {
  console.error("Which folder shall the pictures go to?")
  process.exit(1)
}
mkdirSync(folder, { recursive: true })
const sections = words.filter((word) => !Object.values(choices).flat().includes(word))
const gallery = await serveGallery()
const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
const locales = words.some((word) => choices.locale.includes(word))
  ? chosen(choices.locale)
  : ["en"]
for (const locale of locales) {
  const directions = locale === "en" ? chosen(choices.dir) : [getDirection(locale)]
  for (const theme of chosen(choices.theme)) {
    for (const dir of directions) {
      for (const percent of chosen(choices.percent)) {
        await takePictures(browser, folder, { theme, dir, percent, locale })
      }
    }
  }
}
await browser.close()
await gallery.close()

function chosen(values: readonly string[]): readonly string[] {
  const asked = values.filter((value) => words.includes(value))
  return asked.length > 0 ? asked : values
}

async function takePictures(
  browser: Browser,
  folder: string,
  look: {
    readonly theme: string
    readonly dir: string
    readonly percent: string
    readonly locale: string
  }
): Promise<void> {
  const page = await browser.newPage({
    // Wide enough for the framed examples to look as they do in a window of the app, with its sidebar.
    viewport: { width: 1240, height: 900 },
    deviceScaleFactor: Number(look.percent) / 100,
    // What moves stands where it settles.
    reducedMotion: "reduce"
  })
  const address = `${gallery.address}?theme=${look.theme}&dir=${look.dir}&locale=${look.locale}`
  await page.goto(address, { waitUntil: "networkidle" })
  await page.evaluate("document.fonts.ready")
  await page.locator("[data-section]").first().waitFor()
  for (const section of await page.locator("[data-section]").all()) {
    const name = (await section.getAttribute("data-section")) ?? ""
    if (sections.length > 0 && !sections.includes(name)) continue
    for (const frame of await section.locator("iframe").all()) {
      await frame.scrollIntoViewIfNeeded()
      await frame.contentFrame().locator("main").first().waitFor({ timeout: 120_000 })
    }
    const language = look.locale === "en" ? "" : `-${look.locale}`
    const path = join(folder, `${name}-${look.theme}-${look.dir}-${look.percent}${language}.png`)
    await section.screenshot({ path })
    console.log(path)
  }
  await page.close()
}
