/*
 * Merges two sets of Arabic annotations, looks up each emoji of `emojibase-data` in them, and
 * writes the names found, with headings for groups and skin tones, as one JSON file. Everything
 * runs once from top to bottom, with paths relative to the root of the project.
 */
import { readFileSync, writeFileSync } from "node:fs"

// Writes how emojis are called in Arabic, which the package with all other names lacks:
//   npm install --no-save cldr-annotations-full cldr-annotations-derived-full
//   node scripts/writeArabicEmojis.ts
const FILE = "pages/base/design-system/emoji-picker/arabicEmojis.json"

interface Annotation {
  readonly tts: readonly [string]
  /** More words for it. */
  readonly default?: readonly string[]
}

/**
 * The later spread wins: an emoji that is in both packages takes its entry from
 * `cldr-annotations-full`.
 */
const annotations = {
  ...read("cldr-annotations-derived-full", "annotationsDerived"),
  ...read("cldr-annotations-full", "annotations")
}
const emojis = JSON.parse(readFileSync("node_modules/emojibase-data/en/data.json", "utf8")) as {
  readonly emoji: string
  readonly group?: number
}[]
const names = emojis.flatMap(({ emoji, group }) => {
  // The lookup goes without the variation selector U+FE0F, but the emoji is written below with it,
  // as `emojibase-data` has it.
  const annotation = annotations[emoji.replaceAll("\u{FE0F}", "")]
  if (group === undefined || !annotation) return []
  const { tts, default: tags = [] } = annotation
  // The `tts` name comes first and a word that repeats it is dropped: `["a"]` with `["b", "a"]`
  // becomes `a|b`.
  return [[emoji, [...new Set([...tts, ...tags])].join("|")]]
})
/**
 * The position in this list is written as `order`, from 0 to 9, so moving a line gives its heading
 * to another group.
 */
const groups = [
  "الوجوه والمشاعر",
  "الأشخاص والجسم",
  "المكوّنات",
  "الحيوانات والطبيعة",
  "الطعام والشراب",
  "السفر والأماكن",
  "الأنشطة",
  "الأشياء",
  "الرموز",
  "الأعلام"
]
const tones = { light: "🏻", "medium-light": "🏼", medium: "🏽", "medium-dark": "🏾", dark: "🏿" }
const written = {
  source: "Unicode CLDR, © Unicode, Inc., Unicode-3.0, https://www.unicode.org/license.txt",
  messages: {
    groups: groups.map((message, order) => ({ message, order })),
    skinTones: Object.entries(tones).map(([key, emoji]) => ({
      key,
      message: annotations[emoji]?.tts[0]
    }))
  },
  names: Object.fromEntries(names)
}
writeFileSync(FILE, `${JSON.stringify(written, null, 2)}\n`)
console.log(`${names.length} names in ${FILE}`)

function read(name: string, folder: string): Readonly<Record<string, Annotation>> {
  // `folder` is both a directory in the package and the outermost key of its JSON.
  const path = `node_modules/${name}/${folder}/ar/annotations.json`
  return JSON.parse(readFileSync(path, "utf8"))[folder].annotations
}
