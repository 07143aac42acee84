import { unzipSync } from "fflate"
import { mkdirSync, readFileSync, writeFileSync } from "node:fs"
import { dirname, join } from "node:path"
import type { Page } from "playwright"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { openAccountPage } from "./driver/openAccountPage.ts"

/** By their paths, the files of a folder or an archive. */
type Files = Readonly<Record<string, string>>

const skill: Files = {
  "answer-a-complaint/SKILL.md": [
    "---",
    "name: Answer a complaint",
    "description: Writes to customers who are unhappy",
    "license: CC-BY-4.0",
    "---",
    "",
    "# Say sorry once",
    "",
    "Næste skridt: a refund.",
    ""
  ].join("\n"),
  "answer-a-complaint/tone/warm.md": "Short sentences.\n",
  "answer-a-complaint/refunds.csv": "cheese,euros\nFjellost,24\n"
}

function writeFiles(folder: string, files: Files): void {
  for (const [path, text] of Object.entries(files)) {
    mkdirSync(dirname(join(folder, path)), { recursive: true })
    writeFileSync(join(folder, path), text)
  }
}

const readArchive = (path: string): Files =>
  Object.fromEntries(
    Object.entries(unzipSync(readFileSync(path))).map(([name, bytes]) => [
      name,
      new TextDecoder().decode(bytes)
    ])
  )

async function importSkill(page: Page, what: "folder" | "ZIP", path: string): Promise<void> {
  await page.getByRole("button", { name: "More actions" }).click()
  const choice = page.waitForEvent("filechooser")
  await page.getByRole("menuitem", { name: `Import a skill ${what}` }).click()
  await (await choice).setFiles(path)
}

journey(
  "import a skill folder, edit it, export it, find the same files, and import them again",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await openAccountPage(app, "Skills")
    const home = app.environment["HOME"]!
    const downloads = join(home, "Downloads")
    const exportAs = async (format: string, name: string) => {
      await page.getByRole("button", { name: "More actions" }).click()
      await page.getByRole("menuitem", { name: format }).click()
      await page.getByText(`“${name}” is in your downloads`).waitFor()
      return join(downloads, name)
    }
    writeFiles(home, skill)
    await importSkill(page, "folder", join(home, "answer-a-complaint"))

    const title = page.getByRole("textbox", { name: "Name", exact: true })
    await expect.poll(() => title.inputValue()).toBe("Answer a complaint")
    await page.getByRole("treeitem", { name: "warm.md" }).click()
    await page.getByRole("textbox", { name: "tone/warm.md" }).focus()
    await page.keyboard.press("Control+End")
    await page.keyboard.insertText("No excuses.\n")
    await page.getByRole("button", { name: "Save", exact: true }).click()
    await page.getByRole("button", { name: "Share", exact: true }).waitFor()
    await title.fill("Answer an angry letter")
    // What is not saved yet is still there after a restart.
    await page.getByText("Not saved yet").waitFor()
    await page.reload()
    await expect.poll(() => title.inputValue()).toBe("Answer an angry letter")

    const archive = await exportAs("Export as ZIP", "answer-an-angry-letter.zip")
    const edited = Object.fromEntries(
      Object.entries(skill).map(([path, text]) => [
        path.replace("a-complaint", "an-angry-letter"),
        text
          .replace("Answer a complaint", "Answer an angry letter")
          .replace("Short sentences.\n", "Short sentences.\nNo excuses.\n")
      ])
    )
    expect(readArchive(archive)).toEqual(edited)
    const pdf = readFileSync(await exportAs("Export as PDF", "answer-an-angry-letter.pdf"))
    // Its outline has the headings.
    expect(pdf.toString("latin1")).toMatch(/^%PDF-[^]*\/Title \(Say sorry once\)/)
    await page.emulateMedia({ colorScheme: "dark" })
    const darkPdf = await exportAs("Export as PDF", "answer-an-angry-letter (1).pdf")
    // Nothing is painted on the paper that was not there before.
    expect(readFileSync(darkPdf)).toHaveLength(pdf.length)

    await page.getByRole("link", { name: "Skills" }).click()
    await importSkill(page, "ZIP", archive)
    await expect.poll(() => title.inputValue()).toBe("Answer an angry letter")
    await page.getByRole("button", { name: "Save", exact: true }).click()
    await page.getByRole("button", { name: "Share", exact: true }).waitFor()
    await page.getByRole("treeitem", { name: "warm.md" }).click()
    await page.getByText("No excuses.").waitFor()
  }
)
