/*
 * Holds the export against the import: a packed skill must be read back with equal values, an
 * archive is judged by the sizes it declares, and odd skill names still give a file name.
 */
import { unzipSync, zipSync } from "fflate"
import { expect, it } from "vitest"
import { parseSkillDirectoryFiles } from "../files/parseSkillDirectoryFiles.ts"
import { readSkillArchive } from "../files/readSkillArchive.ts"
import { getSkillExportFileName } from "./exportNames.ts"
import { createSkillZipBlob } from "./skillZip.ts"

it("packs a skill into one folder that imports as the same skill", async () => {
  const skill = {
    title: "Käse: fresh?",
    description: "For the shop",
    body: "\nAsk for the *rind* first.\n",
    assets: { "docs/übersicht.md": "Ü 🙂\n", "z.md": "" }
  }
  const archive = new File([createSkillZipBlob(skill, skill.title)], "cheese.zip")
  expect(Object.keys(unzipSync(new Uint8Array(await archive.arrayBuffer())))).toEqual([
    "käse-fresh/SKILL.md",
    "käse-fresh/docs/übersicht.md",
    "käse-fresh/z.md"
  ])
  expect(await parseSkillDirectoryFiles(await readSkillArchive(archive))).toEqual(skill)
})

it("refuses an archive that would unpack to more than a skill can have", async () => {
  const noise = Uint8Array.from({ length: 200_000 }, (_, index) => Math.sin(index) * 1e6)
  const bytes = zipSync({ "a/SKILL.md": noise })
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  // The last 22 bytes say where the list of files begins, and that says how large they are.
  const list = view.getUint32(bytes.length - 6, true)
  // In a ZIP's list of files, the unpacked size stands 24 bytes into an entry. Only this number
  // grows, so the refusal has to come from the declared size.
  view.setUint32(list + 24, 200_000_000, true)
  const archive = new File([bytes], "bomb.zip")
  await expect(readSkillArchive(archive)).rejects.toThrow("bomb.zip is too large")
})

// Each "𝒳" is two UTF-16 units, so a cut by units would keep 30 of them and not 60. "?!" leaves no
// letters and falls back to "skill".
it.each([
  ["Weekly minutes", "weekly-minutes.zip"],
  ["../../etc/passwd", "etc-passwd.zip"],
  ["हिन्दी", "हिन्दी.zip"],
  ["?!", "skill.zip"],
  ["𝒳".repeat(90), `${"𝒳".repeat(60)}.zip`]
])("calls the export of %j %j", (name, fileName) => {
  expect(getSkillExportFileName(name, "zip")).toBe(fileName)
})
