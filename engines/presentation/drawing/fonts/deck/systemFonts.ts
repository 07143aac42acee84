export const SCRIPTS_OF_ONE_BUCKET = [
  "devanagari",
  "bengali",
  "gurmukhi",
  "gujarati",
  "oriya",
  "tamil",
  "telugu",
  "kannada",
  "malayalam",
  "sinhala",
  "thai",
  "tibetan",
  "myanmar",
  "ethiopic",
  "khmer"
] as const

/** What no shipped font can write. A machine mostly has a font for what its people read. */
export type SystemFontScript =
  | "korean"
  | "japanese"
  | "simplified-chinese"
  | "traditional-chinese"
  | (typeof SCRIPTS_OF_ONE_BUCKET)[number]

export type SystemFontStyle = "regular" | "bold"

/** The font file that this machine has for a script; null when it has none. */
export type LoadSystemFont = (
  script: SystemFontScript,
  style: SystemFontStyle
) => Promise<ArrayBuffer | null>
