import type { SystemFontScript } from "#engines/presentation/index.ts"

export interface ScriptSupport {
  /** The bit by which a font says that it has the script, in the OS/2 table's list of ranges or code pages. */
  readonly range?: number
  readonly codePage?: number
  /** File names of plain faces, such as systems use for their own menus. */
  readonly plain: RegExp
}

const PLAIN = /noto ?sans|nirmala|leelawadee|sangam ?mn|kohinoor|thonburi|ebrima|kefa/i

const scripts: Readonly<Record<SystemFontScript, ScriptSupport>> = {
  korean: { codePage: 19, plain: /noto ?sans ?(?:cjk|kr)|malgun|sdgothicneo|nanumgothic\b/i },
  japanese: {
    codePage: 17,
    plain:
      /noto ?sans ?(?:cjk|jp)|yugoth|meiryo|ヒラギノ角ゴシック|hiragino ?sans(?! gb)|ipa?gothic|ipag/i
  },
  "simplified-chinese": {
    codePage: 18,
    plain: /noto ?sans ?(?:cjk|sc)|msyh|pingfang|hiragino ?sans ?gb|wqy|droidsansfallback/i
  },
  "traditional-chinese": {
    codePage: 20,
    plain: /noto ?sans ?(?:cjk|tc)|msjh|pingfang|droidsansfallback/i
  },
  devanagari: { range: 15, plain: PLAIN },
  bengali: { range: 16, plain: PLAIN },
  gurmukhi: { range: 17, plain: PLAIN },
  gujarati: { range: 18, plain: PLAIN },
  oriya: { range: 19, plain: PLAIN },
  tamil: { range: 20, plain: PLAIN },
  telugu: { range: 21, plain: PLAIN },
  kannada: { range: 22, plain: PLAIN },
  malayalam: { range: 23, plain: PLAIN },
  thai: { range: 24, plain: PLAIN },
  tibetan: { range: 70, plain: PLAIN },
  sinhala: { range: 73, plain: PLAIN },
  myanmar: { range: 74, plain: PLAIN },
  ethiopic: { range: 75, plain: PLAIN },
  khmer: { range: 80, plain: PLAIN }
}

export function scriptSupport(script: string): ScriptSupport | undefined {
  return Object.hasOwn(scripts, script) ? scripts[script as SystemFontScript] : undefined
}
