import type { PptxSourceModel } from "../../../reading/deck/PptxSourceModel.ts"
import type { PresentationFontFace } from "../PresentationFontFace.ts"
import { fontScriptBucket } from "../scripts.ts"
import { cutFontFile } from "../subsets/cutFontFile.ts"
import { fontNeedsOf } from "./fontNeeds.ts"
import {
  type LoadSystemFont,
  SCRIPTS_OF_ONE_BUCKET,
  type SystemFontScript,
  type SystemFontStyle
} from "./systemFonts.ts"

/**
 * Faces of this machine for what neither shipped fonts nor most decks' own ones have, cut to the deck's
 * characters: whole ones have up to 100 MB.
 */
export async function loadSystemFaces(
  source: PptxSourceModel,
  loadSystemFont: LoadSystemFont
): Promise<readonly PresentationFontFace[]> {
  const faces: PresentationFontFace[] = []
  // One after the other: together they could take gigabytes.
  for (const [script, characters] of collectForeignScripts(source)) {
    for (const style of STYLES) {
      const face = await loadFace(loadSystemFont, script, style, characters)
      if (face) faces.push(face)
    }
  }
  return faces
}

const STYLES: readonly SystemFontStyle[] = ["regular", "bold"]
const BOLD = 600

/** The families that stand in for the fonts which decks name. */
const CJK_FAMILIES: { readonly [script in SystemFontScript]?: string } = {
  korean: "Noto Sans CJK KR",
  japanese: "Noto Sans CJK JP",
  "simplified-chinese": "Noto Sans CJK SC",
  "traditional-chinese": "Noto Sans CJK TC"
}

/** By the buckets of characters. */
const SCRIPTS: ReadonlyMap<string, SystemFontScript> = new Map<string, SystemFontScript>([
  ["hangul", "korean"],
  ["kana", "japanese"],
  ["bopomofo", "traditional-chinese"],
  ...SCRIPTS_OF_ONE_BUCKET.map((script) => [script, script] as const)
])
const SHARED_BUCKETS = new Set(["han", "cjk-punctuation", "full-width"])

const CJK_SCRIPTS: readonly SystemFontScript[] = [
  "korean",
  "japanese",
  "traditional-chinese",
  "simplified-chinese"
]

/** They write the Latin letters beside their own, too. */
const LATIN = Array.from({ length: 0x180 - 0x20 }, (_, index) => String.fromCharCode(0x20 + index))

async function loadFace(
  loadSystemFont: LoadSystemFont,
  script: SystemFontScript,
  style: SystemFontStyle,
  characters: readonly string[]
): Promise<PresentationFontFace | null> {
  // Without it the slides are still worth seeing.
  const file = await loadSystemFont(script, style).catch(() => null)
  const family = CJK_FAMILIES[script]
  const face =
    file &&
    (await cutFontFile(file, [...LATIN, ...characters], {
      region: family?.slice(-2),
      isBold: style === "bold"
    }))
  // A regular face under a bold name would take the place of one that is emboldened.
  if (!face || (style === "bold" && face.weight < BOLD)) return null
  return {
    name: [family ?? script, style === "bold" && "Bold"].filter(Boolean).join(" "),
    data: face.file()
  }
}

/** The deck's characters by the font that writes them. */
export function collectForeignScripts(
  source: PptxSourceModel
): ReadonlyMap<SystemFontScript, readonly string[]> {
  const needs = fontNeedsOf(source)
  const scripts = new Map<SystemFontScript, string[]>()
  const add = (script: SystemFontScript, character: string): void => {
    const characters = scripts.get(script)
    if (characters) characters.push(character)
    else scripts.set(script, [character])
  }
  const shared: string[] = []
  for (const character of new Set(needs.flatMap(({ foreign }) => [...foreign]))) {
    const bucket = fontScriptBucket(character) ?? ""
    const script = SCRIPTS.get(bucket)
    if (script) add(script, character)
    else if (SHARED_BUCKETS.has(bucket)) shared.push(character)
  }
  const cjk = CJK_SCRIPTS.filter((script) => scripts.has(script))
  // Korean fonts lack many Chinese characters. Japanese ones have them as their readers know them.
  const needsChinese = !cjk.some((script) => script !== "korean") && shared.some(isHan)
  if (needsChinese || (cjk.length === 0 && shared.length > 0)) {
    const isTraditional = needs.some(({ isTraditionalChinese }) => isTraditionalChinese)
    cjk.push(isTraditional ? "traditional-chinese" : "simplified-chinese")
  }
  for (const script of cjk) for (const character of shared) add(script, character)
  return scripts
}

function isHan(character: string): boolean {
  return fontScriptBucket(character) === "han"
}
