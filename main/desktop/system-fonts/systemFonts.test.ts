/*
 * Tests the search for system fonts on files that it writes itself into a temporary folder. aFont
 * builds the few bytes that the reader looks at, and aCollection joins such fonts into one file.
 * The names matter as much as the contents, because the search tries files with a plain name
 * first.
 */
import { mkdtempSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { basename, join } from "node:path"
import { afterAll, beforeAll, expect, it } from "vitest"
import { answerSystemFont } from "./answerSystemFont.ts"
import { findSystemFont } from "./findSystemFont.ts"
import { scriptSupport } from "./systemFontScripts.ts"

/** Bytes before the tables of a written font. */
const DIRECTORY = 12 + 2 * 16
const folder = mkdtempSync(join(tmpdir(), "system-fonts-"))
const korean = { codePage: 19 }
/**
 * Some files are there to be passed over: the Thai one has a fitting name but no tables, and the
 * Tamil one has the right table but no font's extension.
 */
const files: Readonly<Record<string, Buffer>> = {
  "Fancy Korean.ttf": aFont(korean),
  "NotoSansCJK-Bold.otf": aFont({ ...korean, weight: 700 }),
  "NotoSansCJK-Regular.ttc": aCollection(aFont({}), aFont(korean)),
  "Light Mincho.otf": aFont({ codePage: 17, weight: 300 }),
  "Mincho Italic.otf": aFont({ codePage: 17, isItalic: true }),
  "NotoSansThai.ttf": Buffer.from("no font"),
  "NotoSansTamil.txt": aFont({ range: 20 }),
  "Nirmala.ttf": aFont({ range: 73 }),
  "Variable Khmer.ttf": aFont({ range: 80, weight: 100, heaviest: 900 })
}

beforeAll(() => {
  for (const [name, content] of Object.entries(files)) writeFileSync(join(folder, name), content)
})
afterAll(() => rmSync(folder, { recursive: true }))

// For regular Japanese the light face is 100 from the wanted 400, while the italic one has the
// weight but gets 1000 added. Bold Sinhala finds nothing, since its one face weighs 400 and bold
// needs at least 600. The Khmer face spans 100 to 900, so bold is 0 away.
it.each([
  { script: "korean", style: "regular", file: "NotoSansCJK-Regular.ttc" },
  { script: "korean", style: "bold", file: "NotoSansCJK-Bold.otf" },
  { script: "japanese", style: "regular", file: "Light Mincho.otf" },
  { script: "sinhala", style: "regular", file: "Nirmala.ttf" },
  { script: "sinhala", style: "bold", file: undefined },
  { script: "khmer", style: "bold", file: "Variable Khmer.ttf" },
  { script: "thai", style: "regular", file: undefined },
  { script: "tamil", style: "regular", file: undefined }
] as const)("finds $file for $style $script", async ({ script, style, file }) => {
  // The first folder doesn't exist and must not stop the search in the second.
  const folders = [join(folder, "missing"), folder]
  const path = await findSystemFont(folders, scriptSupport(script)!, style)
  expect(path && basename(path)).toBe(file)
})

it("answers only for fonts, and only for scripts that it knows", async () => {
  expect(await answerSystemFont("/fonts/ours.woff2")).toBeUndefined()
  // "constructor" is a name that every plain object inherits, so it shows that only own entries of
  // the table count.
  for (const script of ["", "constructor", "../../etc/passwd"]) {
    expect((await answerSystemFont(`/fonts/system/${script}`))?.status).toBe(404)
  }
})

interface Face {
  readonly weight?: number
  /** Of a variable face, whose lightest weight is its own. */
  readonly heaviest?: number
  readonly isItalic?: boolean
  readonly range?: number
  readonly codePage?: number
}

/** Nothing but the tables in which a font says what it is. */
function aFont({ weight = 400, heaviest, isItalic = false, range, codePage }: Face): Buffer {
  // The directory takes 44 bytes, the OS/2 table 96 and the fvar table 36: a header of 16 and one
  // axis of 20.
  const font = Buffer.alloc(DIRECTORY + 96 + 36)
  font.writeUInt16BE(heaviest ? 2 : 1, 4)
  font.write("OS/2", 12)
  // A table's record holds its offset 8 bytes in: 20 for the record at 12, and 36 for the one at
  // 28.
  font.writeUInt32BE(DIRECTORY, 20)
  if (heaviest) {
    font.write("fvar", 28)
    font.writeUInt32BE(DIRECTORY + 96, 36)
    const axes = font.subarray(DIRECTORY + 96)
    axes.writeUInt16BE(16, 4)
    axes.writeUInt16BE(1, 8)
    axes.write("wght", 16)
    axes.writeInt16BE(weight, 20)
    axes.writeInt16BE(heaviest, 28)
  }
  const table = font.subarray(DIRECTORY)
  // Any version above 0 makes the reader look at the code pages.
  table.writeUInt16BE(4, 0)
  table.writeUInt16BE(weight, 4)
  table.writeUInt16BE(isItalic ? 1 : 0, 62)
  // Range 80 is bit 16 of the third number, which stands at 42 + 8 = 50. A power of two stays
  // positive for bit 31, where a shift would not.
  if (range !== undefined) table.writeUInt32BE(2 ** (range % 32), 42 + 4 * Math.floor(range / 32))
  if (codePage !== undefined) table.writeUInt32BE(2 ** codePage, 78)
  return font
}

function aCollection(...fonts: readonly Buffer[]): Buffer {
  const head = Buffer.alloc(12 + 4 * fonts.length)
  head.write("ttcf")
  head.writeUInt32BE(fonts.length, 8)
  // With two fonts the head has 20 bytes, so the first starts at 20 and the second at 20 + 176 =
  // 196, with its OS/2 table at 240. The offset is changed in the given buffer itself, and only
  // for OS/2, so the fonts must have no fvar table.
  let start = head.length
  for (const [index, font] of fonts.entries()) {
    head.writeUInt32BE(start, 12 + 4 * index)
    // Tables count from the start of the file.
    font.writeUInt32BE(start + DIRECTORY, 20)
    start += font.length
  }
  return Buffer.concat([head, ...fonts])
}
