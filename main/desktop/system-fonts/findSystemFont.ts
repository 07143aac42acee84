import { readdir, stat } from "node:fs/promises"
import { basename, join } from "node:path"
import type { SystemFontStyle } from "#engines/presentation/index.ts"
import { readFaces } from "./readFaces.ts"
import type { ScriptSupport } from "./systemFontScripts.ts"

const FONT_FILE = /\.(?:ttf|otf|ttc|otc)$/i
/** Whoever works with type has some thousands. */
const MOST_FILES = 20_000
/** The font goes to a worker, which needs some times that space. */
const MOST_BYTES = 80_000_000
const BOLD = 600

/** The path of the file that writes a script best; undefined when none does. Plain faces go before others. */
export async function findSystemFont(
  folders: readonly string[],
  support: ScriptSupport,
  style: SystemFontStyle
): Promise<string | undefined> {
  const files = (await Promise.all(folders.map(listFonts))).flat().slice(0, MOST_FILES)
  const isPlain = (path: string): boolean => support.plain.test(basename(path))
  return (
    (await findBest(files.filter(isPlain), support, style)) ??
    (await findBest(
      files.filter((path) => !isPlain(path)),
      support,
      style
    ))
  )
}

async function listFonts(folder: string): Promise<readonly string[]> {
  // A folder that isn't there has no fonts.
  const entries = await readdir(folder, { recursive: true }).catch(() => [])
  return entries
    .filter((path) => FONT_FILE.test(path))
    .toSorted()
    .map((path) => join(folder, path))
}

async function findBest(
  files: readonly string[],
  support: ScriptSupport,
  style: SystemFontStyle
): Promise<string | undefined> {
  let best: string | undefined
  let least = Infinity
  for (const path of files) {
    const distance = await distanceFrom(path, support, style).catch(() => Infinity)
    if (distance < least) [best, least] = [path, distance]
    if (least === 0) break
  }
  return best
}

/** How far the file's closest face is from the wanted weight; infinite when it lacks the script. */
async function distanceFrom(
  path: string,
  { range, codePage }: ScriptSupport,
  style: SystemFontStyle
): Promise<number> {
  // A pipe could be named like a font, and reading one can take for ever.
  const file = await stat(path)
  if (!file.isFile() || file.size > MOST_BYTES) return Infinity
  const isBold = style === "bold"
  const wanted = isBold ? 700 : 400
  const distances = (await readFaces(path))
    .filter((face) => range === undefined || face.hasRange(range))
    .filter((face) => codePage === undefined || face.hasCodePage(codePage))
    // Who asks for a bold font has the regular one.
    .filter(({ heaviest }) => !isBold || heaviest >= BOLD)
    .map(
      ({ lightest, heaviest, isItalic }) =>
        Math.max(lightest - wanted, wanted - heaviest, 0) + (isItalic ? 1000 : 0)
    )
  return Math.min(...distances, Infinity)
}
