import { constants } from "node:fs"
import { copyFile, link, mkdir, rm } from "node:fs/promises"
import { basename, extname, join } from "node:path"

/** So many files may have one name before somebody has to tidy up. */
const mostNumbers = 1000

/**
 * Moves a whole file into the folder, under its name or with a number after it. Nothing that is there is
 * replaced, and half a file is never there. Gives the name.
 */
export async function keepFile(file: string, folder: string, wishedName: string): Promise<string> {
  await mkdir(folder, { recursive: true })
  for (const name of namesFor(wishedName)) {
    if (await place(file, join(folder, name))) return name
  }
  throw new Error("There is no name left for a download")
}

/** False when something is there already. */
async function place(file: string, path: string): Promise<boolean> {
  try {
    await link(file, path)
  } catch (error) {
    if (isTaken(error)) return false
    // Other disks, and some file systems, take no second name for a file.
    try {
      await copyFile(file, path, constants.COPYFILE_EXCL)
    } catch (copyError) {
      if (isTaken(copyError)) return false
      await rm(path, { force: true })
      throw copyError
    }
  }
  await rm(file)
  return true
}

const isTaken = (error: unknown): boolean => (error as NodeJS.ErrnoException).code === "EEXIST"

/** "plan.pdf", "plan (1).pdf" and so on. */
export function* namesFor(wishedName: string): Generator<string> {
  const name = toFileName(wishedName)
  yield name
  const extension = extname(name)
  const stem = name.slice(0, name.length - extension.length)
  for (let number = 1; number < mostNumbers; number++) yield `${stem} (${number})${extension}`
}

/** A page chooses the name, but neither the folder nor a file that hides. */
function toFileName(wishedName: string): string {
  const name = basename(wishedName.replaceAll("\\", "/"))
    // oxlint-disable-next-line no-control-regex -- they would only confuse whoever reads the name
    .replaceAll(/[\u0000-\u001f\u007f]/g, "")
    .replace(/^\.+/, "")
    .trim()
  return name || "download"
}
